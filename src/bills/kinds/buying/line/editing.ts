import type { GoodsLine, LineEditing, Permits } from '../../../line-editor/editing'
import type { LineSetup } from '../../../line-editor/lineSetup'
import type { LineViewing } from '../../../line-editor/useLineView'
import type { BuyingTrade } from '../trade'
import type { Bill, Line } from '@/api/bill'
import { figure } from '../../../lines/calculation'
import { isBlank } from '../../../settlement/rules/amounts'
import { PURCHASE_PRICE_SOURCE } from '../constants'
import { buyingOriginOf } from '../origin'
import { rebateChecks } from '../rebates'

/** `share` is the line's part of freight and unloading. It is shown until the settings page first opens, which switches it off. */
export type BoughtSetup = LineSetup & { share?: boolean }

function limitObjection({ quantity }: Line, { shippableQuantity, quantityLimit }: GoodsLine): string {
  const isLimited = !isBlank(shippableQuantity) && Boolean(quantityLimit)
  return isLimited && figure(quantity) > figure(shippableQuantity) ? '数量不能超过最高可发库存' : ''
}

export function editingOf({ names }: BuyingTrade, permits: (bill: Bill, goods: GoodsLine) => Pick<Permits, 'negative' | 'gift'>): LineEditing {
  return {
    settings: names.lineSettings,

    permits: (bill, goods) => ({
      price: goods.priceSource !== PURCHASE_PRICE_SOURCE.ORDER,
      type: true,
      quantity: !goods.associatedFlag,
      batches: true,
      rows: !goods.busiOrderGoodsId,
      ...permits(bill, goods),
    }),

    help(bill) {
      const { isSpecialOrder, isCommonOrder } = buyingOriginOf(bill)
      return isSpecialOrder || isCommonOrder ? '价格来源为“订单引入”或“报价单”的商品，单价、折扣和金额不可变更。' : ''
    },

    checks: { unitQuantity: limitObjection, ...rebateChecks },
  }
}

export function viewingOf({ names }: BuyingTrade, shows: LineViewing['shows']): LineViewing {
  return { settings: names.lineSettings, limit: async ({ shippableQuantityUnit }) => shippableQuantityUnit ?? '', shows }
}

export const wordsFor = (amount: string) => ({ quantity: '数量', amount, limit: '最高可发库存' })
