import type { GoodsLine, LineEditing } from '../../line-editor/editing'
import type { LineViewing } from '../../line-editor/useLineView'
import type { LineWords } from '../../line-editor/words'
import type { Deal, Line } from '@/api/bill'
import { calc } from '@/common/utils/calc'
import { convertUnitAssist, getUnitInfo } from '@/common/utils/unit'
import { figure } from '../../lines/calculation'
import { dealOf, pricesAt } from '../../lines/deal'
import { cameAlong } from '../../lines/links'
import { QUOTATION } from '../../lines/price'
import { sale } from '../sale/trade'
import { AGREED_PRICES } from '../selling/saleLine'
import { isSpecialFixedSale } from './origin'
import { saleReturn } from './trade'

const FIXED_PRICES = [QUOTATION, ...AGREED_PRICES]

/** How much of a sale's line can still come back: in small units, and as text unless there is nothing. */
export function returnableOf(sold: Line) {
  const canReturnQuantity = calc(figure(sold.quantity)).minus(Math.max(sold.returnedQuantity ?? 0, 0)).toNum()
  return { canReturnQuantity, shippableQuantityUnit: canReturnQuantity ? convertUnitAssist(canReturnQuantity, getUnitInfo(sold)) : '' }
}

/** What a saved line was sold for, unless it has got another price since. */
function soldDeal(sold: Line, { unitPrice, unitConvert }: Line): Deal | undefined {
  const deal = dealOf(sold)
  return figure(pricesAt(deal, unitConvert).unitPrice) === figure(unitPrice) ? deal : undefined
}

/** The line of the sale bill whose goods this line takes back, as the server has it now. */
async function soldLineOf({ billRelationId, busiOrderGoodsId }: GoodsLine, isQueryGoodsAll?: true): Promise<Line | undefined> {
  if (!billRelationId || !busiOrderGoodsId)
    return undefined
  const sold = await sale.api.detailByid({ id: billRelationId, ...isQueryGoodsAll && { isQueryGoodsAll } })
  return sold?.billDetail.find(({ id }) => id === busiOrderGoodsId)
}

export const returnWords: LineWords = {
  quantity: '退货数量',
  amount: '销售退货金额',
  limit: '已发货数量',
  price: ({ priceSource }) => priceSource ? `单价(${priceSource})` : '单价',
}

export const returnEditing: LineEditing = {
  settings: saleReturn.names.lineSettings,
  roundsBatchesUp: true,

  permits: (bill, { busiOrderGoodsId, priceSource = '', ...line }) => ({
    price: !isSpecialFixedSale(bill) && !FIXED_PRICES.includes(priceSource),
    type: !busiOrderGoodsId,
    quantity: !cameAlong(line),
    negative: false,
    batches: true,
    gift: false,
    rows: !busiOrderGoodsId,
  }),

  checks: {
    unitQuantity: ({ quantity }, { canReturnQuantity }) => figure(quantity) > (canReturnQuantity ?? Infinity) ? '数量不能超过已发货数量' : '',
  },

  most: ({ canReturnQuantity }) => canReturnQuantity ?? undefined,

  async limit(_, goods) {
    const sold = await soldLineOf(goods, true)
    return sold ? { ...returnableOf(sold), deal: goods.deal ?? soldDeal(sold, goods) } : {}
  },
}

export const returnViewing: LineViewing = {
  settings: saleReturn.names.lineSettings,
  limit: async line => (await soldLineOf(line))?.unitAssist ?? '',
}
