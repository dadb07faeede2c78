import type { Ref } from 'vue'
import type { Button } from '../../actions/button'
import type { TradeActionKind } from '../../core/actions'
import type { Permissions } from '../../core/permissions'
import type { Rest } from '../../core/versions'
import type { MoneyType } from './moneyType'
import type { MoneySteps } from './useMoneySteps'
import type { MoneyBill } from '@/api/moneyModel'
import type { FieldChecks } from '@/composables/useFormCheck'
import type { Address } from '@/composables/useListPage'
import { cloneDeep, compact, omit } from 'es-toolkit'
import { computed, nextTick, proxyRefs, ref, shallowRef, toRaw, watch } from 'vue'
import { contentOf } from '@/common/utils/content'
import { readJson } from '@/common/utils/json'
import { goBack, levelsTo, redirectTo } from '@/common/utils/navigation'
import { askUser } from '@/common/utils/plugin'
import { bringIntoView } from '@/composables/bringIntoView'
import { useFormCheck } from '@/composables/useFormCheck'
import { onLoad } from '@/platform/page-load'
import { doubts } from '@/store/doubts'
import { closeDraft, draftOf, openDraft } from '@/store/drafts'
import { useActions } from '../../actions/useActions'
import { ACTIONS } from '../../core/actions'
import { arrivalOf } from '../../core/arrival'
import { getPageOperPerm, GRANT_KEYS } from '../../core/permissions'
import { useKeptBill } from '../../core/useKeptBill'
import { beginFor, isAnother, isOpen, withTyped } from '../../core/versions'
import { useCanTypeNumber } from '../../header/useCanTypeNumber'
import { changeEvents, editorUrl } from './moneyType'
import { useMoneySteps } from './useMoneySteps'
import { versionsOf } from './versions'

/** The action that is sent with a save; `ACTIONS.UPDATE` only saves. */
type Saving = Pick<TradeActionKind, 'code' | 'name'>

export type Mode = 'add' | 'copy' | 'edit'

/** What a button sees of the editor of a money bill. */
interface MoneyEditorPage<B extends MoneyBill> extends MoneySteps<B> {
  bill: B
  permissions: Permissions
  /** Tells the user what is wrong, if anything is. */
  isValid: () => boolean
  submit: (action: Saving) => unknown
  /** Goes on to another bill, and offers to save this one first if it has changed. */
  leaveFor: (next: () => void) => unknown
  cancel: () => unknown
}

export type EditorButton<B extends MoneyBill> = Button<MoneyEditorPage<B>>

interface MoneyEditor<B extends MoneyBill> {
  /** Reads from the page's address whether the bill is new, a copy or a saved one; `usualMode` when left out. */
  modeOf?: (address: Address) => Mode
  /** Gets a bill that isn't stored yet: a new one, or a copy. */
  fetch?: (mode: Mode, address: Address) => Promise<B | null | undefined>
  /** The bill as the form begins with it. Parked ones come without a mode. */
  begin: (bill: B, mode: Mode | undefined, address: Address) => B
  /** Besides those of handler and department. */
  checks?: FieldChecks<B>
  /** Checks of what isn't a row of the form, such as the payments. Each tells the user what is wrong. */
  gates?: (() => boolean)[]
  /** Gives the function that leaves the page after a save. `saved` itself runs before the bill's draft is closed, and can still read it. */
  saved: (bill: B, address: Address) => () => unknown
  /** Where the page leads after a voiding, if it wasn't opened from the detail page. When left out, the page stays open. */
  cancelled?: (bill: B) => unknown
  /** The draft of a new bill, where earlier pages have begun it. When left out, this page keeps its own under `draftKey`. */
  kept?: { keep: (bill: B) => void, find: (id: string) => B | undefined, close: (id: string) => void }
  /** May go on with a new bill on the pages where bills of this type begin. Answers whether it does; if not, this page shows the bill. */
  anew?: (bill: B, rest: Rest<B>) => boolean
  /** Opens another bill even if the user declines to save this one first. When left out, this page stays. */
  dropsChanges?: boolean
  /** The button that makes the bill effective, if the user may do that. */
  activation?: (page: MoneyEditorPage<B>) => EditorButton<B> | false
  menu: (page: MoneyEditorPage<B>) => EditorButton<B>[]
  /** A new bill opens with the user's parked ones, if he has any. */
  offersDrafts?: boolean
}

export const editorButtons = {
  park: { ...ACTIONS.BTC_PUT, run: ({ park, bill }: { park: (bill: object) => unknown, bill: object }) => park(toRaw(bill)) },
  cancel: { ...ACTIONS.CANCEL, run: ({ cancel }: { cancel: () => unknown }) => cancel() },
  active: { ...ACTIONS.ACTIVE, run: ({ submit }: Pick<MoneyEditorPage<MoneyBill>, 'submit'>) => submit(ACTIONS.ACTIVE) },
}

/** The menu of a type whose bills are entered on this one page. */
export function usualEditorMenu<B extends MoneyBill>({ permissions: may }: MoneyEditorPage<B>): EditorButton<B>[] {
  return compact<EditorButton<B> | false>([
    may.btc_put && editorButtons.park,
    may.btc_detail && { ...ACTIONS.BTC_DETAIL, run: ({ callIn }) => callIn() },
    may.new_copy && { ...ACTIONS.NEW_COPY, run: ({ leaveFor, open, type, bill }) => leaveFor(() => open(editorUrl(type, bill))) },
    may.new && { ...ACTIONS.NEW, run: ({ leaveFor, open, type }) => leaveFor(() => open(editorUrl(type))) },
    may.cancel && editorButtons.cancel,
  ])
}

/** What the menus tell the editor besides the id. */
export function attachedTo({ attachData }: Address): { type?: string, billNo?: string } {
  return readJson(attachData) ?? {}
}

function usualMode(address: Address): Mode {
  if (!address.id)
    return 'add'
  return attachedTo(address).type === 'copy' ? 'copy' : 'edit'
}

/** A money bill as it is entered or corrected: loaded, copied, parked, called in, saved, voided. */
export function useMoneyEditor<B extends MoneyBill>(type: MoneyType<B>, editor: MoneyEditor<B>) {
  const { modeOf = usualMode, fetch = fetchUsual, gates = [], activation = page => page.permissions.active && editorButtons.active } = editor
  const versions = versionsOf(type)
  const bill = ref() as Ref<B | undefined>
  const content = () => contentOf(bill.value && type.body(toRaw(bill.value)))
  const steps = useMoneySteps(type, { shown: content })
  const { way, isBusy, attempt, write } = steps
  let address: Address = {}
  const mode = ref<Mode>('add')

  // Loading

  /** What the form began with. Forms with a state of their own are built anew whenever `count` grows. */
  const taken = shallowRef<{ bill: B, count: number }>()
  const isCalledIn = ref(false)
  const hasFailed = ref(false)
  const permissions = shallowRef(getPageOperPerm(undefined, GRANT_KEYS.add))
  const isMoreOpen = ref(false)

  let savedContent = ''
  /** Set from the save on: the page only waits for its toast to be read. */
  let isEnding = false
  const isChanged = () => !isEnding && content() !== savedContent

  const { left, keep } = useKeptBill<B>(versions, type.draftKey)
  /** Whether typing is kept as a draft: on a new bill, also after it has reached the server without an answer. */
  let isKept = false
  watch(bill, () => {
    if (bill.value && isKept && isChanged())
      (editor.kept?.keep ?? keep)(toRaw(bill.value))
  }, { deep: true })

  function close() {
    const id = bill.value?.id ?? ''
    // When the answer to a save was lost, the user may have begun another party's bill under the same id. The draft is that bill's, and stays.
    if (mode.value === 'edit' && doubts.wasGivenUp(id))
      return
    editor.kept?.close(id)
    if (type.draftKey)
      closeDraft(type.draftKey, id)
  }

  /** The draft of a saved bill, if there still is one: the bill had reached the server, but the answer was lost. */
  const onPhone = (id: string) => editor.kept ? editor.kept.find(id) : type.draftKey && draftOf<B>(type.draftKey, id)?.bill as B | undefined

  function take(next: B) {
    bill.value = cloneDeep(next)
    taken.value = { bill: next, count: (taken.value?.count ?? 0) + 1 }
  }

  function fetchUsual(wanted: Mode, { id = '' }: Address) {
    return wanted === 'copy' && type.api.copy ? type.api.copy({ billId: id, billNo: attachedTo(address).billNo }) : type.api.create()
  }

  function show(next: B, isTyped: boolean) {
    take(next)
    savedContent = isTyped ? '' : content()
    isKept ||= mode.value === 'add'
    permissions.value = getPageOperPerm(next.tblActions, mode.value === 'edit' ? GRANT_KEYS.edit : GRANT_KEYS.add)
  }

  /** Begins a new bill with what the stored one can't take any more. Answers whether that worked. */
  async function goOnWith(rest: Rest<B>): Promise<boolean> {
    const next = await attempt(() => beginFor(versions, rest))
    if (!next)
      return false
    if (!editor.anew?.(next, rest)) {
      // Beside a saved bill or a copy, another new one may wait on the phone, and stays there. Then this one is like a copy: the user is asked before he leaves it.
      if (mode.value !== 'add')
        mode.value = isKept || (type.draftKey && !openDraft(type.draftKey)) ? 'add' : 'copy'
      address = omit(address, ['id', 'type'])
      show(next, true)
    }
    return true
  }

  /** Goes on with the new bill that was left unfinished, if the user wants to. Answers false when the page still has to load a bill. */
  async function takeLeft(): Promise<boolean> {
    const found = await left()
    if (!found)
      return false
    const { typed, stored, rest } = found
    if (!stored || rest) {
      if (!rest || !await goOnWith(rest))
        show(typed, true)
      return true
    }
    if (isOpen(stored)) {
      mode.value = 'edit'
      address = { ...address, id: stored.id }
      return false
    }
    closeDraft(type.draftKey!, typed.id)
    way.leave(() => redirectTo(`/${type.routes.info}?id=${stored.id}&strictMode=false`))
    return true
  }

  async function load() {
    if (mode.value === 'add' && await takeLeft())
      return
    const found = await attempt(() => mode.value === 'edit' ? versions.read(address.id ?? '') : fetch(mode.value, address))
    hasFailed.value = !found && !bill.value
    if (!found)
      return
    show(editor.begin(found, mode.value, address), false)
    const typed = mode.value === 'edit' && onPhone(found.id)
    if (typed)
      doubts.markGivenUp(found.id, isAnother(versions, found, typed))
    if (typed && !doubts.wasGivenUp(found.id)) {
      isKept = true
      take(withTyped(versions, toRaw(bill.value!), toRaw(typed)))
    }
    if (editor.offersDrafts && mode.value === 'add' && permissions.value.btc_detail)
      steps.drafts.value?.open()
  }

  onLoad((query) => {
    address = query
    mode.value = modeOf(query)
    load()
  })

  /** Puts a parked bill in the place of all that was typed. */
  function takeDraft(draft: object) {
    isCalledIn.value = true
    take(editor.begin(draft as B, undefined, address))
  }

  // Saving

  const { errors, check, checkAll } = useFormCheck(() => bill.value ?? {} as B, {
    ...editor.checks,
    handledBy: ({ handledBy }) => handledBy ? '' : '请选择经手人',
    departmentId: ({ departmentId }) => departmentId ? '' : '请选择部门',
  } as FieldChecks<B>)

  function isValid(): boolean {
    if (checkAll())
      return gates.every(gate => gate())
    isMoreOpen.value ||= Boolean(errors.departmentId)
    nextTick(() => bringIntoView('.form-row--wrong'))
    return false
  }

  function save({ code, name }: Saving, then: (body: B) => void) {
    if (!bill.value || isBusy.value || isEnding || way.isLeft() || !isValid())
      return
    // From now on an unchanged copy counts as unsaved too: if no answer comes, going back first finds out whether it was saved.
    if (mode.value === 'copy')
      savedContent = ''
    const body = cloneDeep(type.body(toRaw(bill.value)))
    return write<unknown, B>({
      ...arrivalOf(versions, { bill: cloneDeep(toRaw(bill.value)), action: { code }, show: () => showSaved(body), goOn: goOnWith }),
      send: ignoreError => type.api.save(body, ignoreError, code),
      // An empty answer means that nothing was saved.
      done: answer => answer && then(body),
      tells: changeEvents(type),
      title: `${name}中`,
    })
  }

  function end(wayOut: () => unknown) {
    isEnding = true
    close()
    way.leaveLater(wayOut, type.pause)
  }

  let savedWayOut: (() => unknown) | undefined

  function showSaved(body: B) {
    isEnding = true
    savedWayOut = editor.saved(body, address)
    close()
    way.leave(savedWayOut)
  }

  function submit(action: Saving) {
    return save(action, (body) => {
      steps.saySuccess(action.name)
      end(savedWayOut = editor.saved(body, address))
    })
  }

  async function leaveFor(next: () => void) {
    if (!isChanged())
      return next()
    if (!await askUser({ title: '提示', content: '该页面已修改过数据，是否保存？', confirmText: '保存' }))
      return editor.dropsChanges && next()
    await save(ACTIONS.UPDATE, (body) => {
      savedContent = contentOf(body)
      if (mode.value === 'add')
        savedWayOut = editor.saved(body, address)
      close()
      next()
    })
  }

  function cancel() {
    const current = bill.value
    if (!current || isEnding)
      return
    return steps.act(ACTIONS.CANCEL, current, () => {
      if (levelsTo(type.routes.info) === 1)
        end(goBack)
      else if (editor.cancelled)
        end(() => editor.cancelled?.(current))
    })
  }

  const saving: EditorButton<B> = { ...ACTIONS.UPDATE, run: () => submit(ACTIONS.UPDATE) }
  const actions = useActions<MoneyEditorPage<B>>(
    () => bill.value && { ...steps, bill: bill.value, permissions: permissions.value, isValid, submit, leaveFor, cancel },
    { bar: page => ({ main: activation(page) || undefined, sub: page.permissions.update ? [saving] : [] }), menu: editor.menu },
  )

  /** A new bill is left without a question: it is kept, and offered again. After a save, back leads where the save leads, also while its toast still shows. */
  const back = way.backFrom(() => (mode.value !== 'add' || savedWayOut !== undefined) && steps.isUnsaved(isChanged()), leavePage)

  function leavePage() {
    // If a saved bill had unsaved changes, the user has just agreed to lose them.
    if (mode.value === 'edit')
      close()
    return (savedWayOut ?? goBack)()
  }

  return proxyRefs({
    type,
    setDrafts: steps.setDrafts,
    open: steps.open,
    bill,
    taken,
    /** It was loaded from the server's store, to be corrected. */
    isStored: computed(() => mode.value === 'edit'),
    isCalledIn,
    hasFailed,
    canTypeNumber: useCanTypeNumber(type.cat),
    isMoreOpen,
    errors,
    check,
    change: (fields: Partial<B>) => Object.assign(bill.value ?? {}, fields),
    take,
    isChanged,
    takeDraft,
    actions,
    load,
    back,
  })
}

export type MoneyEditorView<B extends MoneyBill> = ReturnType<typeof useMoneyEditor<B>>
