import type { LinePolicy } from '../lines/policy'
import type { PricedParty, PricedUnit } from '../lines/price'
import type { LineRules } from '../lines/rules'
import type { Bill, Line, Num, OfferedGoods } from '@/api/bill'
import type { UnitType } from '@/api/goods'
import { calc, TOWARD_ZERO } from '@/common/utils/calc'
import { BIG, quantityDecimals, SMALL } from '@/common/utils/unit'
import { isEntered, lineOf } from '../choosing/entry'
import { calcQuantity, figure } from '../lines/calculation'
import { getSameGoodsAssistCount } from '../lines/counts'
import { pricedLike, pricedUnits } from '../lines/price'

/** A quantity that is typed, in a unit of the user's choice. */
export interface Amount {
  unit: PricedUnit
  unitQuantity: Num
  /** In small units. */
  quantity: Num
}

/** How much of one flavour is wanted, or of all flavours together. */
export interface Portion {
  goods: OfferedGoods
  units: PricedUnit[]
  sold: Amount
  /** What is given free of charge, on top of `sold`. */
  gift: Amount
}

function unitOf(units: PricedUnit[], unitType: UnitType): PricedUnit | undefined {
  return units.find(unit => unit.unitType === unitType)
}

/** A number of small units as an amount: in the wanted unit if that comes out even, otherwise in small units. */
function amountOf(quantity: number, units: PricedUnit[], wanted: UnitType): Amount {
  const small = unitOf(units, SMALL) ?? units[0]
  if (!quantity)
    return { unit: small, unitQuantity: '', quantity: '' }
  const unit = unitOf(units, wanted)
  return unit && !calc(quantity).mod(unit.unitConvert).toNum()
    ? { unit: pricedLike(unit, small), unitQuantity: calc(quantity).div(unit.unitConvert).toNum(), quantity }
    : { unit: small, unitQuantity: quantity, quantity }
}

function portion(goods: OfferedGoods, units: PricedUnit[], sold = 0, gift = 0, wanted: UnitType = SMALL): Portion {
  return { goods, units, sold: amountOf(sold, units, wanted), gift: amountOf(gift, units, wanted) }
}

export function portionOf(goods: OfferedGoods, party: PricedParty, policy: LinePolicy): Portion {
  return portion(goods, pricedUnits(goods, party, policy))
}

/** An empty amount for all flavours together. Its unit is the box, in which they are ordered. */
export function emptyTotal({ goods, units }: Portion): Portion {
  const total = portion(goods, units)
  total.sold.unit = unitOf(units, BIG) ?? total.sold.unit
  return total
}

/** Digits after the point that a quantity may have. */
export function decimalsOf({ unit }: Amount, { goodsDetail }: OfferedGoods): number {
  return quantityDecimals(goodsDetail?.baseInfo.isPackingRation, unit.unitType)
}

/** A typed quantity as it can be sold: 0.2 boxes of 24 bottles become 5 bottles, which are 0.209 boxes. */
export function counted({ unit, unitQuantity }: Amount, goods: OfferedGoods, policy: Pick<LinePolicy, 'emptyQuantity'>): Pick<Amount, 'unitQuantity' | 'quantity'> {
  const line: Line = { ...goods, unitConvert: unit.unitConvert, unitQuantity, quantity: '' }
  calcQuantity(line, policy, false)
  return { unitQuantity: line.unitQuantity, quantity: line.quantity }
}

/** The sum of all quantities, free ones included, as a text such as "3箱5瓶". */
export function textOf(portions: Portion[]): string {
  if (!portions.length)
    return ''
  // All flavours have the same units, so the first one's do for the sum.
  const [{ goods }] = portions
  return getSameGoodsAssistCount(portions.flatMap(({ sold, gift }) => [sold, gift]).map(({ quantity }) => ({ ...goods, quantity })))
}

/** Equal shares; the last one takes what is left over. */
function sharesOf({ quantity }: Amount, count: number, decimals: number): number[] {
  const whole = figure(quantity)
  const share = calc(whole).div(count).toFixedNum(decimals, TOWARD_ZERO)
  const rest = calc(whole).minus(calc(share).times(count)).toNum()
  return Array.from({ length: count }, (_, place) => place < count - 1 ? share : calc(share).plus(rest).toNum())
}

/** Spreads the total over the flavours with these indices. Whatever was typed for any flavour before is gone. */
export function divide(total: Portion, flavours: Portion[], places: number[]): Portion[] {
  const decimals = quantityDecimals(total.goods.goodsDetail?.baseInfo.isPackingRation)
  const inOrder = [...places].sort((a, b) => a - b)
  const sold = sharesOf(total.sold, places.length, decimals)
  const gift = sharesOf(total.gift, places.length, decimals)
  return flavours.map(({ goods, units }, place) => {
    const share = inOrder.indexOf(place)
    return portion(goods, units, sold[share], gift[share], total.sold.unit.unitType)
  })
}

export function countGifts(flavours: Portion[]): number {
  return flavours.filter(({ gift }) => isEntered(gift)).length
}

/** The goods lines, each flavour followed by its gift. The gifts need ids of their own. */
export function linesOf(flavours: Portion[], giftIds: string[], bill: Bill, rules: LineRules): Line[] {
  const ids = [...giftIds]
  return flavours.flatMap(({ goods, sold, gift }) => {
    const make = (id: string, { unit, ...typed }: Amount, isGift: boolean) =>
      lineOf({ id, goods, isGift, unitType: unit.unitType, ...typed }, unit, bill, rules)
    return [
      ...isEntered(sold) ? [make(goods.id, sold, false)] : [],
      ...isEntered(gift) ? [{ ...make(ids.shift()!, { ...gift, unit: pricedLike(gift.unit, sold.unit) }, true), parentId: goods.id }] : [],
    ]
  })
}
