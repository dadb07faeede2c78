import type { LineEditing } from '@/bills/line-editor/editing'
import type { LineWords } from '@/bills/line-editor/words'
import { ORDER_KEYS, PRICE_TYPE } from '@/bills/kinds/saleOrder/constants'
import { repriceOrdered } from '@/bills/kinds/saleOrder/reprice'
import { saleOrder } from '@/bills/kinds/saleOrder/trade'
import { typeOf } from '@/bills/kinds/saleOrder/type'
import { choiceOf } from '@/bills/kinds/selling/choice'
import { fromOrder, withinOrder } from '@/bills/kinds/selling/earmarked'
import { originOf } from '@/bills/kinds/selling/origin'

export const orderChoice = choiceOf(saleOrder, {
  ...fromOrder(ORDER_KEYS),
  fixed: (order, isEdit) => isEdit || order.saleBookingId ? withinOrder(order) : {},
  allows: order => ({ negative: false, types: !typeOf(order).isSpecial, flavours: !order.saleBookingId }),
  reprice: repriceOrdered,
})

export const orderWords: LineWords = { quantity: '数量', amount: '销售金额', conversion: '单位及换算' }

export const orderEditing: LineEditing = {
  settings: saleOrder.names.lineSettings,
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
