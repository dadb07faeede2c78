import type { Ref } from 'vue'
import type { Address } from '../useListPage'
import type { Write } from '../write'
import type { Model, Tab } from './fields'
import type { PlainNews } from '@/common/utils/news'
import { cloneDeep, isEqual, pick } from 'es-toolkit'
import { computed, nextTick, proxyRefs, ref, shallowRef, toRaw } from 'vue'
import { contentOf, isAsSent } from '@/common/utils/content'
import { onLoad } from '@/platform/page-load'
import { bringIntoView } from '../bringIntoView'
import { useWayOut } from '../useWayOut'
import { useWrite } from '../useWrite'
import { isTabRight } from './fields'
import { present } from './present'
import { provideChecking } from './useField'

/** In px: how far below the top a wrong field comes to stand, clear of the title and the tabs. */
const CLEARANCE = 200
/** In place of an answer that was lost. */
const DONE: unknown = true
/** Long enough to read a toast. */
const READING = 1000

export interface Saved<M, Answer> {
  model: M
  answer: Answer
  address: Address
  /** Puts into the form what the save has changed besides what was sent. That doesn't count as unsaved. */
  follow: (changes: Partial<M>) => void
  /** Says "保存成功". */
  cheer: () => void
  /** The page's one way out: at once, or when the toast has been read. */
  leave: (way: () => void) => void
  leaveSoon: (way: () => void) => void
}

interface RecordForm<M, Answer> {
  /** Without it the page has the system's title bar. */
  title?: (isAdd: boolean) => string
  /** HTML. */
  help?: string
  blank: () => M
  /** The id of a new record, and what the server proposes for it. */
  create: () => Promise<Partial<M>>
  /** The record whose `id` the address names, if the server has it. */
  load?: (id: string) => Promise<M | null | undefined>
  /** For a form that doesn't find the record's id under `id` in its address. */
  idOf?: (address: Address) => string | undefined
  tabs: (model: M, isAdd: boolean) => Tab[]
  /** The other tabs build on the first, which must be right before it is left. */
  beginsWithFirst?: boolean
  /** Asks the user, once all fields are right. */
  confirms?: (model: M, isAdd: boolean) => boolean | Promise<boolean>
  /** May run twice, so it must not give the record a new id. */
  save: (model: M, isAdd: boolean) => Promise<Answer>
  /** Only for a save that can't be sent twice. If its answer is lost, this looks for the saved record, and gives what `save` would have answered. */
  landed?: (model: M, isAdd: boolean) => Write<Answer>['landed']
  /** Events of the lists that show the record. */
  tells?: readonly PlainNews[]
  /** False for an answer that refuses: what was typed is still to be saved. */
  accepts?: (answer: Answer) => boolean
  saved: (saved: Saved<M, Answer>) => void
}

/** A page that adds or changes one record. All its tabs edit one model. */
export function useRecordForm<M extends object, Answer = unknown>(form: RecordForm<M, Answer>) {
  const way = useWayOut()
  const model = ref(form.blank()) as Ref<M>
  const { attempt, isBusy, write, isUnsaved } = useWrite(() => contentOf(model.value))
  const address = shallowRef<Address>({})
  const id = computed(() => form.idOf ? form.idOf(address.value) : address.value.id)
  const isAdd = computed(() => !form.load || !id.value)
  const state = ref<'loading' | 'ready' | 'failed'>('loading')

  const tabs = computed(() => form.tabs(model.value, isAdd.value))
  const current = ref(0)
  const isChecked = ref(false)
  provideChecking(isChecked)

  /** The record as the server has it, or has proposed it for a new one. */
  let known = form.blank()

  /** What has been typed while the server could not be reached stays. */
  function propose(proposed: Partial<M>) {
    const blank = form.blank() as Model
    const untouched = Object.entries(proposed).filter(([key, value]) =>
      value !== undefined && value !== null && isEqual((model.value as Model)[key], blank[key]))
    Object.assign(model.value, Object.fromEntries(untouched))
    Object.assign(known, cloneDeep(Object.fromEntries(untouched)))
  }

  async function start() {
    const isReady = await attempt(async () => {
      if (isAdd.value)
        propose(await form.create())
      else
        known = cloneDeep(model.value = await present(await form.load!(id.value!)))
      return true
    })
    state.value = isReady ? 'ready' : 'failed'
    return isReady
  }

  onLoad((query) => {
    address.value = query
    start()
  })

  async function showWrong(tab: number) {
    isChecked.value = true
    current.value = tab
    await nextTick()
    bringIntoView('.form-row--wrong', CLEARANCE)
  }

  function showTab(index: number) {
    if (form.beginsWithFirst && !isTabRight(tabs.value[0]))
      return showWrong(0)
    current.value = index
    uni.pageScrollTo({ scrollTop: 0, duration: 0 })
  }

  let isLeaving = false
  const back = way.backFrom(() => !isLeaving && isUnsaved(JSON.stringify(model.value) !== JSON.stringify(known)))

  function leaveSoon(out: () => void) {
    isLeaving = true
    way.leaveLater(out, READING)
  }

  function follow(changes: Partial<M>) {
    Object.assign(model.value, changes)
    Object.assign(known, changes)
  }

  const cheer = () => uni.showToast({ title: '保存成功', icon: 'success', mask: true, duration: READING })

  /** Fields changed at any try to save, even if changed back since. They alone prove that a save has arrived: the server may change others. */
  const changed = new Set(['id'])

  async function isStored(id: string | undefined, body: M): Promise<boolean> {
    return Boolean(id && form.load) && isAsSent(await form.load!(id!), pick(body as Model, [...changed]))
  }

  async function submit() {
    if (isBusy.value || isLeaving || way.isLeft())
      return
    // Without its id, a save whose answer is lost would add the record twice.
    if (state.value !== 'ready' && !await start())
      return
    const wrong = tabs.value.findIndex(tab => !isTabRight(tab))
    if (wrong >= 0)
      return showWrong(wrong)
    if (form.confirms && !await form.confirms(model.value, isAdd.value))
      return

    const body = cloneDeep(toRaw(model.value))
    const id = (body as { id?: string }).id
    Object.keys(body).filter(name => !isEqual((body as Model)[name], (known as Model)[name])).forEach(name => changed.add(name))
    const landed = form.landed?.(body, isAdd.value)
    await write({
      record: id,
      repeats: !landed,
      send: () => form.save(body, isAdd.value),
      landed: landed ?? (async () => await isStored(id, body) ? DONE as Answer : undefined),
      done(answer) {
        if (!form.accepts || form.accepts(answer))
          known = body
        form.saved({ model: model.value, answer, address: address.value, follow, cheer, leave: way.leave, leaveSoon })
      },
      tells: form.tells,
      title: '保存中',
    })
  }

  return proxyRefs({
    title: computed(() => form.title?.(isAdd.value)),
    help: form.help,
    model,
    isAdd,
    /** A stored record is edited only once it is there; a new one can be typed while the network is gone. */
    isOpen: computed(() => state.value === 'ready' || (isAdd.value && state.value === 'failed')),
    failed: computed(() => state.value === 'failed'),
    tabs,
    current,
    showTab,
    start,
    submit,
    back,
  })
}

export type RecordFormPage = Omit<ReturnType<typeof useRecordForm>, 'model'>
