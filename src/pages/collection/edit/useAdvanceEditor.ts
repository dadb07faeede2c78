import type { Num, PaymentLine } from '@/api/bill'
import type { Customer } from '@/api/customer'
import type { AdvanceReceipt } from '@/api/moneyModel'
import type { Mode } from '@/bills/kinds/money/useMoneyEditor'
import type { SettlementSpec } from '@/bills/settlement/types'
import type { Address } from '@/composables/useListPage'
import { omit, pick } from 'es-toolkit'
import { ref, toRaw, watch } from 'vue'
import { getOne } from '@/api/customer'
import { ACTIONS } from '@/bills/core/actions'
import { GRANT_KEYS } from '@/bills/core/permissions'
import { ENTERED } from '@/bills/core/sources'
import { withGrants } from '@/bills/kinds/money/moneyType'
import { attachedTo, useMoneyEditor, usualEditorMenu } from '@/bills/kinds/money/useMoneyEditor'
import { headerOf } from '@/bills/kinds/selling/customers'
import { isBlank } from '@/bills/settlement/rules/amounts'
import { paymentLinesOf } from '@/bills/settlement/rules/form'
import { goBack, isTabPage, levelsTo, redirectTo } from '@/common/utils/navigation'
import { askUser, showModal } from '@/common/utils/plugin'
import { useSelection } from '@/composables/selector/useSelection'
import { useHandOver } from '@/composables/useHandOver'
import { useLatest } from '@/composables/useLatest'
import { advancePayments, advances, bookingList, PAYMENT_TYPE } from '../advance'
import { ORDER_LIST, ordersFor } from '../orderChoice'

export const PAYMENTS: SettlementSpec<PaymentLine[]> = {
  word: '应收款金额',
  bound: 'none',
  boundBlocks: false,
  totalLabel: '',
  tiles: [],
  sections: [
    { is: 'fund', missing: '请选择资金账户', unique: false },
    { is: 'person', code: PAYMENT_TYPE.SALESMAN, fields: ['employeeId', 'employeeName'] },
  ],
  popup: {},
  offsetCompare: 'signed',
  out: form => advancePayments(paymentLinesOf(form)),
}

const NO_ORDER = { saleBookingId: undefined, saleBookingNo: undefined, preferentialAvailableAmount: undefined, receivableAvailableAmount: undefined }

function begin(found: AdvanceReceipt, mode?: Mode): AdvanceReceipt {
  const advance = { ...found, payments: advancePayments(found.payments ?? []) }
  if (mode === 'add')
    return { ...omit(advance, ['dataSourceTypeName']), isSaleBooking: false, isSaleBookingName: bookingList[0].name, dataSourceType: ENTERED.APP }
  return mode === 'edit' ? withGrants(advance, GRANT_KEYS.edit, [ACTIONS.NEW_COPY.code, ACTIONS.CANCEL.code]) : advance
}

/** A new bill is shown after its save; from a corrected one the way leads back to the page that showed it. */
function wayAfterSave({ id }: AdvanceReceipt, address: Address): () => unknown {
  const { originUrl, destUrl } = address
  const isShown = originUrl === advances.routes.list || attachedTo(address).type || isTabPage(getCurrentPages().at(-2)?.route ?? 'pages/app')
  const levels = levelsTo(destUrl || originUrl) || 1
  return () => isShown ? redirectTo(`/${advances.routes.info}?id=${id}&strictMode=false`) : goBack(levels)
}

function isUntouched({ payments = [], advanceReceiptsAmount, preferentialAmount, saleBookingId }: AdvanceReceipt): boolean {
  return !payments.length && isBlank(advanceReceiptsAmount) && isBlank(preferentialAmount) && !saleBookingId
}

/** Money that a customer pays before he buys, in general or for one order. */
export function useAdvanceEditor(arePaymentsValid: () => boolean) {
  const page = useMoneyEditor<AdvanceReceipt>(advances, {
    begin,
    checks: {
      isSaleBooking: ({ isSaleBookingName }) => isSaleBookingName ? '' : '请选择预收类型',
      customerId: ({ customerId }) => customerId ? '' : '请选择客户',
      saleBookingId: ({ isSaleBooking, saleBookingId }) => isSaleBooking && !saleBookingId ? '请选择销售订单' : '',
      summary: ({ summary }) => summary?.trim() ? '' : '请输入摘要',
      advanceReceiptsAmount: ({ isSaleBooking, advanceReceiptsAmount }) => !isSaleBooking && isBlank(advanceReceiptsAmount) ? '请输入预收金额' : '',
    },
    gates: [arePaymentsValid],
    saved: wayAfterSave,
    menu: usualEditorMenu,
    offersDrafts: true,
  })
  watch(() => page.isStored, isStored => page.isMoreOpen = isStored, { immediate: true })

  const balance = ref<Num>()
  const { ask, cancel } = useLatest()
  watch(() => page.bill?.customerId, (id) => {
    balance.value = undefined
    id ? ask(() => getOne({ id }), customer => balance.value = customer?.advanceReceiptsBalance) : cancel()
  })

  const selectCustomer = useSelection<Customer>('allCustomer', 'customerList', ([customer]) => {
    if (customer && customer.id !== page.bill?.customerId)
      page.change({ ...pick(headerOf(customer), ['customerId', 'customerName', 'handledBy', 'handledName', 'departmentId', 'departmentName']), ...NO_ORDER })
  })

  function chooseCustomer() {
    const { customerId: id, customerName: name } = page.bill ?? {}
    selectCustomer({
      list: id && name ? [{ id, name }] : [],
      defaultQueryParam: { excludeChain: true, excludeUsing: false, needSalesManDept: true, status: false },
      isShowAdd: true,
      backLevel: 2,
      isPrompt: true,
      promptContent: '切换客户需重新加载数据，是否切换？',
    })
  }

  const toOrders = useHandOver(ORDER_LIST, ({ id, billNo, preferentialAvailableAmount, receivableAvailableAmount }) =>
    page.change({ saleBookingId: id, saleBookingNo: billNo, preferentialAvailableAmount, receivableAvailableAmount }))

  function chooseOrder() {
    if (page.bill?.customerId)
      toOrders({ params: ordersFor(page.bill) })
    else
      showModal({ title: '提示', content: '请先选择客户', showCancel: false, confirmText: '知道了' })
  }

  /** The amounts of one kind mean nothing for the other. */
  async function switchKind({ id, name }: typeof bookingList[number]) {
    const kind = { isSaleBooking: id === 'true', isSaleBookingName: name }
    if (!page.bill || kind.isSaleBooking === page.bill.isSaleBooking)
      return
    if (isUntouched(page.bill))
      return page.change(kind)
    if (await askUser({ title: '提示', content: '切换预收类型需重新加载数据，是否切换？', maskClick: false }))
      page.take({ ...toRaw(page.bill), ...kind, ...NO_ORDER, payments: [], advanceReceiptsAmount: undefined, preferentialAmount: undefined })
  }

  return { page, balance, chooseCustomer, chooseOrder, switchKind }
}
