import type { ShownType } from '../prices'
import type { Measure, UnitValue } from '../units'
import type { GoodsForm } from './model'
import type { GoodsPrice, GoodsUnit } from '@/api/goods'
import type { Block, Field } from '@/composables/records/fields'
import { cloneDeep } from 'es-toolkit'
import { reactive, toRaw } from 'vue'
import { WHOLESALE } from '@/api/priceType'
import { block, within } from '@/composables/records/fields'
import { LINK_HINT } from '../constants'
import { isOfType, multiUnitcalculatePrices, PRICE, shownPrice } from '../prices'
import { MEASURE, UNIT_VALUES, unitConvertRelationCalculate } from '../units'
import { followFirstFlavour } from './changes'

/** What a popup edits: a copy, which the goods takes over when the user confirms or switches 联动. */
export interface Editor {
  title: string
  block: Block
  confirm: () => void
}

type Link = 'weightLink' | 'volumeLink' | 'purchasePriceLink' | 'basePriceLink' | 'wholesalePriceLink' | 'retailPriceLink'

const MEASURE_LINKS: Record<Measure, Link> = { grossWeight: 'weightLink', volume: 'volumeLink' }
const PRICE_LINKS: Record<string, Link> = { 1: 'purchasePriceLink', 2: 'basePriceLink', 4: 'retailPriceLink' }

const copyOf = <T extends object>(original: T) => reactive(cloneDeep(toRaw(original))) as T

function linkSwitch(key: Link, confirm: () => void, hint?: string): Field<GoodsForm> {
  return { kind: 'switch', label: '联动', key, hint, changed: confirm }
}

/** The input for the barcode, weight or volume of one unit. */
export function unitField(key: UnitValue, label: string, more: { decimal?: number, changed?: (unit: GoodsUnit) => void } = {}): Field<GoodsUnit> {
  return key === 'barcode' ? { kind: 'text', label, key, scans: true } : { kind: 'number', label, key, ...MEASURE, ...more }
}

export function unitValuesEditor(goods: GoodsForm, field: UnitValue): Editor {
  const units = copyOf(goods.unitList)
  const confirm = () => goods.unitList = cloneDeep(toRaw(units))

  function spread({ unitType }: GoodsUnit) {
    if (field !== 'barcode' && goods[MEASURE_LINKS[field]])
      unitConvertRelationCalculate(units, unitType, field)
  }

  return {
    title: UNIT_VALUES[field],
    block: block(goods, [
      ...field === 'barcode' ? [] : [linkSwitch(MEASURE_LINKS[field], confirm, LINK_HINT)],
      ...units.flatMap(unit => within<GoodsForm, GoodsUnit>(() => unit, [unitField(field, unit.unitName, { changed: spread })])),
    ]),
    confirm,
  }
}

export function priceField(label: string, changed: (row: GoodsPrice) => void): Field<GoodsPrice> {
  return { kind: 'number', label, key: 'price', ...PRICE, changed }
}

/** With several units, the prices of one type; with one, the wholesale price and all that follow from it. */
export function priceEditor(goods: GoodsForm, type: ShownType): Editor {
  const priced = goods.isMultiflavor ? goods.subGoodsList[0] : goods
  const rows = copyOf(priced.priceList)
  const hasUnits = priced.unitList.length > 1
  const link = PRICE_LINKS[type.fixedPricetypeId ?? ''] ?? 'wholesalePriceLink'

  function confirm() {
    priced.priceList = cloneDeep(toRaw(rows))
    followFirstFlavour(goods)
  }

  function spread(edited: GoodsPrice) {
    const typed = edited.price
    if (typed === '' || !goods[link])
      return
    multiUnitcalculatePrices(edited, priced.unitList, rows).forEach(row => row.price = shownPrice(row.price))
    if (!hasUnits)
      edited.price = typed
  }

  const shown = rows.filter(row => hasUnits ? isOfType(row, type) : row.pricetypeName === WHOLESALE || !row.isFixed)
  const hint = type.name === WHOLESALE ? '若有自定义价格，联动开启后会同步转换' : LINK_HINT
  return {
    title: type.name,
    block: block(goods, [
      linkSwitch(link, confirm, hasUnits ? hint : undefined),
      ...shown.flatMap(row => within<GoodsForm, GoodsPrice>(() => row, [priceField(hasUnits ? row.unitName! : row.pricetypeName, spread)])),
    ]),
    confirm,
  }
}
