import type { SettlementSpec, Typed } from '../settlement/types'
import type { Purpose } from '../trade/purpose'
import type { PartyRecord, Settlement, Trade } from '../trade/types'
import type { SettlementRoads, SettlementSubmission } from './roads'
import type { Bill, Num, PaymentLine } from '@/api/bill'
import { pick } from 'es-toolkit'
import { computed, proxyRefs, reactive, ref, shallowRef } from 'vue'
import { getBusiSetup } from '@/common/utils/auth'
import { contentOf } from '@/common/utils/content'
import { goBack, levelsToFirst, passOver } from '@/common/utils/navigation'
import { showModal } from '@/common/utils/plugin'
import { toast } from '@/common/utils/toast'
import { withoutOldDates } from '@/components/business/biz-draft-select/newBill'
import { ownPage } from '@/composables/ownPage'
import { useFormCheck } from '@/composables/useFormCheck'
import { useHandedOver } from '@/composables/useHandOver'
import { isCovered } from '@/composables/useOverlay'
import { useWayOut } from '@/composables/useWayOut'
import { useWrite } from '@/composables/useWrite'
import { onLoad } from '@/platform/page-load'
import { draftOf, openDraft } from '@/store/drafts'
import { ACTIONS } from '../core/actions'
import { figure } from '../lines/calculation'
import { unpaidOf, withoutDebt } from '../settlement/rules/debt'
import { isAwaited } from '../settlement/rules/payStatus'
import { eraseText } from '../settlement/rules/texts'
import { openerFor, purposeOf } from '../trade/purpose'
import { useRoads } from '../trade/roads'

/** One way of paying, or several together. */
export const SINGLE = 0
export const COMBINED = 1

export interface Settling {
  form: SettlementSpec
  words: {
    /** What the head of the page calls the amount due; the form's `word` when left out. */
    due?: string
    /** What the head calls the part that isn't paid. */
    rest: string
    /** Asked when nothing at all is paid. */
    unpaid: (due: number) => string
  }
  /** Called with the bill when the page opens, and whenever the bill is read again. `giveUp` closes the page with that text. */
  opened?: (bill: Bill, giveUp: (text: string) => void) => void
  /** Checks of what is entered above the form. Each shows there what is wrong, and returns it; an empty text means that all is well. */
  gates?: (() => string)[]
  /** Adds what the type sends besides the payments: what stays on account, and for how long. */
  complete?: (settlement: Settlement) => Settlement
  roads: SettlementRoads
}

/** The page on which a trade bill is paid: it saves a new bill, puts a saved one into effect, or hands the payments to the page that asks. */
export function useSettlementPage<P extends PartyRecord>(trade: Trade<P>, settling: Settling) {
  const { form, words, roads, gates = [], complete = settlement => settlement } = settling
  const { given, answer } = useHandedOver(trade.names.settlement)
  const { leave, isLeft, giveUp, backFrom } = useWayOut()
  if (!given) {
    giveUp('页面参数错误，未获取到单据信息')
    return undefined
  }

  const page = ownPage()

  const purpose = ref<Purpose>('payments')
  const isNew = computed(() => purpose.value === 'newBill')
  const tab = ref(COMBINED)

  onLoad((address) => {
    purpose.value = purposeOf(address)
    if (isNew.value)
      tab.value = SINGLE
    // A browser has loaded this page anew: the page that has asked for the payments is gone, and they would be lost.
    if (!levelsToFirst() && !roads[purpose.value](submissionOf([])))
      giveUp('页面参数错误，未获取到单据信息')
  })

  const bill = shallowRef(given)
  const { eraseOddAmount: oddBefore } = given
  /** The odd amount that is let off. */
  const typed = reactive<{ odd: Typed }>({ odd: '' })
  /** The payments that the combined form comes to. */
  const combined = shallowRef<PaymentLine[]>([])

  const entered = () => contentOf(submissionOf(combined.value).settlement)
  const writing = useWrite(entered)
  const { isBusy, attempt } = writing
  let known = ''
  // A payment by tile stands in no form: as long as its answer is missing, the page counts as changed.
  const isTouched = () => entered() !== known || writing.isUnheard()
  const back = backFrom(() => writing.isUnsaved(isTouched()), goBack)

  function take(current: Bill) {
    bill.value = current
    typed.odd = figure(current.eraseOddAmount) || ''
    combined.value = withoutDebt(current.billPayment ?? [], form)
    // `opened` gives up when it can't read the party. The page stays open all the same while a payment is being entered or sent.
    settling.opened?.(current, text => isBusy.value || isTouched() || isCovered(page) || leave(() => giveUp(text)))
    known = entered()
  }

  /** Reads the bill again: the customer may have paid. All its goods lines come along, since the page may save the bill whole. */
  async function reload() {
    const current = await attempt(() => trade.api.detailByid({ id: bill.value.id, isQueryGoodsAll: true }))
    if (current)
      take(current)
  }

  const amounts = computed(() => trade.amounts({ ...bill.value, eraseOddAmount: typed.odd ?? '' }))
  take(given)

  /** What is entered in a form that is out of sight doesn't count. */
  const lines = computed(() => tab.value === COMBINED ? combined.value : [])

  const { errors, check } = useFormCheck(() => typed, {
    odd: ({ odd }) => eraseText(odd, amounts.value.total, getBusiSetup()),
  })

  function objection(): string | undefined {
    check('odd')
    return [errors.odd, ...gates.map(gate => gate())].find(Boolean)
  }

  /** Online payments for which the customer is shown a code. */
  const unpaid = shallowRef<PaymentLine[]>([])

  async function showCodes(saved: Bill) {
    const isEdited = openerFor(purpose.value) === 'edit'
    // The way back skips the edit page below: it has the bill as it was before this save, and to save that again would undo the payment.
    if (isEdited)
      passOver(page, 2)
    // The customer pays these very lines: the next save must name them, also if the bill can't be read again.
    take(saved)
    const awaited = () => (bill.value.billPayment ?? []).filter(isAwaited)
    // The answer may lack the ids of the payments. For an edited bill it has no payments at all, and the customer may have paid meanwhile.
    if (isEdited || !awaited().length || awaited().some(({ id }) => !id))
      await reload()
    unpaid.value = awaited().filter(({ id }) => id)
  }

  function submissionOf(paid: PaymentLine[]): SettlementSubmission {
    const settlement = complete({
      billId: bill.value.id,
      businessTime: bill.value.businessTime,
      eraseOddAmount: figure(typed.odd ?? ''),
      billPayment: paid,
      receivableAmount: amounts.value.due,
    })
    const from = openerFor(purpose.value)

    /** Puts a new bill in the place of this one, and goes back to the page on which it is entered. */
    function goOn(begunAnew: Bill) {
      from === 'add' ? openDraft(trade.names.keys.add)?.replace(begunAnew) : answer({ ...settlement, begunAnew })
      leave(goBack)
    }

    return {
      purpose: purpose.value,
      from,
      trade,
      // A new bill may have waited here overnight for its payment: a business time that nobody has chosen is then emptied.
      bill: { ...bill.value, ...isNew.value && pick(withoutOldDates(bill.value), ['businessTime']), ...pick(settlement, ['eraseOddAmount', 'billPayment']) },
      settlement,
      actionKind: isNew.value ? ACTIONS.UPDATE.code : ACTIONS.ACTIVE.code,
      leave,
      goOn: from === 'add' || from === 'edit' ? goOn : undefined,
      showCodes,
    }
  }

  const send = useRoads(writing)

  async function submit(paid: PaymentLine[]) {
    if (isBusy.value || isLeft())
      return
    const sent = submissionOf(paid)
    const road = roads[sent.purpose](sent)
    if (road) {
      const draft = sent.from === 'add' ? draftOf(trade.names.keys.add, sent.bill.id) : undefined
      const showOdd = (eraseOddAmount?: Num) => {
        if (draft)
          draft.bill.eraseOddAmount = eraseOddAmount
        draft?.changed()
      }
      // The page of the new bill, below this one, shows the odd amount as it was sent. After a refusal it shows the earlier amount again.
      showOdd(sent.settlement.eraseOddAmount)
      return send(road, { ...sent, failed: () => showOdd(writing.isUnheard() ? sent.settlement.eraseOddAmount : oddBefore) })
    }
    leave(() => {
      answer(sent.settlement)
      goBack()
    })
  }

  /** Pays by tile. The payment lines are for this attempt alone: if it is refused, the page doesn't keep them. */
  function pay(paid: PaymentLine[]) {
    const title = objection()
    // As a toast, since the popup with the payment covers the field that is wrong.
    return title ? toast(title) : submit(paid)
  }

  function confirm(isFormValid: () => boolean) {
    if (objection())
      return uni.pageScrollTo({ scrollTop: 0 })
    if (tab.value === SINGLE)
      return showModal({ title: '提示', content: words.unpaid(amounts.value.due), success: ({ confirm }) => confirm && submit([]) })
    if (isFormValid())
      return submit(combined.value)
  }

  /** For a page that goes on from here: the bill as it would be sent. Nothing while something is wrong, which the user then sees. */
  function settledBill(isFormValid: () => boolean): Bill | undefined {
    if (objection())
      uni.pageScrollTo({ scrollTop: 0 })
    else if (!isBusy.value && (tab.value === SINGLE || isFormValid()))
      return submissionOf(lines.value).bill
  }

  return proxyRefs({
    form,
    words,
    isNew,
    tab,
    show: (index: number) => tab.value = index,
    bill,
    party: computed(() => trade.party.of(bill.value)),
    due: computed(() => amounts.value.due),
    rest: computed(() => unpaidOf(lines.value, amounts.value.due, form)),
    odd: computed(() => typed.odd),
    setOdd(odd: Typed) {
      typed.odd = odd
      check('odd')
    },
    errors,
    setLines: (paid: PaymentLine[]) => combined.value = paid,
    buttonText: computed(() => {
      const sent = submissionOf(lines.value)
      return roads[sent.purpose](sent)?.text ?? '确定'
    }),
    isBusy,
    pay,
    confirm,
    settledBill,
    unpaid,
    reload,
    back,
  })
}

export type SettlementPage = NonNullable<ReturnType<typeof useSettlementPage>>
