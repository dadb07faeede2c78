import type { Step, StoredBill } from '../../bills/billType'
import { groupBy } from 'es-toolkit'
import { EFFECTIVE } from '../../bills/states'
import { rounded, sumOf } from '../../kit/amounts'
import { Refusal } from '../../kit/envelope'
import { returnedOf, soldAs } from './takingBack'

export function checkReasonsAndDates({ billDetail }: StoredBill): void {
  for (const { name, returnReason, isEnableExpiration, manufactureDate } of billDetail) {
    if (!returnReason)
      throw new Refusal(`【${name}】的退货原因不能为空`)
    if (isEnableExpiration && !manufactureDate)
      throw new Refusal(`【${name}】的生产日期不能为空`)
  }
}

/** Nobody gives back what he hasn't got, or has given back before. */
export function checkSold({ customerId, billDetail }: StoredBill, { tenant }: Step): void {
  const bySoldLine = groupBy(billDetail.filter(({ busiOrderGoodsId }) => busiOrderGoodsId), ({ busiOrderGoodsId }) => busiOrderGoodsId!)
  for (const lines of Object.values(bySoldLine)) {
    const [first] = lines
    const sold = soldAs(tenant, first)
    if (sold?.sale.billState !== EFFECTIVE)
      throw new Refusal(`【${first.name}】的销售单不存在或未生效`)
    if (sold.sale.customerId !== customerId)
      throw new Refusal(`【${first.name}】不是销售给该客户的商品`)
    const { returnedQuantity } = returnedOf(tenant, sold.sale.id, sold.line.id)
    if (rounded(returnedQuantity + sumOf(lines, ({ quantity }) => quantity), 3) > Number(sold.line.quantity))
      throw new Refusal(`【${first.name}】的数量超过可退货数量`)
  }
}
