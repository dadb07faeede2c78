import type { Bill } from '@/api/bill'
import type { CardSpec } from '@/bills/trade/card'
import type { Sum } from '@/bills/trade/sums'
import { boughtAmounts } from '@/bills/kinds/buying/amounts'
import { buyingOriginOf } from '@/bills/kinds/buying/origin'
import { isSettledByNow, payableCard } from '@/bills/kinds/buying/saved/card'
import { getBusiSetup } from '@/common/utils/auth'

const usual = payableCard('抵应付金额')

/** Whether the user settles a return while he enters or corrects it. */
export function isSettledAhead(bill: Bill, isAdd: boolean): boolean {
  const { isVisit, isSpecialFixedOrder } = buyingOriginOf(bill)
  return !getBusiSetup()?.allowSettleSaleEffect && !isSpecialFixedOrder && !(isAdd && isVisit)
}

export const returnCard: CardSpec = {
  ...usual,
  isShown: (bill, { page, isAdd = false }) => page === 'edit' ? isSettledAhead(bill, isAdd) : isSettledByNow(bill),
  button: card => !card.setup?.allowSettleSaleEffect && usual.button(card),
}

/** The sums of a saved return. */
export function returnSums(bill: Bill): Sum[] {
  const { goods, due } = boughtAmounts(bill)
  return [
    { is: 'plain', label: '采购退货合计', amount: goods },
    { is: 'odd', label: '抹零合计', amount: bill.eraseOddAmount ?? '' },
    { is: 'due', label: '抵应付合计', amount: due },
  ]
}
