import type { Stored } from '../../bills/billType'
import type { Filter } from '../../kit/records'
import type { Tenant } from '../../system/tenants'
import type { WantedLine } from '@/api/bill'
import type { StockBill, StockLine } from '@/api/stockModel'
import { goodsLine } from '../../bills/lines'
import { times } from '../../kit/amounts'
import { containedIn } from '../../kit/records'
import { goodsOf } from '../../master/goods'

/** A stock bill as it is stored. */
export type Kept<B extends StockBill> = B & Omit<Stored, keyof B>

/** A line of any stock bill, priced at cost. */
export function lineAtCost(tenant: Tenant, wanted: WantedLine): StockLine {
  const { unitList, isMaterialGood, isMultiflavor } = goodsOf(tenant).find(wanted.goodsId)
  const line = goodsLine(tenant, wanted)
  const smallUnit = unitList[0].unitName
  return {
    ...line,
    unitPrice: line.unitCostPrice,
    unitAmount: times(2, line.unitCostPrice, line.unitQuantity),
    quantityAssist: line.quantity === '' ? '' : `${line.quantity}${smallUnit}`,
    availableStockQtyAssist: '',
    unitPriceList: unitList,
    smallUnit,
    isMaterialGood,
    isFlavorIndepAccting: isMultiflavor,
  }
}

export function byWords<B extends StockBill>(): Filter<B> {
  return containedIn('billNo', 'summary', 'remarks')
}
