import type { BatchBillQuery } from '@/api/receiptBatch'
import type { Order } from '@/common/utils/request'
import type { AmountRange } from '@/components/public/pub-amount-input/amount-range'
import type { DateSelection } from '@/components/public/pub-picker-type/selection'
import type { SelectorOption } from '@/components/public/pub-selector/choice'
import type { HandOver } from '@/composables/useHandOver'
import { isBlank } from '@/bills/settlement/rules/amounts'

/** What the page of the full filter chooses. */
export interface FullFilter {
  customerList: SelectorOption[]
  operator: SelectorOption[]
  areaValue: SelectorOption[]
  amountValue: AmountRange
  billSettleMode: SelectorOption[]
  billCat: SelectorOption[]
  isNotViewBalanceZero: boolean
  pikerDate: DateSelection
}

export interface BatchFilter extends FullFilter {
  keywords: string
  orders: Order[]
}

export const DATE_KINDS = [{ value: '10', label: '业务日期' }]

export const FILTER_PAGE: HandOver<BatchFilter, Partial<BatchFilter>> = {
  page: '/pages/receiptBatch/selectBill/components/screen',
  key: 'receiptBatch-selectBill-screen',
  event: 'receiptBatchScreenBack',
}

export function noFilter(): FullFilter {
  return {
    customerList: [],
    operator: [],
    areaValue: [],
    amountValue: { lowValue: '', highValue: '' },
    billSettleMode: [],
    billCat: [],
    isNotViewBalanceZero: true,
    pikerDate: { type: DATE_KINDS[0].value, range: '', customDate: [] },
  }
}

/** What isn't chosen isn't sent. */
export function questionOf(filter: BatchFilter): BatchBillQuery {
  const { keywords, pikerDate: { type, range, customDate }, amountValue: { lowValue, highValue }, isNotViewBalanceZero, orders } = filter
  const ids = <Id>(chosen: SelectorOption[]) => chosen.length ? chosen.map(({ id }) => id as Id) : undefined
  return {
    recepayableType: false,
    keywords: keywords || undefined,
    ...range && { dateType: type, dateRangeKind: range, beginTime: customDate[0], endTime: customDate[1] },
    customerIds: ids(filter.customerList),
    handledIds: ids(filter.operator),
    departmentIds: ids(filter.areaValue),
    writeoffAbleBeginAmount: isBlank(lowValue) ? undefined : lowValue,
    writeoffAbleEndAmount: isBlank(highValue) ? undefined : highValue,
    billCatIds: ids(filter.billCat),
    billSettleModes: ids(filter.billSettleMode),
    isNotViewBalanceZero,
    orders,
  }
}
