import type { Context } from 'hono'
import type { GoodsItem } from '../../master/goods'
import type { Session } from '../../system/session'
import type { Tenant } from '../../system/tenants'
import type { GoodsSaveBody, GoodsUnit, SavedPrice, UnitEntry } from '@/api/goods'
import { pick } from 'es-toolkit'
import { billsOf } from '../../bills/store'
import { Refusal } from '../../kit/envelope'
import { stockOf } from '../../ledger/stock'
import { goodsOf } from '../../master/goods'
import { keepPrices } from '../../master/prices'
import { warehousesOf } from '../../master/warehouses'
import { demand, refuseUsedCode, trailOf } from '../../system/keeping'
import { setupOf } from '../../system/setup'
import { flavoursOf } from './detail'

/** What flavours have in common with their main goods. */
const SHARED = [
  'goodsKindsId',
  'brandId',
  'brandName',
  'goodsSpecs',
  'busiState',
  'defaultSaleUnit',
  'isEnableExpiration',
  'isEnableExpirationRemarks',
  'expirationType',
  'expirationValue',
  'warningDays',
  'isMaterialGood',
  'isPackingRation',
  'isNewGoods',
] as const

const OWN = [
  'id',
  'code',
  'name',
  'isStop',
  'isMultiflavor',
  'isFlavorIndepAccting',
  'newGoodsClosingDate',
  'isSeasonal',
  'seasonalBeginDate',
  'seasonalEndDate',
  'isIntelligentReplenishment',
  'replenishmentDays',
  'stockDays',
  'freight',
  'debusCost',
  'isOnGrossProfit',
  'weightLink',
  'volumeLink',
  'purchasePriceLink',
  'basePriceLink',
  'wholesalePriceLink',
  'retailPriceLink',
] as const

/** A row as it will be stored, with its prices. */
interface Draft {
  goods: Partial<GoodsItem> & Pick<GoodsItem, 'id' | 'code' | 'unitList'>
  units: GoodsUnit[]
  prices: SavedPrice[]
}

export function isOnBills(tenant: Tenant, id: string): boolean {
  return billsOf(tenant).rows.some(({ billDetail }) => billDetail.some(({ goodsId }) => goodsId === id))
}

/** Stock that was counted one way can't be counted another. */
export function refuseSwitchWithStock(tenant: Tenant, goods: GoodsItem, changes: Partial<GoodsItem>): void {
  const hasStock = () => [goods, ...flavoursOf(tenant, goods.id)]
    .some(({ id }) => warehousesOf(tenant).rows.some(warehouse => stockOf(tenant, id, warehouse.id).quantity))
  for (const [field, name] of [['isEnableExpiration', '批次管理'], ['isMultiflavor', '多口味']] as const) {
    if (field in changes && Boolean(changes[field]) !== Boolean(goods[field]) && hasStock())
      throw new Refusal(`商品还有库存，不能${changes[field] ? '开启' : '关闭'}${name}`)
  }
}

function unitFields(units: GoodsUnit[]) {
  const unitList = units.map(({ unitType, unitName, convertRelation, barcode, grossWeight, volume }): UnitEntry =>
    ({ unitType, unitName, convertRelation: Number(convertRelation), barcode, grossWeight: grossWeight || undefined, volume: volume || undefined }))
  if (!unitList[0]?.unitName)
    throw new Refusal('请填写单位信息')
  return { unitList, smallUnit: unitList[0].unitName, smallUnitBarcode: unitList[0].barcode }
}

function draftsOf({ baseInfo, unitList = [], priceList = [], subGoodsList = [], materialList, extendInfo }: GoodsSaveBody): Draft[] {
  if (baseInfo.isMultiflavor && !subGoodsList.length)
    throw new Refusal('多口味商品至少要有一个口味')
  const shared = { ...pick(baseInfo, SHARED), kindName: baseInfo.goodsKindsName }
  const flavours = (baseInfo.isMultiflavor ? subGoodsList : []).map(({ baseInfo: own, unitList, priceList, extendInfo }): Draft => ({
    goods: {
      ...shared,
      ...pick(own, ['id', 'code', 'isStop', 'multiflavorName', 'isFlavorAddByLink']),
      ...unitFields(unitList),
      name: `${baseInfo.name}【${own.multiflavorName}】`,
      mainGoodsId: baseInfo.id,
      iconPath: extendInfo.iconPath ?? '',
    },
    units: unitList,
    prices: priceList,
  }))
  const units = flavours[0]?.units.map(unit => ({ ...unit, barcode: '' })) ?? unitList
  const goods = {
    ...shared,
    ...pick(baseInfo, OWN),
    ...unitFields(units),
    iconPath: extendInfo.iconPath ?? '',
    remarks: extendInfo.remarks,
    materialList: materialList
      .filter(({ associatedGoodsId }) => associatedGoodsId)
      .map(material => pick(material, ['quantity', 'associatedGoodsId', 'associatedGoodsName', 'associatedGoodsQuantity'])),
  }
  return [{ goods, units, prices: flavours[0]?.prices ?? priceList }, ...flavours]
}

function barcodesOf(goods?: Pick<GoodsItem, 'unitList'>): string[] {
  return goods?.unitList.flatMap(({ barcode }) => barcode || []) ?? []
}

function refuseDoubles(tenant: Tenant, drafts: Draft[], leaving: GoodsItem[]): void {
  const changed = drafts.map(({ goods }) => goods)
  const all = [...changed, ...goodsOf(tenant).rows.filter(row => ![...changed, ...leaving].some(({ id }) => id === row.id))]
  changed.forEach(goods => refuseUsedCode(goods, all))
  if (!setupOf(tenant).enableGoodbarcdeRepeat)
    return
  const timesIn = (codes: string[], wanted: string) => codes.filter(code => code === wanted).length
  for (const { id, unitList } of changed) {
    const codes = barcodesOf({ unitList })
    // A barcode that this record already has may stay, also if another has it: the rule may have been switched on later.
    const held = barcodesOf(goodsOf(tenant).rows.find(row => row.id === id))
    const others = all.filter(other => other.id !== id).flatMap(barcodesOf)
    const twice = codes.find(code => timesIn(codes, code) > timesIn(held, code) && timesIn([...codes, ...others], code) > 1)
    if (twice)
      throw new Refusal(`条码“${twice}”已存在`)
  }
}

/** Nothing is changed unless all of it can be. */
export function saveGoods(c: Context<Session>, body: GoodsSaveBody): string {
  const { tenant } = c.var
  const records = goodsOf(tenant)
  const stored = (id: string) => records.known(id)
  const { id, name, code, brandId, goodsKindsId } = body.baseInfo
  const known = stored(id)
  demand(c, known ? 'bsd:goods:edit' : 'bsd:goods:new')
  if (![id, name, code, brandId, goodsKindsId].every(Boolean))
    throw new Refusal('商品名称、编号、分类和品牌不能为空')

  const drafts = draftsOf(body)
  // Refuses the save if one of them has been deleted.
  drafts.forEach(({ goods }) => stored(goods.id))
  const dropped = flavoursOf(tenant, id).filter(flavour => !drafts.some(({ goods }) => goods.id === flavour.id))
  const deleted = dropped.filter(({ isFlavorAddByLink }) => !isFlavorAddByLink)
  const used = deleted.find(flavour => isOnBills(tenant, flavour.id))
  if (used)
    throw new Refusal(`口味“${used.multiflavorName}”已被单据使用，不能删除`)
  if (known)
    refuseSwitchWithStock(tenant, known, drafts[0].goods)
  refuseDoubles(tenant, drafts, deleted)

  dropped.forEach(flavour => Object.assign(flavour, { name: flavour.multiflavorName, mainGoodsId: undefined, multiflavorName: undefined, isFlavorAddByLink: false }))
  deleted.forEach(flavour => records.remove(flavour.id))
  for (const { goods, units, prices } of drafts) {
    const before = stored(goods.id)
    const saved = records.save({ picture: before?.picture ?? 'carton', ...goods, isStop: Boolean(goods.isStop), ...trailOf(c, before) })
    keepPrices(saved, prices.flatMap(({ pricetypeId = '', unitTypeId, price }) => {
      const unit = units.find(unit => unit.unitTypeId === unitTypeId)
      return unit ? { pricetypeId, unitType: unit.unitType, price: Number(price ?? 0) } : []
    }))
  }
  return id
}
