import type { PricedUnit } from '../lines/price'
import type { LineRules } from '../lines/rules'
import type { GoodsLine } from './editing'
import type { EditedLine, Row } from './rules'
import type { Line } from '@/api/bill'
import { omit } from 'es-toolkit'
import { CALC_TRIGGER, calcLine, figure } from '../lines/calculation'
import { dealBeyondPrice } from '../lines/deal'
import { needsReason, usualReason } from '../lines/rules'
import { chooseGiftUnit } from './rules'

function edited(goods: GoodsLine): EditedLine {
  return {
    ...omit(goods, ['gift']),
    discountRate: goods.discountRate ?? 100,
    manufactureDate: goods.manufactureDate ?? '',
    returnReason: goods.returnReason ?? '',
    batchQuantity: goods.unitQuantity,
    deal: dealBeyondPrice(goods),
  }
}

/** The gift of a line that has none yet: the same goods for nothing, with a quantity of 0. */
function emptyGift(goods: GoodsLine, { types }: LineRules): EditedLine {
  return edited({
    ...goods,
    id: '',
    unitQuantity: 0,
    quantity: 0,
    unitAssist: '',
    manufactureDate: '',
    billManufactureDate: [],
    remarks: '',
    // A subsidy, and who pays it, belong to the goods that are paid.
    subsidyAmount: '',
    supplierId: '',
    supplierName: '',
    ...types.gift,
  })
}

/** The goods as they were handed in, ready to be edited. New lines get their ids when they go on the bill. */
export function rowOf(goods: GoodsLine, units: PricedUnit[], rules: LineRules, { isNew, hasGift }: { isNew: boolean, hasGift: boolean }): Row {
  const made = (line: GoodsLine) => edited(isNew ? { ...line, id: '', remarks: '' } : line)
  const line = made(goods)
  if (isNew)
    calcLine(line, CALC_TRIGGER.QUANTITY, rules)
  line.returnReason ||= usualReason(line, rules)
  if (goods.gift) {
    const gift = made(goods.gift)
    if (needsReason(gift, rules))
      gift.returnReason ||= line.returnReason
    return { line, gift }
  }
  const row: Row = { line, gift: hasGift ? emptyGift(goods, rules) : undefined }
  const small = units.find(({ unitType }) => unitType === 0)
  if (small)
    chooseGiftUnit(row, small, rules)
  return row
}

const hasQuantity = (line?: Line): line is Line => Boolean(figure(line?.unitQuantity))

/** The lines that go on the bill and have no id yet. */
export function nameless(rows: Row[]): Line[] {
  return rows.flatMap(({ line, gift }) => [line, gift]).filter(hasQuantity).filter(({ id }) => !id)
}

/** What goes on the bill: each line, followed by its gift. */
export function linesOf(rows: Row[]): Line[] {
  return rows.flatMap(({ line, gift }) => [line, gift && { ...gift, parentId: line.id }].filter(hasQuantity))
}
