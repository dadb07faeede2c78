import type { PricedUnit } from '../lines/price'
import type { LineRules } from '../lines/rules'
import type { GoodsLine } from './editing'
import type { BatchQuantity, Line, Num } from '@/api/bill'
import type { PriceRow } from '@/api/goods'
import type { AssistQuantity } from '@/components/business/biz-assist-input/assist'
import { AWAY_FROM_ZERO, calc } from '@/common/utils/calc'
import { CALC_TRIGGER, calcLine, figure, TYPED_PRICE } from '../lines/calculation'
import { dealOf } from '../lines/deal'
import { agreeOn, inOtherUnit, putInUnit } from '../lines/price'
import { needsReason, usualReason } from '../lines/rules'
import { sumOf } from '../lines/sum'

/** A line while it is edited. */
export interface EditedLine extends GoodsLine {
  /** The line's quantity when the batches were chosen: its sign says whether these leave the warehouse or come in. */
  batchQuantity?: Num
}

/** A line with its gift. */
export interface Row {
  line: EditedLine
  gift?: EditedLine
  /** The line as it was when its price was last set here: the prices of its other units follow from that. */
  lastPriced?: EditedLine
  /** The subsidy or rebate that the line had with each type, by the code of the type: it is there again after a wrong tap. */
  belongings?: Record<string, Partial<Line>>
}

/** Prices and amounts that can be typed. The others follow. */
const TYPED = {
  originalPrice: CALC_TRIGGER.ORIGINAL_PRICE,
  discountRate: CALC_TRIGGER.DISCOUNT_RATE,
  originalAmount: CALC_TRIGGER.ORIGINAL_AMOUNT,
  unitAmount: CALC_TRIGGER.UNIT_AMOUNT,
} as const

export type TypedField = keyof typeof TYPED

/** An empty field, or one with a lone "-", waits for more. */
function isNumber(value?: Num): boolean {
  return value !== undefined && value !== '' && !Number.isNaN(Number(value))
}

function numberOf(text: Num): Num {
  return isNumber(text) ? Number(text) : text
}

export function clearBatches(line: EditedLine): void {
  Object.assign(line, { manufactureDate: '', billManufactureDate: [] })
}

/** Batches that went out don't fit goods that come back, nor the other way round. */
function dropForeignBatches(line: EditedLine): void {
  if (figure(line.batchQuantity) * figure(line.unitQuantity) < 0)
    clearBatches(line)
}

/** If all goods that come in have the same date, their batch gets the line's quantity, unless that is more than may come in of that date. */
export function fillBatch(line: EditedLine, { comesIn }: Pick<LineRules, 'comesIn'>): void {
  const { billManufactureDate: batches = [], originBillManufactureDate: allowed = [], quantity } = line
  const most = allowed.find(({ manufactureDate }) => manufactureDate === batches[0]?.manufactureDate)?.quantity ?? Infinity
  if (batches?.length === 1 && comesIn(line) && Math.abs(figure(quantity)) <= Math.abs(most))
    line.billManufactureDate = [{ manufactureDate: batches[0].manufactureDate, quantity: figure(quantity) }]
}

function fillReason(line: EditedLine, rules: LineRules): void {
  line.returnReason = needsReason(line, rules) ? line.returnReason || usualReason(line, rules) : ''
}

/** A line that has no quantity yet is calculated when it gets one. */
function recount(line: EditedLine, rules: LineRules): void {
  if (isNumber(line.unitQuantity))
    calcLine(line, CALC_TRIGGER.QUANTITY, rules)
}

/** Brings batches, reason and gift in line with a new quantity. Goods that come back have no gift that goes out. */
function follow({ line, gift }: Row, rules: LineRules): void {
  // What was refused at the door can only come back. A quantity that isn't below zero is a slip: batches, reason and gift stay.
  if (figure(line.originQuantity) < 0 && figure(line.unitQuantity) >= 0)
    return
  dropForeignBatches(line)
  fillBatch(line, rules)
  fillReason(line, rules)
  if (gift && figure(gift.unitQuantity) * figure(line.unitQuantity) < 0) {
    Object.assign(gift, { unitQuantity: figure(line.unitQuantity) < 0 ? '' : 0, returnReason: '' })
    clearBatches(gift)
  }
}

export function typeQuantity(row: Row, text: Num, rules: LineRules): void {
  row.line.unitQuantity = numberOf(text)
  if (!isNumber(text))
    return
  recount(row.line, rules)
  follow(row, rules)
}

/** The quantity as it was entered in several units. */
export function takeAssist(row: Row, quantity: AssistQuantity, rules: LineRules): void {
  Object.assign(row.line, quantity)
  calcLine(row.line, CALC_TRIGGER.ASSIST_QUANTITY, rules)
  follow(row, rules)
}

export function typeGift({ gift }: Row, text: Num, rules: LineRules): void {
  if (!gift)
    return
  gift.unitQuantity = numberOf(text)
  if (!figure(text))
    return
  recount(gift, rules)
  dropForeignBatches(gift)
  fillBatch(gift, rules)
  fillReason(gift, rules)
}

/** The gift is worth what the goods beside it cost. */
function priceGift({ line, gift }: Row, rules: LineRules, byAmount = false): void {
  if (!gift)
    return
  gift.discountRate = line.discountRate
  if (byAmount)
    gift.unitPrice = inOtherUnit(line.unitPrice, line.unitConvert, gift.unitConvert)
  else
    gift.originalPrice = inOtherUnit(line.originalPrice, line.unitConvert, gift.unitConvert)
  calcLine(gift, byAmount ? CALC_TRIGGER.UNIT_PRICE : CALC_TRIGGER.ORIGINAL_PRICE, rules)
}

function setPrice(row: Row, price: Pick<Line, 'originalPrice' | 'priceId'>, rules: LineRules): void {
  Object.assign(row.line, price, { priceSource: TYPED_PRICE })
  calcLine(row.line, CALC_TRIGGER.ORIGINAL_PRICE, rules)
  priceGift(row, rules)
  Object.assign(row.gift ?? {}, { priceSource: TYPED_PRICE, priceId: price.priceId })
  row.lastPriced = { ...row.line }
}

/** A chosen price brings its own discount, unless the user has typed one. So the price that was paid the last time isn't reduced again. */
export function choosePrice(row: Row, { id, price, autoDiscountRate }: PriceRow, rules: LineRules): void {
  const { line, lastPriced = line } = row
  // A discount that differs from the usual one was typed. After a change of unit and back, only `lastPriced` still has the right usual one.
  const { discountRate, autoDiscountRate: usualRate } = lastPriced.unitType === line.unitType ? lastPriced : line
  if (figure(autoDiscountRate) && discountRate === usualRate)
    Object.assign(line, { discountRate: autoDiscountRate, autoDiscountRate })
  setPrice(row, { originalPrice: price, priceId: id }, rules)
}

export function typeAmount(row: Row, field: TypedField, text: Num, rules: LineRules): void {
  // Goods that come back are paid back: their amount gets its minus by itself.
  const lacksMinus = field.endsWith('Amount') && figure(row.line.unitQuantity) < 0 && figure(text) > 0
  row.line[field] = lacksMinus ? -Number(text) : numberOf(text)
  if (!isNumber(text))
    return
  if (field === 'originalPrice')
    return setPrice(row, { originalPrice: Number(text), priceId: '' }, rules)
  calcLine(row.line, TYPED[field], rules)
  priceGift(row, rules, field === 'unitAmount')
  row.lastPriced = { ...row.line }
}

/** `source`: the line of the document that this one was taken from. `typed`: the price that the user has set on this page, for `unit`. */
export function chooseUnit(row: Row, unit: PricedUnit, rules: LineRules, source?: Line, typed?: Partial<Line>): void {
  putInUnit(row.line, unit)
  Object.assign(row.line, rules.inUnit?.(unit), typed)
  if (source)
    agreeOn(row.line, dealOf(source))
  recount(row.line, rules)
  fillBatch(row.line, rules)
  priceGift(row, rules)
  Object.assign(row.gift ?? {}, { priceSource: TYPED_PRICE, priceId: row.line.priceId })
}

export function chooseGiftUnit(row: Row, unit: PricedUnit, rules: LineRules): void {
  const { gift } = row
  if (!gift)
    return
  putInUnit(gift, unit)
  priceGift(row, rules)
  Object.assign(gift, { autoDiscountRate: gift.discountRate, autoUnitPrice: gift.unitPrice })
  recount(gift, rules)
  fillBatch(gift, rules)
}

/** The line's quantity becomes the sum of its batches. Without batches it stays as it is, and the oldest goods leave first. */
export function takeBatches(line: EditedLine, batches: BatchQuantity[], total: string, rules: LineRules, roundsUp = false): void {
  Object.assign(line, {
    batchQuantity: line.unitQuantity,
    billManufactureDate: batches,
    manufactureDate: batches[0]?.manufactureDate ?? '',
  })
  const quantity = sumOf(batches.map(batch => batch.quantity))
  if (!batches.length || quantity === Number(line.quantity))
    return
  const unitQuantity = calc(quantity).div(line.unitType ? figure(line.unitConvert, 1) : 1).toFixedNum(3, roundsUp ? AWAY_FROM_ZERO : undefined)
  Object.assign(line, { quantity, unitQuantity, unitAssist: total })
  calcLine(line, CALC_TRIGGER.ASSIST_QUANTITY, rules)
}
