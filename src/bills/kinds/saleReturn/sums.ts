import type { Place } from '../../trade/place'
import type { Sum } from '../../trade/sums'
import type { Bill } from '@/api/bill'
import { calc } from '@/common/utils/calc'
import { figure } from '../../lines/calculation'
import { sumInCents, sumOf } from '../../lines/sum'
import { rulesOf } from '../selling/rules'
import { isSpecialFixedSale } from './origin'

/** The amount is owed to the customer, so what the return costs him is taken off. */
export function returnAmounts({ billDetail, billAssist, eraseOddAmount }: Bill) {
  const goods = sumOf(billDetail.map(({ saleAmount }) => saleAmount))
  const fees = sumInCents((billAssist ?? []).map(({ costAmount }) => costAmount))
  const total = calc(goods).minus(fees).to2()
  return { goods, fees, total, due: calc(total).minus(figure(eraseOddAmount)).to2() }
}

export function returnSums(bill: Bill, place: Place): Sum[] {
  const { goods, fees, due } = returnAmounts(bill)
  const rows: Sum[] = [
    { is: 'plain', label: '销售退货', amount: goods },
    { is: 'fees', label: '费用合计', amount: fees },
    { is: 'odd', label: '抹零金额', amount: bill.eraseOddAmount ?? '' },
    { is: 'due', label: '退货合计', amount: due },
  ]
  if (place.page === 'door')
    return rows.filter(({ is }) => rulesOf(bill, place).sums.includes(is))
  return isSpecialFixedSale(bill) ? rows.slice(-1) : rows
}
