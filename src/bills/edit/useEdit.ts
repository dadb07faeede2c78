import type { BillButton, BillKind, Place, Settlement } from '../core/types'
import type { Bill, BillKey, Line } from '@/api/bill'
import type { Customer } from '@/api/customer'
import { onShow } from '@dcloudio/uni-app'
import { omit, pick } from 'es-toolkit'
import { computed, proxyRefs, reactive, ref, toRaw } from 'vue'
import { copy, detailByid, doAction, save } from '@/api/bill'
import { getUUID, hideLoading, loading } from '@/common/utils/index'
import { canOpen, goBack } from '@/common/utils/navigation'
import { storage } from '@/common/utils/storage'
import { selectorUrl } from '@/composables/selector/params'
import { usePageBack } from '@/composables/usePageBack'
import { usePageResult } from '@/composables/usePageResult'
import { useResend } from '@/composables/useResend'
import { useWayOut } from '@/composables/useWayOut'
import { onLoad } from '@/platform/page-load'
import { GRANT_KEYS } from '../core/permissions'
import { useMask } from '../core/useMask'
import { billButtons, PAYMENT_TYPE, SALE_DATASOURCE_TYPE } from '../kinds/sale/constants'
import { isOnTheSpot } from '../kinds/sale/origin'
import { headerOf } from '../kinds/selling/customers'
import { useRelatedGoods } from '../kinds/selling/useRelatedGoods'
import { figure } from '../lines/calculation'
import { forEditor, withEdited } from '../lines/links'
import { getBillSaveModel } from '../lines/saveBody'
import { sumOf } from '../lines/sum'
import { isBlank } from '../settlement/rules/amounts'
import { debtOf, withDebt } from '../settlement/rules/debt'
import { repriceLines } from '../trade/reprice'
import { useHeader } from '../trade/useHeader'
import { changesOf, keyOf, useActions } from '../trade/useOldActions'
import { useReturnReasons } from '../trade/useReturnReasons'

const REST = { restCode: PAYMENT_TYPE.DEBT }

/** The customer pays online whenever he likes: that is no change of the bill. */
const PAY_STATE = ['payStatus', 'payStatusName', 'payOrderId'] as const

/** A saved bill, or a copy of one, to be corrected and moved on in one step. */
export function useEdit(kind: BillKind) {
  const bill = ref({ billDetail: [] as Line[] } as Bill)
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  const isCopy = ref(false)
  const place = reactive<Place>({ page: 'edit', isAdd: false })
  let source: BillKey = { billId: '' }

  const way = useWayOut()
  const { isBusy, withMask } = useMask()
  const back = () => isBusy.value || way.leave(goBack)
  usePageBack(back)
  const { expect } = usePageResult()
  const header = useHeader(kind, () => bill.value, withMask)
  const areReasonsComplete = useReturnReasons(kind, () => {})
  const related = useRelatedGoods(kind, () => bill.value)

  const actions = useActions(kind, {
    bill: () => bill.value,
    grants: () => isCopy.value ? GRANT_KEYS.add : GRANT_KEYS.edit,
    place: () => place,
    way,
  })
  const { permissions, unfolded, unfold, open, finish, detailUrl } = actions

  const body = () => getBillSaveModel(toRaw(bill.value), kind.line)

  /** What would be sent now, to compare. A bill has changed when that has. */
  function content(): string {
    const { billPayment = [], ...rest } = body()
    return JSON.stringify([rest, billPayment.map(line => omit(line, PAY_STATE))])
  }
  let loadedContent = ''
  const isChanged = () => isCopy.value || content() !== loadedContent

  async function fetchBill(): Promise<Bill> {
    const loaded = isCopy.value
      ? { ...await copy(source, kind.cat), dataSourceType: SALE_DATASOURCE_TYPE.APP }
      : await detailByid({ id: source.billId, isQueryGoodsAll: true }, kind.cat)
    if (!loaded)
      throw new Error('The server has no such bill.')
    return { ...loaded, billDetail: loaded.billDetail ?? [], billAssist: loaded.billAssist ?? [], billPayment: loaded.billPayment ?? [] }
  }

  /** Ahead of time: whoever needs the customer asks again if this fails. */
  function meetCustomer() {
    header.prepare().catch(failure => console.warn('customer', failure))
  }

  async function load() {
    loading()
    try {
      bill.value = await fetchBill()
      loadedContent = content()
      state.value = 'ready'
      meetCustomer()
    }
    catch (failure) {
      // Shown by the request layer. What was loaded before stays.
      console.warn('bill', failure)
      if (state.value !== 'ready')
        state.value = 'failed'
    }
    finally {
      hideLoading()
    }
  }

  onLoad((query) => {
    source = { billId: query.billId ?? '', billNo: query.billNo }
    isCopy.value = query.isCopy === 'true'
    place.isAdd = query.isAdd === 'true'
    load()
  })

  // The customer

  function chooseCustomer() {
    const { customerId: id = '', customerName: name = '' } = bill.value
    open(selectorUrl('customer', {
      list: [{ id, name }],
      backLevel: 2,
      isPrompt: true,
      promptContent: kind.texts.customerPrompt,
      storageKey: kind.keys.partyChange,
      defaultQueryParam: { status: false, needSalesManDept: true },
      destUrl: '',
    }))
  }

  /** The bill as another customer gets it: his header, his prices, and all of it on his account. */
  async function soldTo(customer: Customer): Promise<Bill> {
    const current = toRaw(bill.value)
    const { salesmanId = '', salesmanName = '', salesmanDeptId = '', salesmanDeptName = '' } = customer
    const destination = { billId: current.id, partyId: customer.id, warehouseId: current.warehouseId }
    const moved: Bill = {
      ...current,
      ...omit(headerOf(customer), ['expectedDeliveryDate', 'deliveryMethod', 'deliveryMethodName']),
      // Who corrects a bill hasn't sold it.
      handledBy: salesmanId,
      handledName: salesmanName,
      departmentId: salesmanDeptId,
      departmentName: salesmanDeptName,
      billDetail: customer.isOnlyOfferGoods ? [] : await repriceLines(current.billDetail, destination, kind),
    }
    return { ...moved, billPayment: [debtOf(kind.amounts(moved).due, REST, customer.accountingPeriodDays)] }
  }

  async function takeCustomer() {
    const [customer] = storage.get<Customer[]>(kind.keys.partyChange) ?? []
    storage.remove(kind.keys.partyChange)
    if (!customer || state.value !== 'ready' || customer.id === bill.value.customerId)
      return
    loading()
    try {
      bill.value = await soldTo(customer)
      meetCustomer()
    }
    catch (failure) {
      console.warn('customer', failure)
    }
    finally {
      hideLoading()
    }
  }

  // Payments

  /** A customer who pays meanwhile changes no more than the state of his payments in a bill that is being edited. */
  async function followPayments() {
    if (!isChanged())
      return load()
    try {
      const { billPayment: current = [], billPayState } = await fetchBill()
      const lines = (bill.value.billPayment ?? []).flatMap((line) => {
        const now = current.find(({ id }) => id === line.id)
        return line.id && !now ? [] : { ...line, ...pick(now ?? line, PAY_STATE) }
      })
      Object.assign(bill.value, { billPayState, billPayment: lines })
    }
    catch (failure) {
      console.warn('payments', failure)
    }
  }

  function handOver(url: string) {
    storage.set(kind.keys.data, toRaw(bill.value))
    open(url)
  }

  function settle() {
    expect<Settlement>(kind.events.settled, settlement => Object.assign(bill.value, changesOf(settlement)))
    handOver(`${kind.pages.settlement}?edit=true&submit=false`)
  }

  onShow(() => {
    expect('cancelPayment', followPayments)
    takeCustomer()
  })

  // Goods

  const setLines = (lines: Line[]) => bill.value.billDetail = lines
  const additions = computed(() => kind.additions(bill.value))
  const hasNothingRelated = ref(false)
  const canEditLines = canOpen(kind.pages.lineEditor)

  function addGoods() {
    expect<Line[]>(kind.events.goodsAdded, lines => setLines([...bill.value.billDetail, ...lines]))
    handOver(`${kind.pages.goodsSelect}?isEdit=true`)
  }

  function openLine(line: Line) {
    if (!canEditLines)
      return
    const { customerId, customerName, dataSourceType } = bill.value
    const opened = forEditor(bill.value.billDetail, line)
    storage.set(kind.keys.line, { ...opened, customerId, customerName, dataSourceType })
    expect<Line[]>(kind.events.lineEdited, (edited) => {
      setLines(withEdited(bill.value.billDetail, opened, edited))
      unfold({ goods: true })
    })
    handOver(`${kind.pages.lineEditor}?isEdit=true`)
  }

  /** The copy joins the bill once its editor confirms it. */
  async function copyLine(line: Line) {
    loading()
    try {
      openLine({ ...line, id: await getUUID(), parentId: '' })
    }
    catch (failure) {
      console.warn('line id', failure)
    }
    finally {
      hideLoading()
    }
  }

  async function addRelated() {
    const lines = await related.ask()
    if (!lines)
      return
    setLines([...bill.value.billDetail.filter(({ associatedFlag }) => !associatedFlag), ...lines])
    hasNothingRelated.value = !lines.length
  }

  // Saving

  /** Whatever isn't paid stays on account; a bill without any payments is settled later. */
  async function settledBody(): Promise<Bill> {
    const current = toRaw(bill.value)
    const { due } = kind.amounts(current)
    const lines = current.billPayment ?? []
    let days = lines.find(({ paymentType }) => paymentType === PAYMENT_TYPE.DEBT)?.accountingPeriodDays
    if (lines.length && isBlank(days)) {
      await withMask('加载中', header.prepare)
      days = header.customer.value?.accountingPeriodDays
    }
    return getBillSaveModel({
      ...current,
      eraseOddAmount: figure(current.eraseOddAmount),
      receivableAmount: due,
      billPayment: lines.length ? withDebt(lines, due, REST, days) : lines,
    }, kind.line)
  }

  const send = useResend(async (ignoreError, changed: Bill, button: BillButton) => {
    const saved = await withMask('保存中', () => save(changed, button.actionKind, ignoreError, kind.cat))
    finish({ done: button.text, url: detailUrl(saved?.id ?? changed.id) })
  })

  /** The check says nothing about what is still being edited. */
  const check = useResend(async (ignoreError, key: BillKey, button: BillButton) => {
    loading()
    await doAction([key], button.subUrl ?? '', 1, ignoreError).finally(hideLoading)
    const outcome = { done: button.text, url: detailUrl(key.billId) }
    if (!isChanged())
      return finish(outcome)
    bill.value.verifyState = button.actionKind === billButtons.verifyBill.actionKind ? 1 : 0
    uni.$emit(kind.events.listRefresh)
    uni.showToast({ title: `${button.text}成功`, icon: 'none' })
  })

  async function tap(button: BillButton) {
    if (isBusy.value || way.isLeft() || !areReasonsComplete(bill.value.billDetail))
      return
    if (button === billButtons.feeActive)
      return handOver(`${kind.pages.settlement}?edit=true&submit=true&path=edit&print=false`)
    if (button === billButtons.verifyBill || button === billButtons.unverifyBill)
      return check(keyOf(bill.value), button)
    try {
      await send(isChanged() ? await settledBody() : body(), button)
    }
    catch (failure) {
      // Without the customer nobody knows when he has to pay.
      console.warn('customer', failure)
    }
  }

  return proxyRefs({
    ...header,
    kind,
    bill,
    state,
    place,
    title: computed(() => `${kind.cat.name}${isCopy.value ? '新增' : '修改'}`),
    isAllowed: computed(() => isCopy.value || permissions.value.update || isOnTheSpot(bill.value, place)),
    settled: computed(() => kind.settled(bill.value, place)),
    errors: {},
    amounts: computed(() => kind.amounts(bill.value)),
    sums: computed(() => kind.sums(bill.value)),
    goodsAmount: computed(() => sumOf(bill.value.billDetail.map(({ saleAmount }) => saleAmount))),
    showsSettlement: computed(() => kind.showsSettlement(bill.value, place)),
    bar: computed(() => kind.bar(bill.value, permissions.value, place)),
    permissions,
    menu: actions.menu,
    choose: actions.choose,
    tap,
    chooseCustomer,
    settle,
    followPayments,
    additions,
    addGoods,
    openLine,
    copyLine,
    removeLine: (line: Line) => setLines(bill.value.billDetail.filter(({ id }) => id !== line.id)),
    related,
    addRelated,
    hasNothingRelated,
    closeNotice: () => hasNothingRelated.value = false,
    unfolded,
    unfold,
    load,
    back,
  })
}

export type BillEdit = ReturnType<typeof useEdit>
