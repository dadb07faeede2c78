import type { Bill } from '@/api/bill'
import { calc } from '@/common/utils/calc'
import { figure } from '../../lines/calculation'
import { sumInCents, sumOf } from '../../lines/sum'

/** What a bill comes to. */
interface Amounts {
  goods: number
  /** Goods that come back, a negative amount. */
  returned: number
  fees: number
  total: number
  /** The total without the odd amount that is let off. */
  due: number
}

/** A lone "-" that is being typed counts as nothing yet. */
export function saleAmounts({ billDetail, billAssist, eraseOddAmount }: Bill): Amounts {
  const lines = billDetail.map(({ saleAmount }) => figure(saleAmount))
  const goods = sumOf(lines.filter(amount => amount > 0))
  const returned = sumOf(lines.filter(amount => amount < 0))
  const fees = sumInCents((billAssist ?? []).map(({ costAmount }) => costAmount))
  const total = calc(sumOf([goods, returned, fees])).to2()
  return { goods, returned, fees, total, due: calc(total).minus(figure(eraseOddAmount)).to2() }
}
