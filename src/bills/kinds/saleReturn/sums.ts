import type { Sum } from '../../trade/sums'
import type { Bill } from '@/api/bill'
import { calc } from '@/common/utils/calc'
import { figure } from '../../lines/calculation'
import { sumInCents, sumOf } from '../../lines/sum'
import { isSpecialFixedSale } from './origin'

/** The amount is owed to the customer, so what the return costs him is taken off. */
export function returnAmounts({ billDetail, billAssist, eraseOddAmount }: Bill) {
  const goods = sumOf(billDetail.map(({ saleAmount }) => saleAmount))
  const fees = sumInCents((billAssist ?? []).map(({ costAmount }) => costAmount))
  const total = calc(goods).minus(fees).to2()
  return { goods, fees, total, due: calc(total).minus(figure(eraseOddAmount)).to2() }
}

export function returnSums(bill: Bill): Sum[] {
  const { goods, fees, due } = returnAmounts(bill)
  const parts: Sum[] = [
    { is: 'plain', label: '销售退货', amount: goods },
    { is: 'fees', label: '费用合计', amount: fees },
    { is: 'odd', label: '抹零金额', amount: bill.eraseOddAmount ?? '' },
  ]
  return [...isSpecialFixedSale(bill) ? [] : parts, { is: 'due', label: '退货合计', amount: due }]
}
