import type { Customer } from '@/api/customer'
import type { Choosing } from '@/bills/choosing/choice'
import type { LineEditing } from '@/bills/line-editor/editing'
import type { LineWords } from '@/bills/line-editor/words'
import { getGoodsList } from '@/api/bill'
import { originOf } from '@/bills/kinds/sale/origin'
import { ORDER_EVENTS, ORDER_KEYS, PRICE_TYPE } from '@/bills/kinds/saleOrder/constants'
import { repriceOrdered } from '@/bills/kinds/saleOrder/reprice'
import { typeOf } from '@/bills/kinds/saleOrder/type'
import { headerOf } from '@/bills/kinds/selling/customers'
import { fromOrder, withinOrder } from '@/bills/kinds/selling/earmarked'

export const orderChoice: Choosing<Customer> = {
  ...fromOrder(ORDER_KEYS),
  search: getGoodsList,
  fixed: (order, isEdit) => isEdit || order.saleBookingId ? withinOrder(order) : {},
  filter: { page: '/pages/saleOrder/goods/filter', key: ORDER_KEYS.SALE_GOODS_FILTER, event: ORDER_EVENTS.EVENT_SALE_GOODS_FILTER_CONFIRM },
  settings: { page: '/pages/saleOrder/goods/selectSetup', key: ORDER_KEYS.SALE_GOODS_SELECT_SETUP },
  typedKey: ORDER_KEYS.SALE_GOODS_TYPED,
  flavours: { page: '/pages/saleOrder/goods/multipleFlavors', key: ORDER_KEYS.SALE_MULTI_FLAVOR_PARAMS, event: ORDER_EVENTS.EVENT_SALE_GOODS_MULTI_FLAVOR_ADD },
  voice: { billCat: 'sale', place: 'foot' },
  allows: order => ({ negative: false, types: !typeOf(order).isSpecial, flavours: !order.saleBookingId }),

  async moveTo({ id: billId, billDetail }, customer, warehouse) {
    const destination = { billId, partyId: customer.id, warehouseId: warehouse.id }
    return { ...headerOf(customer), billDetail: customer.isOnlyOfferGoods ? [] : await repriceOrdered(billDetail, destination) }
  },
}

export const orderWords: LineWords = { quantity: '数量', amount: '销售金额', conversion: '单位及换算' }

export const orderEditing: LineEditing = {
  settings: { key: ORDER_KEYS.SALE_GOODS_SETUP, page: '/pages/saleOrder/goods/setup' },
  permits: (order, { associatedFlag }, _, { priceType }) => ({
    price: priceType === PRICE_TYPE.SET,
    type: true,
    quantity: !associatedFlag && !originOf(order).isDisplayIn,
    negative: false,
    batches: false,
    gift: false,
    rows: true,
  }),
}
