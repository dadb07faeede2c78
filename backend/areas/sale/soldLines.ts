import type { StoredBill } from '../../bills/billType'
import type { Tenant } from '../../system/tenants'
import type { Line } from '@/api/bill'
import { omit } from 'es-toolkit'
import { CATS } from '../../../src/common/config/bills'
import { listOf } from '../../bills/lists'
import { typeOf } from '../../bills/registry'
import { EFFECTIVE } from '../../bills/states'
import { rounded, sumOf } from '../../kit/amounts'
import { equalTo, Records } from '../../kit/records'

/** A line of a sale or a return, as statistics read it: what came back counts below 0. */
export interface SoldLine {
  id: string
  bill: StoredBill
  line: Line
  goodsId: string
  brandId?: string
  warehouseId?: string
  /** In the line's own unit. */
  unitQuantity: number
  /** In the smallest unit. */
  quantity: number
  amount: number
  profit: number
}

export const directionOf = ({ billCatId }: StoredBill) => billCatId === CATS.SALE_RETURN.id ? -1 : 1

function linesOf(bill: StoredBill): SoldLine[] {
  const signed = (figure: unknown) => directionOf(bill) * Number(figure ?? 0) || 0
  return bill.billDetail.map(line => ({
    id: `${bill.id} ${line.id}`,
    bill,
    line,
    goodsId: line.goodsId,
    brandId: line.brandId,
    warehouseId: line.warehouseId || bill.warehouseId,
    unitQuantity: signed(line.unitQuantity),
    quantity: signed(line.quantity),
    amount: signed(line.saleAmount),
    profit: signed(line.grossProfitAmount),
  }))
}

/**
 * The lines that were sold or taken back, the newest first. The query is that of the sale list, but
 * its goods, brands and warehouses filter single lines, not whole bills, and `keywords` do nothing:
 * the caller has to search the lines for them. Without a `state` the effective bills count.
 */
export function soldLines(tenant: Tenant, query: Record<string, unknown> = {}): SoldLine[] {
  const ofBills = omit(query, ['keywords', 'goodsIds', 'brandIds', 'warehouseIds', 'onlyReturn'])
  const bills = listOf(tenant, typeOf(CATS.SALE.id)).filter({ ...ofBills, state: query.state ?? EFFECTIVE })
  bills.sort((a, b) => (b.businessTime ?? '').localeCompare(a.businessTime ?? ''))
  return new Records(bills.flatMap(linesOf), { filters: {
    goodsIds: equalTo('goodsId'),
    brandIds: equalTo('brandId'),
    warehouseIds: equalTo('warehouseId'),
    onlyReturn: ({ quantity }, isWanted) => !isWanted || quantity < 0,
  } }).filter(query)
}

/** `rate` is the profit in percent of the amount. */
export function sumsOf(lines: SoldLine[]) {
  const [amount, profit] = [rounded(sumOf(lines, ({ amount }) => amount)), rounded(sumOf(lines, ({ profit }) => profit))]
  return { quantity: rounded(sumOf(lines, ({ quantity }) => quantity), 3), amount, profit, rate: amount ? rounded(profit / amount * 100) : 0 }
}
