import type { Button } from '../actions/button'
import type { Offers } from '../actions/useActions'
import type { GrantKey } from '../core/permissions'
import type { Purpose } from '../trade/purpose'
import type { Road, Submission } from '../trade/roads'
import type { Gate, PartyRecord, Trade } from '../trade/types'
import type { SavedTradePage } from '../trade/useSavedTrade'
import type { Loading } from './useEditedBill'
import type { PartyChange } from './usePartyChange'
import type { Bill, Line } from '@/api/bill'
import { computed, proxyRefs, toRaw, watch } from 'vue'
import { calc } from '@/common/utils/calc'
import { getUUID } from '@/common/utils/index'
import { goBack } from '@/common/utils/navigation'
import { askUser } from '@/common/utils/plugin'
import { useActions } from '../actions/useActions'
import { ACTIONS } from '../core/actions'
import { getPageOperPerm, GRANT_KEYS } from '../core/permissions'
import { figure } from '../lines/calculation'
import { withoutLines } from '../lines/links'
import { isTurnedRound } from '../settlement/rules/amounts'
import { hasDates, hasNoWaitingGoods, passes } from '../trade/gates'
import { printTrade } from '../trade/print'
import { sendWhole, useRoads } from '../trade/roads'
import { useHeader } from '../trade/useHeader'
import { useSavedTrade } from '../trade/useSavedTrade'
import { useTradePage } from '../trade/useTradePage'
import { saving } from './buttons'
import { useEditedBill } from './useEditedBill'
import { usePartyChange } from './usePartyChange'

/** What happens after a save. Unless there is `stays`, the page closes, and usually the detail page opens. */
export interface Then {
  prints?: boolean
  /** Runs in place of everything else: the edit page stays open. */
  stays?: () => unknown
}

/** What a button sees of the edit page. */
export interface EditPage<P extends PartyRecord = PartyRecord> extends SavedTradePage<P> {
  isCopy: boolean
  isChanged: () => boolean
  /** Saves the bill and does the action, in one request. `done` is what the toast calls it: "保存" for "保存成功". */
  submit: (actionKind: number, done: string, then?: Then) => Promise<void>
  /** Passes on the bill as the server has it, to share or to be paid online: a changed one is saved first, if the user agrees. */
  whenSaved: (pass: (bill: Bill) => unknown) => Promise<void>
}

export interface EditSubmission extends Submission {
  /** Ends the save as usual: with a toast, and on the detail page of that bill. */
  show: (billId: string) => void
}

interface Edit<P extends PartyRecord = PartyRecord> extends Offers<EditPage<P>>, Loading {
  /** The screen whose grants count here. When left out, the edit page, or for a copy the add page. */
  grants?: (isCopy: boolean) => GrantKey
  /** Whether the user may change the bill. When left out, he may change any copy, and for a stored bill his `update` grant decides. */
  isAllowed?: (page: EditPage<P>) => boolean
  /** How the bill changes to another party. When left out, it can't. */
  party?: PartyChange<P>
  /** All of these must let the user go on before a button of the bar runs. */
  gates?: Gate<P>[]
  /** Fills in what a changed bill still needs before it is sent. `party` gives the record of its party, from the server if need be. */
  complete?: (bill: Bill, party: () => Promise<P | undefined>) => Promise<Bill>
  mayAdd?: (bill: Bill) => boolean
  mayCopy?: (line: Line, bill: Bill) => boolean
  /** The buttons of the prompt before a changed bill is printed. Without them the page doesn't print. */
  prints?: (page: EditPage<P>) => Button<EditPage<P>>[]
  /** How the bill is saved, if not in the usual way. The settlement page then saves nothing, and only hands back how the bill is paid. */
  road?: Road<EditSubmission>
}

const editedBill: Road<EditSubmission> = {
  send: sendWhole,
  after: ({ bill, show }, saved) => show(saved.id ?? bill.id),
}

/** The edit page of a trade bill, or of a copy of one. Its buttons save the changes and do an action in one step. */
export function useEdit<P extends PartyRecord>(trade: Trade<P>, edit: Edit<P>) {
  const {
    grants = isCopy => isCopy ? GRANT_KEYS.add : GRANT_KEYS.edit,
    isAllowed = page => page.isCopy || page.permissions.update,
    mayAdd = () => true,
    mayCopy = () => true,
  } = edit

  /** The odd amount that had to go because the total no longer allowed it: it comes back when the total allows it again. */
  let gone = 0
  /** The sign that the total had when the odd amount was let off. */
  let side = 0

  const edited = useEditedBill(trade, edit, () => {
    noteOdd()
    prepareParty()
  })
  const { bill, isCopy, isChanged, take } = edited
  const { isBusy, withMask, attempt } = edited.writing

  const saved = useSavedTrade(trade, {
    page: 'edit',
    handedOver: () => toRaw(bill.value),
    settled(changes) {
      Object.assign(bill.value, changes)
      noteOdd()
    },
    begunAnew: edited.beginAnew,
  })
  const { way } = saved

  const header = useHeader(trade, () => bill.value, withMask)

  /** Loads the party ahead of time. If that fails, it is loaded when it is needed. */
  function prepareParty() {
    header.prepare().catch(failure => console.warn('party', failure))
  }

  const tradePage = useTradePage(trade, {
    bill: () => bill.value,
    way,
    isEdit: true,
    changed: () => saved.unfold({ goods: true }),
  })

  const back = way.backFrom(() => !saved.isEnding() && edited.isUnsaved(), () => {
    edited.giveUp()
    return goBack()
  })

  const toParty = edit.party && usePartyChange(trade, edit.party, { bill: () => toRaw(bill.value), take, attempt })

  /** Goods that wait to be added have the present party's prices, so the user adds them or gives them up first. */
  async function chooseParty() {
    if (toParty && await hasNoWaitingGoods(tradePage))
      way.leave(toParty)
  }

  // Goods

  /** Remembers the sign of the total for which the present odd amount was let off. */
  function noteOdd() {
    gone = 0
    side = Math.sign(trade.amounts(bill.value).total)
  }

  // The odd amount goes as soon as it would change the sign of what is due, or make a refund larger.
  watch(() => trade.amounts(bill.value).total, (total) => {
    const odd = figure(bill.value.eraseOddAmount) || gone
    if (!odd)
      return
    gone = total * side < 0 || isTurnedRound(total, calc(total).minus(odd).to2()) ? odd : 0
    bill.value.eraseOddAmount = gone ? 0 : odd
  })

  function letOff(odd: number) {
    bill.value.eraseOddAmount = odd
    noteOdd()
  }

  /** Opens the copy in the line editor. It comes onto the bill when the user confirms it there. */
  async function copyLine(line: Line) {
    const id = await attempt(async () => getUUID())
    if (id)
      tradePage.openLine({ ...line, id, parentId: '' })
  }

  // Saving

  const send = useRoads(edited.writing)

  async function party() {
    await header.prepare()
    return header.party.value
  }

  async function submit(actionKind: number, done: string, { prints = false, stays }: Then = {}) {
    const { complete } = edit
    const current = toRaw(bill.value)
    const whole = complete && isChanged() ? await attempt(() => complete(current, party)) : current
    const show = (id: string) => saved.moveOn({
      done,
      url: saved.detailUrl(id),
      above: prints ? () => printTrade(trade, { ...current, id }) : undefined,
    })
    edited.markUnsaved()
    const road = edit.road ?? editedBill
    if (whole)
      await send(stays ? { ...road, after: stays } : road, { trade, bill: whole, from: 'edit', actionKind, leave: way.leave, goOn: edited.beginAnew, show })
  }

  const permissions = computed(() => getPageOperPerm(bill.value.tblActions, grants(isCopy.value)))
  const shown = computed<EditPage<P> | undefined>(() => edited.state.value === 'ready'
    ? { ...saved, bill: bill.value, permissions: permissions.value, isCopy: isCopy.value, isChanged, submit, whenSaved }
    : undefined)
  const actions = useActions(() => shown.value, edit)

  async function tap(button: Button<EditPage<P>>) {
    if (!isBusy.value && !way.isLeft() && await passes([hasNoWaitingGoods, hasDates, ...edit.gates ?? []], tradePage))
      await actions.tap(button)
  }

  async function whenSaved(pass: (bill: Bill) => unknown) {
    async function stays() {
      await edited.load()
      pass(toRaw(bill.value))
    }

    if (!isChanged())
      pass(toRaw(bill.value))
    else if (await askUser({ title: '提示', content: '内容尚未保存，是否先保存？', confirmText: '保存' }))
      await tap(saving(ACTIONS.UPDATE, { stays }))
  }

  const printButtons = computed(() => shown.value && permissions.value.print && bill.value.billNo ? edit.prints?.(shown.value) : undefined)

  /** `prompt` asks how a changed bill is to be sent first. */
  function print(prompt: () => void) {
    if (isChanged())
      prompt()
    else
      way.leave(() => printTrade(trade, toRaw(bill.value)))
  }

  return proxyRefs({
    ...saved,
    ...header,
    bill,
    state: edited.state,
    isCopy,
    permissions,
    isAllowed: computed(() => Boolean(shown.value && isAllowed(shown.value))),
    actions,
    tap,
    printButtons,
    print,
    whenSaved,
    chooseParty,
    followPayments: edited.followPayments,
    settle: (purpose: Purpose = edit.road ? 'answer' : 'payments') => saved.settle(purpose),
    take,
    update: edited.update,
    canAdd: computed(() => mayAdd(bill.value)),
    canCopy: (line: Line) => mayCopy(line, bill.value),
    addGoods: tradePage.addGoods,
    setLines: tradePage.setLines,
    openLine: tradePage.openLine,
    letOff,
    askReasons: tradePage.askReasons,
    copyLine,
    removeLine: (line: Line) => tradePage.setLines(withoutLines(bill.value.billDetail, new Set([line.id]))),
    load: edited.load,
    back,
  })
}

export type BillEdit<P extends PartyRecord = PartyRecord> = ReturnType<typeof useEdit<P>>
