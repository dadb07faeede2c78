import type { StoredBill } from '../../bills/billType'
import type { Posting } from '../../ledger/ledger'
import type { Tenant } from '../../system/tenants'
import type { Line, Num, OrderLine } from '@/api/bill'
import type { ListedOrder } from '@/api/saleOrder'
import { CATS } from '../../../src/common/config/bills'
import { EFFECTIVE } from '../../bills/states'
import { rounded, times } from '../../kit/amounts'
import { ledgerOf, totalOf } from '../../ledger/ledger'
import { goodsOf } from '../../master/goods'
import { unitText } from '../../master/units'

export interface StoredOrder extends StoredBill, Pick<ListedOrder, 'shippingAmountProcess' | 'receivabledAmountProcess'> {
  receivedAmount?: number
  /** The share of each line that was shipped before the ledger began. */
  shippedBefore?: number
}

export const OPEN = 0
export const BY_HAND = 10
export const SHIPPED = 15

const EARMARKED = 1
export const ORDINARY = 2

export const isOpen = ({ billState, overStatus = OPEN }: StoredOrder) => billState === EFFECTIVE && overStatus === OPEN

/** An order of earmarked money: what can be shipped is limited by its amount, not by its lines. */
export const isEarmarked = ({ busiType }: StoredBill) => Number(busiType) === EARMARKED

/** Books what is shipped or returned of a line of another bill. */
export function takenFrom(billId: string, lineId: string, quantity: Num, amount: Num = 0): Posting[] {
  return [
    { book: 'taken', of: billId, item: lineId, amount: Number(quantity) },
    { book: 'takenAmount', of: billId, item: lineId, amount: Number(amount) },
  ]
}

/** In small units. */
export function leftOf(tenant: Tenant, { id }: StoredOrder, line: Line): number {
  return Math.max(0, rounded(Number(line.quantity) - ledgerOf(tenant).read({ book: 'taken', of: id, item: line.id }).balance, 3))
}

export function amountLeftOf(tenant: Tenant, { id, saleAmount = 0 }: StoredOrder): number {
  return Math.max(0, rounded(saleAmount - ledgerOf(tenant).read({ book: 'takenAmount', of: id }).balance))
}

export function hasShipments(tenant: Tenant, { id }: StoredOrder): boolean {
  return ledgerOf(tenant).read({ book: 'taken', of: id }).balance > 0
}

export function isAllShipped(tenant: Tenant, order: StoredOrder): boolean {
  return isEarmarked(order) ? !amountLeftOf(tenant, order) : order.billDetail.every(line => !leftOf(tenant, order, line))
}

const SHIPMENTS: number[] = [CATS.SALE.id, CATS.SALE_RETURN.id]

/** All that was paid in for the order, however much of it has been used since. */
export function depositOf(tenant: Tenant, { id, customerId = '' }: Pick<StoredBill, 'id' | 'customerId'>): number {
  const entries = ledgerOf(tenant).entries({ book: 'advance', of: customerId, item: id })
  return totalOf(entries.filter(({ holds, source }) => !holds && !SHIPMENTS.includes(source.billCatId)))
}

function share(part: number, whole: number): string {
  return `${whole ? Math.min(100, times(2, part, 100, 1 / whole)) : 0}%`
}

function withLimit(tenant: Tenant, order: StoredOrder, line: Line): OrderLine {
  const { unitList } = goodsOf(tenant).find(line.goodsId)
  const shippableQuantity = leftOf(tenant, order, line)
  return {
    ...line,
    quantityLimit: Number(line.quantity),
    quantityLimitUnit: unitText(Number(line.quantity), unitList),
    shippableQuantity,
    shippableQuantityUnit: unitText(shippableQuantity, unitList),
  }
}

/** An order that is in effect, with what is left to ship of it and how far it has got. */
export function withProgress(order: StoredOrder, tenant: Tenant): StoredOrder {
  if (order.billState !== EFFECTIVE)
    return order
  const { saleAmount = 0, billDetail } = order
  const shippableAmount = isAllShipped(tenant, order) ? 0 : amountLeftOf(tenant, order)
  return {
    ...order,
    shippableAmount,
    shippingAmountProcess: share(saleAmount - shippableAmount, saleAmount),
    receivabledAmountProcess: share(depositOf(tenant, order), saleAmount),
    billDetail: isEarmarked(order) ? billDetail : billDetail.map(line => withLimit(tenant, order, line)),
  }
}
