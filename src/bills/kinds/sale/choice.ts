import type { Choosing } from '../../choosing/choice'
import type { Customer } from '@/api/customer'
import { getGoodsList } from '@/api/bill'
import { headerOf } from '../selling/customers'
import { fromOrder, withinOrder } from '../selling/earmarked'
import { repriceSold } from '../selling/reprice'
import { SALE_EVENTS, SALE_KEYS } from './constants'
import { originOf } from './origin'
import { sale } from './trade'

export const saleChoice: Choosing<Customer> = {
  ...fromOrder(SALE_KEYS),
  search: getGoodsList,
  fixed: withinOrder,
  filter: { page: '/pages/sale/goods/filter', key: SALE_KEYS.SALE_GOODS_FILTER, event: SALE_EVENTS.EVENT_SALE_GOODS_FILTER_CONFIRM },
  settings: { page: '/pages/sale/goods/selectSetup', key: SALE_KEYS.SALE_GOODS_SELECT_SETUP },
  typedKey: SALE_KEYS.SALE_GOODS_TYPED,
  flavours: { page: '/pages/sale/goods/multipleFlavors', key: SALE_KEYS.SALE_MULTI_FLAVOR_PARAMS, event: SALE_EVENTS.EVENT_SALE_GOODS_MULTI_FLAVOR_ADD },
  voice: { billCat: 'sale', place: 'foot', isQuotedOnly: true },

  allows(bill) {
    const { isOrder, isSpecialOrder } = originOf(bill)
    return { negative: !isOrder, types: !isSpecialOrder, flavours: !isOrder }
  },

  async moveTo({ id: billId, billDetail }, customer, warehouse) {
    const destination = { billId, partyId: customer.id, warehouseId: warehouse.id }
    return { ...headerOf(customer), billDetail: customer.isOnlyOfferGoods ? [] : await repriceSold(billDetail, destination, sale) }
  },
}
