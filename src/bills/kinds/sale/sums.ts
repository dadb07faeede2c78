import type { Place } from '../../trade/place'
import type { Sum } from '../../trade/sums'
import type { Bill } from '@/api/bill'
import { compact } from 'es-toolkit'
import { saleAmounts } from '../selling/amounts'
import { originOf } from '../selling/origin'
import { rulesOf } from '../selling/rules'

export function saleSums(bill: Bill, place: Place): Sum[] {
  const { goods, returned, fees, due } = saleAmounts(bill)
  const rows: Sum[] = [
    { is: 'plain', label: '销售合计', amount: goods },
    { is: 'returned', label: '退货合计', amount: returned },
    { is: 'fees', label: '费用合计', amount: fees },
    { is: 'odd', label: '抹零金额', amount: bill.eraseOddAmount ?? '' },
    { is: 'due', label: '应收合计', amount: due },
  ]
  const { sums } = rulesOf(bill, place)
  const [sold, ...others] = rows.filter(({ is }) => sums.includes(is))
  const isPrepaid = originOf(bill).isSpecialFixedOrder && place.page !== 'door'
  return compact([sold, isPrepaid && { is: 'plain', label: '可发货金额', amount: bill.shippableAmount ?? 0 }, ...others])
}
