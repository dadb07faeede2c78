import type { Bill } from '@/api/bill'
import { calc } from '@/common/utils/calc'
import { figure } from '../../lines/calculation'
import { sumInCents, sumOf } from '../../lines/sum'
import { amountOf } from './boughtLines'

export interface Amounts {
  goods: number
  /** The sum of the lines with a negative amount, on which goods go back. */
  returned: number
  total: number
  /** The total without the odd amount that is let off. */
  due: number
}

/** What a bill comes to. A lone "-" that is being typed counts as nothing yet. */
export function boughtAmounts({ billDetail, eraseOddAmount }: Bill, fees = 0): Amounts {
  const lines = billDetail.map(amountOf)
  const goods = sumOf(lines.filter(amount => amount > 0))
  const returned = sumOf(lines.filter(amount => amount < 0))
  const total = sumOf([goods, returned, fees])
  return { goods, returned, total, due: calc(total).minus(figure(eraseOddAmount)).to2() }
}

/** For the header of a new bill: fees that the bill has come with count, too. */
export function amountsWithFees(bill: Bill): Amounts {
  return boughtAmounts(bill, sumInCents((bill.billAssist ?? []).map(({ costAmount }) => costAmount)))
}
