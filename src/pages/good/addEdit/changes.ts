import type { ShownType } from '../prices'
import type { FlavourForm, GoodsForm, Priced } from './model'
import type { Flavour, GoodsDetail, GoodsUnit, UnitType } from '@/api/goods'
import { cloneDeep, omit, uniqBy } from 'es-toolkit'
import { blankUnit, unitOf } from '../units'
import { flavourOf, handlePriceList } from './model'

/** Changes of the form that reach beyond the field which the user has touched. */

const shapeOf = (units: GoodsUnit[]) => units.map(({ unitType, unitTypeId, convertRelation }) => [unitType, unitTypeId, convertRelation]).join()

/** Units that stay keep what they have now; one that comes back gets what it had last. */
function refit(goods: Priced, units: GoodsUnit[], types: ShownType[]): void {
  const known = uniqBy([...goods.unitList, ...goods.cacheUnitList ?? []], ({ unitType }) => unitType)
  goods.cacheUnitList = known
  goods.unitList = units.map((unit) => {
    const { barcode = '', grossWeight = '', volume = '' } = unitOf(known, unit.unitType) ?? {}
    return { ...unit, barcode, grossWeight, volume }
  })
  goods.cachePriceList = [...goods.priceList, ...goods.cachePriceList ?? []]
  goods.priceList = handlePriceList(types, units, goods.cachePriceList)
}

/** Gives every flavour the units of the main goods, at prices of its own. */
function handleSubGoodsList({ subGoodsList, priceTypeList }: GoodsForm, units: GoodsUnit[]): void {
  for (const flavour of subGoodsList)
    refit(flavour, units, priceTypeList)
}

export function setUnits(goods: GoodsForm, units: GoodsUnit[], defaultSaleUnit: UnitType | ''): void {
  goods.defaultSaleUnit = defaultSaleUnit
  if (shapeOf(units) === shapeOf(goods.unitList))
    return
  refit(goods, units, goods.priceTypeList)
  handleSubGoodsList(goods, units)
}

/** Goods that get flavours begin again without units. */
export function handleClearUnitInfo(): Partial<GoodsForm> {
  return { unitList: [blankUnit()], cacheUnitList: [], cachePriceList: [], defaultSaleUnit: '', freight: '', debusCost: '' }
}

/** The main goods has the prices of its first flavour. */
export function followFirstFlavour(goods: GoodsForm): void {
  const [first] = goods.subGoodsList
  if (first)
    goods.priceList = handlePriceList(goods.priceTypeList, goods.unitList, first.priceList)
}

export function takeFlavourPrices(goods: GoodsForm, flavours: FlavourForm[]): void {
  goods.subGoodsList = flavours
  followFirstFlavour(goods)
}

/** The main goods is stopped when all its flavours are. */
export function followFlavoursInUse(goods: GoodsForm): void {
  goods.isStop = goods.subGoodsList.every(({ baseInfo }) => baseInfo.isStop)
}

function freeCode({ code, subGoodsList }: GoodsForm): string {
  const isTaken = (number: number) => subGoodsList.some(({ baseInfo }) => baseInfo.code === `${code}-${number}`)
  let number = subGoodsList.length + 1
  while (isTaken(number))
    number++
  return `${code}-${number}`
}

/** Barcodes name one flavour, so a new one has none. */
export function addFlavour(goods: GoodsForm, created: Flavour['baseInfo'], name: string): void {
  const unitList = cloneDeep(goods.unitList).map(unit => ({ ...omit(unit, ['id']), barcode: '' }))
  goods.subGoodsList.push(flavourOf({ unitList }, { ...created, name, multiflavorName: name, code: freeCode(goods) }, goods.priceTypeList))
}

export function linkFlavour(goods: GoodsForm, linked: GoodsDetail): void {
  const { id, code, name, isStop } = linked.baseInfo
  if (goods.subGoodsList.some(({ baseInfo }) => baseInfo.id === id))
    return
  const baseInfo = { id, code, isStop, isFlavorAddByLink: true, multiflavorName: name, name: `${goods.name}【${name}】` }
  if (goods.subGoodsList.push(flavourOf(linked, baseInfo, goods.priceTypeList)) === 1)
    followFirstFlavour(goods)
}

export function removeFlavour(goods: GoodsForm, index: number): void {
  goods.subGoodsList.splice(index, 1)
  if (goods.subGoodsList.length === 1)
    followFirstFlavour(goods)
}
