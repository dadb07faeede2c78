import type { BillKind, Settlement } from '../core/types'
import type { Typed } from '../settlement/types'
import type { Bill, PaymentLine } from '@/api/bill'
import { omit } from 'es-toolkit'
import { computed, proxyRefs, reactive, ref, shallowRef } from 'vue'
import { detailByid, save } from '@/api/bill'
import { saveDeliveryPaymentSettle } from '@/api/delivery'
import { getBusiSetup } from '@/common/utils/auth'
import { goBack, redirectTo } from '@/common/utils/navigation'
import { showModal } from '@/common/utils/plugin'
import { storage } from '@/common/utils/storage'
import { useFormCheck } from '@/composables/useFormCheck'
import { useLeavePage } from '@/composables/useLeavePage'
import { usePageBack } from '@/composables/usePageBack'
import { useResend } from '@/composables/useResend'
import { useWayOut } from '@/composables/useWayOut'
import { onLoad } from '@/platform/page-load'
import { openDraft } from '@/store/drafts'
import { STATES } from '../core/actions'
import { printBill } from '../core/print'
import { useMask } from '../core/useMask'
import { billButtons } from '../kinds/sale/constants'
import { figure } from '../lines/calculation'
import { getBillSaveModel } from '../lines/saveBody'
import { takesOnlinePayment } from '../settlement/online'
import { isBlank } from '../settlement/rules/amounts'
import { periodOf, restOf, withDebt, withoutDebt } from '../settlement/rules/debt'
import { isAwaited } from '../settlement/rules/payStatus'
import { eraseText } from '../settlement/rules/texts'

const SAVE = billButtons.save.actionKind
const ACTIVATE = billButtons.active.actionKind
const SETTLE = billButtons.settle.actionKind

/** For bills that come out of a delivery. */
const DELIVERY = { source: 45, lockScene: 74, page: 'pages/delivery/payBill/payBill', changed: 'updateDeliveryAllData' }

/** One way of paying, or several together. */
export const SINGLE = 0
export const COMBINED = 1

/** What a tap sends: the whole bill, or only how it is paid. */
interface Order {
  bill?: Bill
  settlement: Settlement
  actionKind: number
  /** The customer pays online before the bill goes any further. */
  showsCodes: boolean
}

/** How a bill is paid: a new one with its save, a saved one as it takes effect, or for another page that asks. */
export function useSettlementPage(kind: BillKind) {
  const { settle, keys, events, pages } = kind
  const stored = storage.get<Bill>(keys.data)
  const closePage = useLeavePage()

  function giveUp(content: string) {
    showModal({ title: '提示', content, showCancel: false, maskClick: false, success: () => closePage() })
  }

  if (!settle || !stored) {
    giveUp('页面参数错误，未获取到单据信息')
    return undefined
  }
  const { form, period: agreedPeriod, savePayments, saveForDelivery } = settle

  const { leave, isLeft } = useWayOut()
  const { isBusy, withMask } = useMask()
  /** The edit page below shows the bill as it was before it was saved here: to save that again would undo the payment. */
  let passesEdit = false
  const back = () => isBusy.value || leave(() => goBack(passesEdit ? 2 : 1))
  usePageBack(back)

  const opened = reactive({ path: 'detail', isNew: false, submits: false, prints: false, handsBack: false })
  const tab = ref(COMBINED)

  onLoad(({ path = 'detail', edit = 'true', submit, print, back } = {}) => {
    Object.assign(opened, { path, isNew: edit !== 'true', submits: submit === 'true', prints: print === 'true', handsBack: back === 'true' })
    if (opened.isNew)
      tab.value = SINGLE
  })

  const bill = shallowRef(stored)
  /** The odd amount that is let off, and the days to pay what stays on account. */
  const typed = reactive<{ odd: Typed, days: Typed }>({ odd: '', days: '' })
  /** What the form of several ways has come to. */
  const combined = shallowRef<PaymentLine[]>([])

  function take(current: Bill) {
    const { billPayment = [], eraseOddAmount } = current
    bill.value = current
    typed.odd = figure(eraseOddAmount) || ''
    typed.days = periodOf(billPayment, form)
    combined.value = withoutDebt(billPayment, form)
  }
  take(stored)

  const period = ref<number>()
  agreedPeriod(stored)
    .then(days => period.value = days)
    // A payment that is already on its way does without.
    .catch(() => isBusy.value || leave(() => giveUp('获取客户详情失败，请稍后重试')))

  function fillDays() {
    if (isBlank(typed.days))
      typed.days = period.value
  }

  const amounts = computed(() => kind.amounts({ ...bill.value, eraseOddAmount: typed.odd ?? '' }))
  /** What is entered in a form that is out of sight doesn't count. */
  const lines = computed(() => tab.value === COMBINED ? combined.value : [])

  const { errors, check, checkAll } = useFormCheck(() => typed, {
    odd: ({ odd }) => eraseText(odd, amounts.value.total, getBusiSetup()),
    days: ({ days }) => isBlank(days) ? '请输入账期' : '',
  })

  function checkHead(): boolean {
    fillDays()
    return checkAll()
  }

  const isOfDelivery = computed(() => Number(bill.value.originDataSource) === DELIVERY.source)
  /** An approved bill stays as it is: only its payments are saved. */
  const isPure = computed(() => bill.value.billState === STATES.CHECKED.code && !opened.submits && !opened.handsBack)

  function settlementOf(paid: PaymentLine[]): Settlement {
    const { id: billId, businessTime } = bill.value
    const { due } = amounts.value
    const accountingPeriodDays = figure(typed.days ?? '')
    return {
      billId,
      businessTime,
      eraseOddAmount: figure(typed.odd ?? ''),
      accountingPeriodDays,
      billPayment: withDebt(paid, due, form, accountingPeriodDays),
      receivableAmount: due,
    }
  }

  function wholeBill({ eraseOddAmount, receivableAmount, billPayment }: Settlement): Bill {
    const lock = isOfDelivery.value ? { lockId: bill.value.deliveryBillId, lockScene: DELIVERY.lockScene } : {}
    return getBillSaveModel({ ...bill.value, eraseOddAmount, receivableAmount, billPayment, ...lock }, kind.line)
  }

  function orderFor(paid: PaymentLine[]): Order {
    const settlement = settlementOf(paid)
    if (isPure.value)
      return { settlement, actionKind: SETTLE, showsCodes: false }
    const { allowSettleSaleEffect, isOpenOnlinePayment } = getBusiSetup() ?? {}
    const showsCodes = !opened.isNew && Boolean(allowSettleSaleEffect && isOpenOnlinePayment)
      && paid.some(isAwaited)
    return {
      settlement,
      bill: opened.isNew || opened.path === 'edit' ? wholeBill(settlement) : undefined,
      actionKind: opened.isNew || showsCodes ? SAVE : ACTIVATE,
      showsCodes,
    }
  }

  /** Resolves with the payments as they are stored, if the server tells. */
  async function store({ bill: whole, settlement, actionKind }: Order, ignoreError: boolean): Promise<PaymentLine[] | undefined> {
    if (isOfDelivery.value && opened.isNew && whole) {
      await saveForDelivery(whole, ignoreError)
      return undefined
    }
    if (isOfDelivery.value && actionKind === SETTLE) {
      const { deliveryId = '', deliveryDetailId = '' } = bill.value
      const { eraseOddAmount, billPayment } = settlement
      await saveDeliveryPaymentSettle({ billId: deliveryId, billDetailId: deliveryDetailId, scene: DELIVERY.source, eraseOddAmount, billPayment })
      return undefined
    }
    const saved = whole
      ? await save(whole, actionKind, ignoreError, kind.cat)
      : await savePayments(omit(settlement, ['receivableAmount']), actionKind, ignoreError)
    return saved?.billPayment
  }

  /** The server has the bill: only now it may go from the phone. */
  function forget() {
    storage.remove(keys.data)
    if (!opened.isNew)
      return
    const draft = openDraft(keys.add)
    if (draft?.bill.id === bill.value.id)
      draft.close()
    storage.remove(keys.party)
    storage.remove(keys.warehouse)
  }

  function goOn() {
    const { id } = bill.value
    if (isPure.value || (!opened.isNew && opened.path === 'list'))
      return goBack()
    if (opened.isNew && isOfDelivery.value) {
      const routes = getCurrentPages().map(({ route }) => route)
      return goBack(Math.max(1, routes.length - 1 - routes.lastIndexOf(DELIVERY.page)), { animationType: 'none' })
    }
    if (opened.isNew)
      return redirectTo(`${pages.detail}?billId=${id}&isAdd=true&showQrcode=${takesOnlinePayment()}`)
    redirectTo(`${pages.detail}?billId=${id}`)
    if (opened.prints)
      printBill(kind.cat, bill.value)
  }

  /** Online payments for which the customer is shown a code. */
  const unpaid = shallowRef<PaymentLine[]>([])

  function finish({ settlement, actionKind, showsCodes }: Order, billPayment = settlement.billPayment) {
    forget()
    uni.$emit(events.listRefresh)
    if (showsCodes) {
      passesEdit = opened.path === 'edit'
      unpaid.value = billPayment.filter(isAwaited)
      // The customer may have paid since the bill was loaded.
      if (!unpaid.value.length)
        reload()
      return
    }
    if (isOfDelivery.value)
      uni.$emit(DELIVERY.changed)
    else if (isPure.value)
      uni.$emit(events.settled, { ...settlement, billPayment })
    // It stands over the next page: nobody has to wait for it.
    uni.showToast({ title: actionKind === ACTIVATE ? '生效成功' : '保存成功', icon: 'none' })
    leave(goOn)
  }

  const send = useResend(async (ignoreError, order: Order) =>
    finish(order, await withMask('保存中', () => store(order, ignoreError))))

  async function submit(paid: PaymentLine[]) {
    if (!isBusy.value && !isLeft())
      await send(orderFor(paid))
  }

  /** The lines belong to this one attempt: after a refusal nothing of them is left. */
  function pay(paid: PaymentLine[]) {
    if (checkHead())
      return submit(paid)
    // The popup in which they were entered covers the field.
    uni.showToast({ title: errors.odd || errors.days || '', icon: 'none' })
  }

  function confirm(isFormValid: () => boolean) {
    if (!checkHead())
      return uni.pageScrollTo({ scrollTop: 0 })
    if (tab.value === SINGLE) {
      return showModal({
        title: '提示',
        content: `本次金额 ￥${amounts.value.due} 将全部挂账，是否继续？`,
        success: ({ confirm }) => confirm && submit([]),
      })
    }
    if (!isFormValid())
      return
    if (opened.submits || isPure.value)
      return submit(combined.value)
    leave(() => {
      uni.$emit(events.settled, settlementOf(combined.value))
      goBack()
    })
  }

  /** The customer may have paid: only the server knows. */
  async function reload() {
    try {
      const current = await withMask('加载中', () => detailByid({ id: bill.value.id }, kind.cat))
      if (current)
        take(current)
    }
    catch (failure) {
      // Shown by the request layer.
      console.warn('bill', failure)
    }
  }

  return proxyRefs({
    settle,
    opened,
    tab,
    show: (index: number) => tab.value = index,
    bill,
    due: computed(() => amounts.value.due),
    rest: computed(() => restOf(lines.value, amounts.value.due, form)),
    typed,
    fillDays,
    errors,
    check,
    setLines: (paid: PaymentLine[]) => combined.value = paid,
    isPure,
    isBusy,
    pay,
    confirm,
    unpaid,
    reload,
    back,
  })
}

export type SettlementPage = NonNullable<ReturnType<typeof useSettlementPage>>
