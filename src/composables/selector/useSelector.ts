import type { MaybeRefOrGetter } from 'vue'
import type { SelectorList } from './list'
import type { Choosable, SelectorParams } from './params'
import type { RecordFilter } from '@/api/lists'
import { onPullDownRefresh, onShow, onUnload } from '@dcloudio/uni-app'
import { isEqual } from 'es-toolkit'
import { computed, proxyRefs, ref, shallowReactive, shallowRef, toValue } from 'vue'
import { getBusiSetup } from '@/common/utils/auth'
import { debounce } from '@/common/utils/index'
import { navigateTo, redirectTo } from '@/common/utils/navigation'
import { showModal } from '@/common/utils/plugin'
import { storage } from '@/common/utils/storage'
import { onLoad } from '@/platform/page-load'
import { onReachBottom } from '@/platform/reach-bottom'
import { ownPage } from '../ownPage'
import { useLeavePage } from '../useLeavePage'
import { stepAfter } from './choice'
import { additionUrl, destinationUrl, readParams, takesChoice } from './params'
import { useFilteredList } from './useFilteredList'

/** Of several taps in a row only the last counts, so that no page opens or closes twice. */
const BURST = 200

const PARTY_CHANGED = 'isClearCacheData'

/** Called when a choice leads on to the next page. `isOther`: it replaces an earlier one, and what was chosen for that no longer holds. */
export type HandedOn = (choice: Choosable[], isOther: boolean, params: SelectorParams) => void

/**
 * A page that lists records for another page. One choice, or several, go back to the opener
 * through the storage, or on to the next page.
 */
export function useSelector<Row extends Choosable, Filter extends RecordFilter = RecordFilter>(
  declared: MaybeRefOrGetter<SelectorList<Row, Filter>>,
  handedOn: HandedOn = () => {},
) {
  const page = ownPage()
  const leavePage = useLeavePage()

  const list = computed(() => toValue(declared))
  const params = shallowRef<SelectorParams>(readParams())
  let searchesWhileTyping = true
  const records = useFilteredList(list, params, () => searchesWhileTyping)

  /** In the order of choosing. Each row follows its own entry only. */
  const chosen = shallowReactive(new Map<string, Choosable>())
  const current = computed<Choosable | undefined>(() => params.value.multiple ? undefined : [...chosen.values()][0])

  const isMovingOn = ref(false)
  const soon = debounce((step: () => void) => step(), BURST)

  /** What was stored for the opener when the page last looked. */
  let known: Choosable[] | undefined
  let isPassedOver = false
  let isStarted = false
  let isAdding = false
  /** What was stored for the opener before an added record replaced it. */
  let replaced: { choice?: Choosable[] } | undefined

  const storedChoice = () => storage.get<Choosable[]>(params.value.storageKey ?? '')

  function choose(choice: Choosable[]) {
    const { multiple } = params.value
    if (!multiple)
      chosen.clear()
    for (const record of multiple ? choice : choice.slice(0, 1))
      chosen.set(record.id, record)
  }

  /** Takes over the stored choice, which a new record or the import of a parked bill may have changed. Tells whether there is a new one. */
  function takeStored(): boolean {
    const stored = storedChoice()
    // Another tab of the browser chooses for itself.
    if (isEqual(stored, known) || storage.isOverwritten(params.value.storageKey ?? ''))
      return false
    if (isAdding)
      replaced ??= { choice: known }
    known = stored
    if (stored)
      choose(stored)
    return Boolean(stored?.length)
  }

  onLoad((query) => {
    params.value = readParams(query?.params)
    if (!takesChoice(params.value.storageKey))
      params.value = { ...params.value, storageKey: undefined }
    searchesWhileTyping = query?.searchWhenInput !== 'false' && !list.value.isScanned
    isPassedOver = Boolean(params.value.toDest)
    choose(params.value.list ?? [])
  })

  onShow(async () => {
    const isNew = takeStored()
    isAdding = false
    if (isNew && isPassedOver) {
      isPassedOver = false
      await keepCurrent(Boolean((params.value.destParams as SelectorParams | undefined)?.toDest))
      if (getCurrentPages().at(-1) !== page)
        return
    }
    if (!isStarted) {
      isStarted = true
      records.start()
    }
    else if (isNew) {
      records.search()
    }
  })

  onPullDownRefresh(() => {
    records.reload()
  })
  onReachBottom(records.next)

  onUnload(() => {
    soon.cancel()
    // The user leaves without choosing: the opener gets back what was stored before.
    if (replaced)
      store(replaced.choice)
  })

  function store(choice?: Choosable[]) {
    const { storageKey = '' } = params.value
    if (choice)
      storage.set(storageKey, choice)
    else
      storage.remove(storageKey)
    known = storedChoice()
    replaced = undefined
  }

  function handBack() {
    const { multiple } = params.value
    isMovingOn.value = true
    store([...chosen.values()].map(record => multiple ? { ...record, isChecked: true } : record))
    leavePage()
  }

  async function goOn(isChanged: boolean, skip = false) {
    const choice = [...chosen.values()]
    isMovingOn.value = true
    storage.set(PARTY_CHANGED, isChanged)
    store(choice)
    handedOn(choice, isChanged, params.value)
    await (params.value.destType === 'navigate' ? navigateTo : redirectTo)(destinationUrl(params.value, isChanged, skip))
    // Below the next page nothing can be tapped. If that couldn't be opened, the rows must take taps again.
    isMovingOn.value = false
  }

  /** Leaves the page with the current choice. `skip`: a selector that comes next also leads on at once, if it has a choice. */
  function keepCurrent(skip = true) {
    return params.value.destUrl ? goOn(false, skip) : handBack()
  }

  function take(record: Choosable, isChanged: boolean) {
    choose([record])
    if (params.value.destUrl)
      return goOn(isChanged)
    if (isChanged && params.value.isPrompt)
      storage.set(PARTY_CHANGED, true)
    handBack()
  }

  /** Puts a record in the place of the current one. The user is asked first, if what was entered for that one would be lost. */
  function putInPlace(record: Choosable, step: (isChanged: boolean) => unknown) {
    const { next, isChanged } = stepAfter(record, current.value, params.value, getBusiSetup())
    if (next !== 'ask')
      return step(isChanged)
    showModal({
      title: '提示',
      content: params.value.promptContent,
      success: ({ confirm }) => confirm && step(isChanged),
    })
  }

  function tap(record: Choosable) {
    if (isMovingOn.value || params.value.isDisabled)
      return
    if (!params.value.multiple)
      soon(() => putInPlace(record, isChanged => take(record, isChanged)))
    else if (!chosen.delete(record.id))
      chosen.set(record.id, record)
  }

  function add() {
    putInPlace({ id: '', name: '' }, () => {
      isAdding = true
      // If records are ticked, the new one joins them: its form leads back to this page. Otherwise it may lead straight to the opener.
      const joins = params.value.multiple && chosen.size > 0
      navigateTo(additionUrl(list.value.add?.path ?? '', page?.route ?? '', { ...params.value, ...joins && { backLevel: 1 } }))
    })
  }

  return proxyRefs({
    ...records,
    list,
    params,
    chosen,
    current,
    tap,
    keepCurrent: () => soon(keepCurrent),
    confirm: () => soon(handBack),
    leave: () => soon(leavePage),
    takeStored,
    add,
    clear() {
      chosen.clear()
    },
    clearAll() {
      chosen.clear()
      records.reset()
      records.clearKeywords()
    },
  })
}

export type Selector<Row extends Choosable = Choosable, Filter extends RecordFilter = RecordFilter>
  = ReturnType<typeof useSelector<Row, Filter>>
