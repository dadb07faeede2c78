import type { GoodsLine, LineEditing } from '../../line-editor/editing'
import type { LineViewing } from '../../line-editor/useLineView'
import type { LineWords } from '../../line-editor/words'
import type { Bill, Line } from '@/api/bill'
import { getMarketActivityCashGoods, getOrderById, refreshShippable } from '@/api/bill'
import { AWAY_FROM_ZERO, calc } from '@/common/utils/calc'
import { convertUnitAssist, getUnitInfo, quantityDecimals } from '@/common/utils/unit'
import { isPresent } from '@/common/utils/validate'
import { figure } from '../../lines/calculation'
import { QUOTATION } from '../../lines/price'
import { originOf } from '../selling/origin'
import { AGREED_PRICES } from '../selling/saleLine'
import { sale } from './trade'

const [ORDERED] = AGREED_PRICES

/** Whether the line reverses another one, whose goods were refused on delivery. */
const isRefused = ({ isLimitEdit, isReturn }: GoodsLine) => Boolean(isLimitEdit && isReturn)

async function leftOfOrder(saleBookingId: string, busiOrderGoodsId: string) {
  const [left] = await refreshShippable({ saleBookingId, busiOrderGoodsIds: [busiOrderGoodsId] }) ?? []
  return left
}

async function promisedGoods(agreementId: string, goodsId: string) {
  const promised = await getMarketActivityCashGoods(agreementId)
  return promised?.find(goods => goods.goodsId === goodsId)
}

function quantityObjection({ unitQuantity, quantity }: Line, goods: GoodsLine): string {
  const { originQuantity = 0, shippableQuantity, quantityLimit } = goods
  if (isRefused(goods) && originQuantity < 0) {
    if (figure(unitQuantity) > 0)
      return '退货数量不能大于0'
    if (figure(quantity) < originQuantity)
      return '退货数量不能超过源商品销售数量'
  }
  if (isRefused(goods) && originQuantity > 0 && figure(quantity) > originQuantity)
    return '数量不能超过源商品退货数量'
  return isPresent(shippableQuantity) && isPresent(quantityLimit) && figure(quantity) > figure(shippableQuantity) ? '数量不能超过最高可发库存' : ''
}

export const saleWords: LineWords = { quantity: '数量', amount: '销售金额', limit: '最高可发库存' }

export const saleEditing: LineEditing = {
  settings: sale.names.lineSettings,

  permits(bill, goods, { isOffer }) {
    const { isOrder, isSpecialOrder, isExhibitIn, isDisplayIn } = originOf(bill)
    const { busiOrderGoodsId, associatedFlag, isLimitEdit, priceSource } = goods
    const isDelivered = Boolean(isLimitEdit && !isRefused(goods) && !associatedFlag)
    const isAgreed = priceSource === ORDERED || (priceSource === QUOTATION && Boolean(isOffer))
    const isFree = !busiOrderGoodsId && !isExhibitIn
    return {
      price: isFree && !isAgreed && !isRefused(goods),
      type: isFree && !isSpecialOrder && !isRefused(goods),
      quantity: !associatedFlag && !isDisplayIn && !isDelivered,
      negative: !isOrder && !isExhibitIn,
      batches: !isDelivered,
      gift: isFree && !isSpecialOrder && !isLimitEdit,
      rows: isFree,
    }
  },

  help(bill) {
    const { isSpecialOrder, isCommonOrder } = originOf(bill)
    return isSpecialOrder || isCommonOrder ? '价格来源为“订单引入”或“报价单”的商品，单价、折扣和金额不可变更。' : ''
  },

  isExact: bill => originOf(bill).isDisplayIn,

  checks: { unitQuantity: quantityObjection },

  async limit({ saleBookingId, dataSourceId, ...bill }: Bill, goods) {
    if (saleBookingId && goods.busiOrderGoodsId) {
      const left = await leftOfOrder(saleBookingId, goods.busiOrderGoodsId)
      return left ? { shippableQuantity: left.shippableQuantity, shippableQuantityUnit: left.shippableQuantityUnit } : {}
    }
    if (!originOf(bill).isMarketIn || !dataSourceId || figure(goods.shippableQuantity))
      return {}
    const promised = await promisedGoods(dataSourceId, goods.goodsId)
    if (!promised)
      return {}
    const left = calc(promised.alterGoodsNum).times(promised.unitConvert).toFixedNum(quantityDecimals(promised.isPackingRation), AWAY_FROM_ZERO)
    // What the server says is left no longer includes the goods on this line: they are added again.
    const shippableQuantity = calc(left).plus(figure(goods.quantity)).toNum()
    return {
      shippableQuantity,
      quantityLimit: shippableQuantity,
      shippableQuantityUnit: convertUnitAssist(shippableQuantity, getUnitInfo(goods)),
    }
  },

  async agreed(bill, { busiOrderGoodsId }) {
    const { saleBookingId } = bill
    if (!saleBookingId || !busiOrderGoodsId || !originOf(bill).isCommonOrder)
      return undefined
    const order = await getOrderById(saleBookingId)
    return order?.billDetail.find(({ id }) => id === busiOrderGoodsId)
  },

}

export const saleViewing: LineViewing = {
  settings: sale.names.lineSettings,

  async limit({ dataSourceType, goodsId, busiOrderGoodsId }, dataSourceId) {
    if (!dataSourceId)
      return ''
    if (originOf({ dataSourceType }).isMarketIn)
      return (await promisedGoods(dataSourceId, goodsId))?.alterGoodsUnitAssist ?? ''
    return busiOrderGoodsId ? (await leftOfOrder(dataSourceId, busiOrderGoodsId))?.shippableQuantityUnit ?? '' : ''
  },
}
