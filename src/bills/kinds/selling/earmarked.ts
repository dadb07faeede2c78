import type { Choosing } from '../../choosing/choice'
import type { Named } from '../../settlement/types'
import type { Bill, SaleOrder } from '@/api/bill'
import type { SelectorOption } from '@/components/public/pub-selector/choice'
import type { Address } from '@/composables/useListPage'
import { getOrderById } from '@/api/bill'
import { storage } from '@/common/utils/storage'
import { NOT_AGREED } from './customers'
import { originOf } from './origin'

/** Storage keys: the order that a bill is made from, the store that gets its goods, and the order's brands for the filter page. */
interface Keys {
  SALE_IN_ORDER_DATA: string
  SALE_ORDER_CUSTOMER: string
  SALE_GOODS_FILTER_BRANDS: string
}

/** What every request for goods carries when they are paid from an order's earmarked money. */
export function withinOrder(bill: Bill) {
  return originOf(bill).isSpecialOrder ? { saleOrderId: bill.saleBookingId ?? '', isNotOfferControl: true } : {}
}

/** A chain's order is billed to the store that gets the goods, whichever has ordered them. */
export function billedTo({ id, name }: Named): Partial<Bill> {
  return { customerId: id, customerName: name, ...NOT_AGREED }
}

/** How goods are chosen for a bill that is made from an order. The page's address has `orderId` if the order was chosen just before. */
export function fromOrder(keys: Keys): Pick<Choosing, 'presets' | 'brands'> {
  async function brandsOf(bill: Bill, { orderId }: Address): Promise<SelectorOption[]> {
    if (!originOf(bill).isSpecialOrder || !bill.saleBookingId)
      return []
    const order = (orderId && storage.get<SaleOrder>(keys.SALE_IN_ORDER_DATA)) || await getOrderById(bill.saleBookingId)
    return (order?.billBrand ?? []).map(({ brandId, brandName }) => ({ id: brandId, name: brandName }))
  }

  return {
    presets({ orderId }, { customerId }) {
      const [store] = storage.get<Named[]>(keys.SALE_ORDER_CUSTOMER) ?? []
      const isOther = store && store.id !== customerId
      // Goods that were chosen for another store have that store's prices, so they are dropped.
      return orderId ? { ...isOther && { ...billedTo(store), billDetail: [], eraseOddAmount: 0 } } : undefined
    },
    brands: { key: keys.SALE_GOODS_FILTER_BRANDS, of: brandsOf },
  }
}
