import type { BatchBillQuery } from '@/api/receiptBatch'
import type { Order } from '@/common/utils/request'
import type { AmountRange } from '@/components/public/pub-amount-input/amount-range'
import type { DateSelection } from '@/components/public/pub-picker-type/selection'
import type { SelectorOption } from '@/components/public/pub-selector/choice'
import type { HandOver } from '@/composables/useHandOver'
import { isBlank } from '@/bills/settlement/rules/amounts'
import { idsIfAny } from '@/common/utils/ids'
import { BUSINESS_DATE } from '@/components/public/pub-picker-type/selection'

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

export const DATE_KINDS = [BUSINESS_DATE]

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
export function batchQuestion(filter: BatchFilter): BatchBillQuery {
  const { keywords, pikerDate: { type, range, customDate }, amountValue: { lowValue, highValue }, isNotViewBalanceZero, orders } = filter
  return {
    recepayableType: false,
    keywords: keywords || undefined,
    ...range && { dateType: type, dateRangeKind: range, beginTime: customDate[0], endTime: customDate[1] },
    customerIds: idsIfAny(filter.customerList),
    handledIds: idsIfAny(filter.operator),
    departmentIds: idsIfAny(filter.areaValue),
    writeoffAbleBeginAmount: isBlank(lowValue) ? undefined : lowValue,
    writeoffAbleEndAmount: isBlank(highValue) ? undefined : highValue,
    billCatIds: idsIfAny(filter.billCat),
    billSettleModes: idsIfAny(filter.billSettleMode),
    isNotViewBalanceZero,
    orders,
  }
}
