import type { BatchQuantity, Line, Num } from '@/api/bill'
import type { GoodsLine } from '@/bills/line-editor/editing'
import type { LineRules } from '@/bills/lines/rules'
import { cloneDeep, pick } from 'es-toolkit'
import { saleReason, soldLines } from '@/bills/kinds/selling/soldLines'
import { CALC_TRIGGER, calcLine, figure } from '@/bills/lines/calculation'
import { dealOf } from '@/bills/lines/deal'
import { withEdited } from '@/bills/lines/links'
import { agreeOn } from '@/bills/lines/price'
import { dateOf } from '@/bills/lines/rules'
import { getUnitInfo } from '@/common/utils/unit'

// What has left with the car stays on its bill. What the customer refuses is a line of its own, which reverses it.

const REFUSED = '拒收'

const negated = (amount: Num) => 0 - figure(amount)

/** Only dates and quantities: what else the server has noted on the batches belongs to the line that was brought. */
function negatedBatches({ billManufactureDate }: Line): BatchQuantity[] {
  return (billManufactureDate ?? []).map(({ manufactureDate, quantity }) => ({ manufactureDate, quantity: negated(quantity) }))
}

/** Goods with a shelf life, but of no known batch: nobody could say into which one they go back. */
export function lacksBatch(line: Line): boolean {
  return figure(line.quantity) > 0 && Boolean(line.isEnableExpiration) && !dateOf(line)
}

function batchesBack(source: Line): BatchQuantity[] {
  const split = negatedBatches(source)
  return split.length || !source.manufactureDate ? split : [{ manufactureDate: source.manufactureDate, quantity: negated(source.quantity) }]
}

/** The line that takes all of another one back. */
export function reverseGoods(source: Line, id: string): Line {
  const quantity = negated(source.quantity)
  const line: Line = {
    ...cloneDeep(source),
    deal: dealOf(source),
    id,
    parentId: '',
    parentId1: source.id,
    isReturn: true,
    quantity,
    unitQuantity: negated(source.unitQuantity),
    quantityAssist: `${quantity}${getUnitInfo(source).smallUnit ?? ''}`,
    remarks: '由配送单退货新增',
    ...quantity < 0
      ? { returnReason: REFUSED, billManufactureDate: batchesBack(source) }
      : { returnReason: '', manufactureDate: '', billManufactureDate: [] },
  }
  calcLine(line, CALC_TRIGGER.QUANTITY, soldLines)
  return line
}

/** The lines of a bill that is returned whole, and those that can be reversed. New return lines replace the earlier ones. */
export function wholeReturnOf(lines: Line[]) {
  const delivered = lines.filter(({ parentId1 }) => !parentId1)
  const isBlocked = (line: Line) => !line.associatedFlag && lacksBatch(line)
  return {
    delivered,
    blocked: delivered.flatMap((line, index) => isBlocked(line) ? `第${index + 1}行商品【${line.name}】` : []),
    reversible: delivered.filter(line => !line.associatedFlag && !lacksBatch(line)),
  }
}

const FOLLOWING = [
  'saleIconPath',
  'saleSpecialCode',
  'saleSpecialName',
  'isAmountClearing',
  'isCompareBasePrice',
  'isGift',
  'isSubsidy',
  'priceSource',
  'discountRate',
  'subsidyAmount',
  'supplierId',
  'supplierName',
] as const

/** Goods go back at the price at which they came. */
function following(reversed: Line, source: Line): Line {
  const line = { ...reversed }
  agreeOn(line, dealOf(source))
  Object.assign(line, pick(source, FOLLOWING))
  calcLine(line, CALC_TRIGGER.QUANTITY, soldLines)
  return line
}

export const withReversalsFollowing: typeof withEdited = (lines, opened, edited) => withEdited(lines, opened, edited).map((line) => {
  const source = line.parentId1 && edited.find(({ id }) => id === line.parentId1)
  return source ? following(line, source) : line
})

/** Related goods that go back along with refused ones count as refused too, at the price at which they came and from the same batches. */
export function refusedAlong(found: Line[], brought: Line[]): Line[] {
  return found.flatMap((line) => {
    const source = brought.find(({ goodsId, quantity }) => goodsId === line.goodsId && figure(quantity) * figure(line.quantity) < 0)
    if (!source)
      return []
    const batches = batchesBack(source)
    const isWhole = figure(source.quantity) === negated(line.quantity)
    const part = batches.length === 1 ? [{ ...batches[0], quantity: figure(line.quantity) }] : []
    return following({ ...line, isReturn: true, billManufactureDate: isWhole ? batches : part }, source)
  })
}

/** Opens a line by itself in the editor. A line that reverses another can't exceed the other's quantity. */
function forEditor(lines: Line[], tapped: Line): GoodsLine {
  const source = lines.find(({ id }) => id === tapped.parentId1)
  return {
    ...tapped,
    isLimitEdit: true,
    ...source && { deal: tapped.deal ?? dealOf(source), originQuantity: negated(source.quantity), originBillManufactureDate: figure(source.quantity) > 0 ? batchesBack(source) : [] },
  }
}

/** The lines of a sale whose goods have left with the car. */
export const deliveredLines: LineRules = { ...soldLines, forEditor, fromEditor: withReversalsFollowing, reason: { ...saleReason, usual: () => REFUSED } }
