import type { BillType, StoredBill } from '../../bills/billType'
import type { Posting } from '../../ledger/ledger'
import type { Tenant } from '../../system/tenants'
import type { OrderedLine } from '@/api/purchase'
import { pick } from 'es-toolkit'
import { CATS } from '../../../src/common/config/bills'
import { USUAL_STATES } from '../../bills/states'
import { usualActions } from '../../bills/usualActions'
import { rounded } from '../../kit/amounts'
import { ledgerOf } from '../../ledger/ledger'
import { goodsOf } from '../../master/goods'
import { unitText } from '../../master/units'
import { boughtLine, withPurchaseFigures } from './figures'

/** The source of a purchase that was made from an order. */
export const FROM_ORDER = 51

export function orderIdOf({ dataSourceType, dataSourceId }: StoredBill): string | undefined {
  return Number(dataSourceType) === FROM_ORDER ? dataSourceId : undefined
}

/** Books how much of each order line a purchase has brought. */
export function arrivals(bill: StoredBill): Posting[] {
  const of = orderIdOf(bill)
  return bill.billDetail.flatMap(({ busiOrderGoodsId: item, quantity }): Posting[] => of && item ? [{ book: 'taken', of, item, amount: Number(quantity) }] : [])
}

function openLines({ id, billDetail }: StoredBill, tenant: Tenant): OrderedLine[] {
  return billDetail.map((line) => {
    const notArrivalQuantity = rounded(Number(line.quantity) - ledgerOf(tenant).read({ book: 'taken', of: id, item: line.id }).balance, 3)
    return { ...line, notArrivalQuantity, notArrivalQuantityAssist: unitText(notArrivalQuantity, goodsOf(tenant).find(line.goodsId).unitList) }
  }).filter(({ notArrivalQuantity }) => notArrivalQuantity > 0)
}

/** Orders are written on the desktop; the app only makes purchases from them. */
export const purchaseOrder: BillType = {
  cat: CATS.PURCHASE_ORDER,
  prefix: 'CD',
  calls: ['list'],
  states: USUAL_STATES,
  actions: pick(usualActions('bill:purchase'), ['read']),
  line: boughtLine,
  complete: withPurchaseFigures,

  detail: (order, c) => c.req.query('isChangePurchase') === 'true' ? { ...order, billDetail: openLines(order, c.var.tenant) } : order,

  filters: tenant => ({
    isChangePurchase: (order, isWanted) => !isWanted || openLines(order, tenant).length > 0,
    startTime: ({ businessTime = '' }, first) => businessTime >= String(first),
  }),
}
