import type { FeeBill } from '@/api/moneyModel'
import type { MoneyList } from '@/bills/kinds/money/list'
import { STATES } from '@/bills/core/actions'
import { isEditable, moneyQuestion } from '@/bills/kinds/money/list'
import { totalsByState } from '@/bills/kinds/money/totals'
import { RANGE } from '@/common/utils/dateRange'
import { fees, getFeeSettleMustActived, settlementUrl } from '../fee'

const { list, info, edit } = fees.routes

async function settlementPageOf({ id }: FeeBill): Promise<string> {
  const bill = await fees.api.getByid({ id })
  return bill ? settlementUrl(bill, true) : ''
}

export const feeList: MoneyList<FeeBill> = {
  type: fees,
  range: RANGE.LAST_30_DAYS,
  sorts: [
    { column: 'businessTime', text: '业务日期' },
    { column: 'handledName', text: '经手人' },
    { column: 'billNo', text: '单据编号' },
  ],
  filterPage: { page: '/pages/fee/screen/screen', key: '_fee_list_screen', event: '_fee_screen_get_data' },
  question: filter => moneyQuestion(filter, 'reimburseAmount'),
  addPage: `/${edit}?originUrl=${list}`,
  pageOf: bill => isEditable(bill) ? `/${edit}?id=${bill.id}&originUrl=${list}` : `/${info}?id=${bill.id}&strictMode=false`,
  settling: { isWanted: getFeeSettleMustActived, pageOf: settlementPageOf },
}

export function feeTotals(bills: FeeBill[]) {
  return totalsByState(bills, {
    amount: 'reimburseAmount',
    summed: [STATES.VALID, STATES.SAVED, STATES.IN_AUDIT, STATES.AUDITED],
    ways: [['资金账户', 'paymentFundAccountAmount'], ['抵其他应收', 'paymentOffsetOtherReceivableAmount'], ['挂其他应付', 'paymentOtherCompanyAmount']],
    hidesZero: true,
  })
}
