import type { PricedUnit } from '../lines/price'
import type { LineRules, LineType } from '../lines/rules'
import type { GoodsSetup } from './goodsSetup'
import type { Bill, Line, Num, OfferedGoods } from '@/api/bill'
import type { UnitType } from '@/api/goods'
import { omit } from 'es-toolkit'
import { SMALL } from '@/common/utils/unit'
import { CALC_TRIGGER, calcLine } from '../lines/calculation'

/** A field for how much of a goods goes on the bill, in one unit and of one type. */
export interface Entry {
  /** The id of the line that this becomes; empty until the server has issued one. */
  id: string
  goods: OfferedGoods
  /** The field below the others, for what comes along as a gift. */
  isGift: boolean
  unitType: UnitType
  /** Missing if the line keeps the type that the goods come with. */
  lineType?: LineType
  /** As it is typed. */
  unitQuantity: Num
  /** In small units, once the typing is over. */
  quantity: Num
}

/** Which fields a goods has. */
export type Layout = Pick<GoodsSetup, 'multiUnit' | 'gift'>

function emptyEntry(goods: OfferedGoods, unitType: UnitType, isGift = false): Entry {
  return { id: '', goods, isGift, unitType, lineType: undefined, unitQuantity: '', quantity: '' }
}

export function entriesFor(goods: OfferedGoods, { multiUnit, gift }: Layout): Entry[] {
  const units = multiUnit ? goods.goodsDetail?.unitList.map(({ unitType }) => unitType) : undefined
  return [
    ...(units ?? [goods.unitType ?? SMALL]).map(unitType => emptyEntry(goods, unitType)),
    ...gift ? [emptyEntry(goods, SMALL, true)] : [],
  ]
}

/** Whether the user can choose the unit. If each unit has a field, he can do so only for the gift. */
export function hasUnitChoice({ isGift }: Entry, { multiUnit }: Layout): boolean {
  return isGift || !multiUnit
}

/** Puts a field back to how it was before the user typed anything. */
export function clearEntry(entry: Entry, layout: Layout): void {
  const unitType = entry.isGift ? SMALL : layout.multiUnit ? entry.unitType : entry.goods.unitType ?? SMALL
  Object.assign(entry, emptyEntry(entry.goods, unitType, entry.isGift))
}

/** A lone "-" is no quantity yet. */
export function isEntered({ unitQuantity }: Pick<Entry, 'unitQuantity'>): boolean {
  return Boolean(Number(unitQuantity))
}

/** Clears what holds for one unit alone: a bottle without a barcode or weight must not get that of its box. */
const OF_ONE_UNIT = { barcode: undefined, grossWeight: undefined, volume: undefined }

/** The goods line that a field stands for. */
export function lineOf(entry: Entry, unit: PricedUnit, bill: Bill, rules: LineRules): Line {
  const { id, goods, isGift, lineType, unitQuantity, quantity } = entry
  const line: Line = {
    ...goods,
    ...unit.unitType !== goods.unitType && OF_ONE_UNIT,
    ...omit(unit, ['convertRelation']),
    ...unit.unitType === goods.unitType ? {} : rules.inUnit?.(unit),
    ...rules.fresh?.(bill),
    ...isGift ? rules.types.gift : lineType?.fields,
    id,
    warehouseId: bill.warehouseId,
    unitQuantity: isEntered(entry) ? Number(unitQuantity) : unitQuantity,
    quantity,
    remarks: '',
    returnReason: '',
  }
  calcLine(line, CALC_TRIGGER.QUANTITY, rules)
  return line
}
