import type { ReceiptRow } from '@/api/moneyModel'
import type { MoneyList } from '@/bills/kinds/money/list'
import { STATES } from '@/bills/core/actions'
import { isEditable, moneyQuestion } from '@/bills/kinds/money/list'
import { RECEIPT_PAGES } from '@/bills/kinds/money/receipt/start'
import { totalsByState } from '@/bills/kinds/money/totals'
import { getDictsByCode } from '@/common/utils/auth'
import { RANGE } from '@/common/utils/dateRange'
import { receipts } from '../receipt'

const { list, info, edit } = receipts.routes

export const receiptList: MoneyList<ReceiptRow> = {
  type: receipts,
  range: RANGE.THIS_WEEK,
  sorts: [
    { column: 'businessTime', text: '按业务日期' },
    { column: 'receiptForName', text: '按往来单位' },
    { column: 'billNo', text: '按单据编号' },
  ],
  filterPage: { page: '/pages/receipt/screen/screen', key: 'receiptScreen', event: 'receiptGetData' },
  question: filter => ({ ...moneyQuestion(filter, 'amount'), isEraseOdd: filter.chosen.isEraseOdd?.[0]?.id }),
  addPage: `${RECEIPT_PAGES.selectType}?originUrl=${list}`,
  pageOf: bill => isEditable(bill) ? `/${edit}?id=${bill.id}&originUrl=${list}&type=edit` : `/${info}?id=${bill.id}&strictMode=false`,
  sumsAhead: true,
}

/** The amount of each way to pay, at the index that is the way's value in the dictionary "fin_receipt_payment_payment_type". */
const WAYS = [
  'paymentFundAccountAmount',
  'paymentHandledByAmount',
  'paymentAdvanceReceiptsAmount',
  'paymentOffsetPayableAmount',
  'paymentAdvancePaymentAmount',
  'paymentOffsetOtherPayableAmount',
  'paymentEarnestAmount',
] as const

type Amount = typeof WAYS[number] | 'eraseOddAmount' | 'receiptAmount'

export function receiptTotals(bills: ReceiptRow[]) {
  const ways = (getDictsByCode('fin_receipt_payment_payment_type') ?? [])
    .filter(({ itemValue }) => Number(itemValue) in WAYS)
    .map(({ itemValue, itemText }): [string, Amount] => [itemText, WAYS[Number(itemValue)]])
  return totalsByState<Amount>(bills, { amount: 'receiptAmount', summed: [STATES.VALID, STATES.SAVED], ways: [...ways, ['抹零金额', 'eraseOddAmount']] })
}
