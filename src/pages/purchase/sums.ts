import type { Bill } from '@/api/bill'
import type { Amounts } from '@/bills/kinds/buying/amounts'
import type { Sum } from '@/bills/trade/sums'
import { compact } from 'es-toolkit'
import { boughtAmounts } from '@/bills/kinds/buying/amounts'
import { buyingOriginOf } from '@/bills/kinds/buying/origin'

interface Shown {
  /** The bill is from an order: the sum of returns is shown only if there are any. */
  isOrder?: boolean
  hasOdd?: boolean
  amounts?: Amounts
}

export function purchaseSums(bill: Bill, shown: Shown = {}): Sum[] {
  const origin = buyingOriginOf(bill)
  const { isOrder = origin.isOrder, hasOdd = !origin.isVisit, amounts = boughtAmounts(bill) } = shown
  const isFree = !origin.isSpecialFixedOrder
  return compact<Sum | false>([
    { is: 'plain', label: '采购合计', amount: amounts.goods },
    (!isOrder || amounts.returned !== 0) && { is: 'returned', label: '退货合计', amount: amounts.returned },
    isFree && hasOdd && { is: 'odd', label: '抹零金额', amount: bill.eraseOddAmount ?? '' },
    isFree && { is: 'due', label: '应付合计', amount: amounts.due },
  ])
}
