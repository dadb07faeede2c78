import type { Amendment, StoredBill } from '../../bills/billType'
import type { Posting } from '../../ledger/ledger'
import type { Tenant } from '../../system/tenants'
import type { Line } from '@/api/bill'
import { CATS } from '../../../src/common/config/bills'
import { knownBill } from '../../bills/store'
import { ledgerOf } from '../../ledger/ledger'
import { takenFrom } from '../orders/progress'
import { isPrepaid } from '../sale/money'

/** The sale with which the goods of a returned line were sold, and their line in that sale. */
export function soldAs(tenant: Tenant, { billRelationId, busiOrderGoodsId }: Line) {
  const sale = knownBill(tenant, billRelationId)
  const line = sale?.billDetail.find(({ id }) => id === busiOrderGoodsId)
  return sale && line && { sale, line }
}

export function returnedOf(tenant: Tenant, saleId: string, lineId: string) {
  const read = (book: 'taken' | 'takenAmount') => ledgerOf(tenant).read({ book, of: saleId, item: lineId }).balance
  return { returnedQuantity: read('taken'), returnedAmount: read('takenAmount') }
}

/** Books on each sold line how much was returned. Goods from a prepaid order are open on that order again, and can be shipped once more. */
export function takenBack({ billDetail }: StoredBill, tenant: Tenant): Posting[] {
  return billDetail.flatMap((returned) => {
    const sold = soldAs(tenant, returned)
    if (!sold)
      return []
    const { sale, line } = sold
    const quantity = Number(returned.quantity)
    const toOrder = isPrepaid(sale) && sale.saleBookingId && line.busiOrderGoodsId
      ? takenFrom(sale.saleBookingId, line.busiOrderGoodsId, -quantity, -Number(returned.unitAmount))
      : []
    return [...takenFrom(sale.id, line.id, quantity, Number(returned.saleAmount)), ...toOrder]
  })
}

/** The lines of a sale tell how much of them has come back. */
export const takingBack: Amendment = {
  cats: [CATS.SALE.id],
  detail: (bill, { var: { tenant } }) =>
    ({ ...bill, billDetail: bill.billDetail.map(line => ({ ...line, ...returnedOf(tenant, bill.id, line.id) })) }),
}
