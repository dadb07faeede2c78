import type { Row } from '../../line-editor/rules'
import type { PricedUnit } from '../../lines/price'
import type { LineMarks, LineRules, LineTypes } from '../../lines/rules'
import type { Line } from '@/api/bill'
import { pick } from 'es-toolkit'
import { calc } from '@/common/utils/calc'
import { CALC_TRIGGER, calcLine, figure } from '../../lines/calculation'
import { forEditor } from '../../lines/links'
import { finishSaleLine, SALE_LINE, SALE_SPECIAL_TYPE } from '../selling/saleLine'
import { saleTypes } from '../selling/saleTypes'
import { RETURNED } from '../selling/soldLines'
import { PRICE_TYPE } from './constants'
import { typeOf } from './type'

const PAID = { code: SALE_SPECIAL_TYPE.NORMAL, name: '正常' }
const GIFT = { code: SALE_SPECIAL_TYPE.GIFT, name: '赠送' }

/** What the customer will pay for a line, and how much he saves on the usual price. A gift is never owed. */
function finishOrderLine(line: Line): void {
  const unitQuantity = figure(line.unitQuantity)
  line.isAmountClearing = Boolean(line.isGift)
  finishSaleLine(line)
  line.receivedAmount = line.isGift ? 0 : calc(figure(line.unitPrice)).times(unitQuantity).to2()
  const usualPrice = figure(line.wholesalePrice || line.basePrice || line.autoUnitPrice)
  line.preferentialAmount = calc(usualPrice).times(unitQuantity).minus(line.receivedAmount).to2()
}

/** Goods are paid for or given: an order knows no other types. */
const orderTypes: LineTypes = {
  ...saleTypes,
  list: async () => (await saleTypes.list()).filter(({ code }) => String(code) === PAID.code || String(code) === GIFT.code),
  of: ({ isGift }) => isGift ? GIFT : PAID,
}

function marks({ associatedFlag, isLockInventory, isGift }: Line): LineMarks {
  return {
    badges: associatedFlag ? [{ text: '联', color: '#1ABEC4' }] : [],
    tags: [...isLockInventory ? [{ text: '锁', color: '#FF3636' }] : [], ...isGift ? [{ text: '赠', color: '#FCD300' }] : []],
    isPlain: true,
  }
}

/** The lines of an order. They move no goods yet, so nothing comes back and needs a reason. */
export const orderedLines: LineRules = {
  ...SALE_LINE,
  finish: finishOrderLine,
  amountOf: ({ receivedAmount }) => receivedAmount,
  comesIn: () => false,
  isBatchless: true,
  types: orderTypes,
  fresh: order => ({ priceType: PRICE_TYPE.STRATEGY, isLockInventory: false, ...typeOf(order).isPrepaid && { isSubsidy: true } }),
  inUnit: ({ originalPrice }) => ({ basePrice: originalPrice, wholesalePrice: originalPrice }),
  forEditor,
  look: { count: { text: '销订', color: '#1A8BFF' }, negativeCount: RETURNED, marks },
}

export function markGift(line: Line, isGift: boolean): void {
  const { code, name } = isGift ? GIFT : PAID
  Object.assign(line, { isGift, saleSpecialCode: code, saleSpecialName: name })
  finishOrderLine(line)
}

/** Lets a line have a price of its own, or follow the price strategy: then it gets the customer's price for its unit again. */
export function setPriceType(row: Row, priceType: 0 | 1, units: PricedUnit[]): void {
  const { line } = row
  Object.assign(line, { priceType, priceId: '' })
  const unit = units.find(({ unitType }) => unitType === line.unitType)
  if (priceType === PRICE_TYPE.SET || !unit)
    return
  Object.assign(line, pick(unit, ['originalPrice', 'discountRate', 'unitPrice', 'priceSource', 'deal']))
  row.lastPriced = undefined
  calcLine(line, CALC_TRIGGER.ASSIST_QUANTITY, orderedLines)
}
