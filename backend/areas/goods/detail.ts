import type { Context } from 'hono'
import type { GoodsItem } from '../../master/goods'
import type { Session } from '../../system/session'
import type { Tenant } from '../../system/tenants'
import type { Flavour, GoodsDetail, GoodsPrice, GoodsUnit, UnitEntry } from '@/api/goods'
import { omit } from 'es-toolkit'
import { withPicture } from '../../bills/lineView'
import { times } from '../../kit/amounts'
import { costOf } from '../../ledger/stock'
import { goodsOf } from '../../master/goods'
import { materialsOf } from '../../master/materials'
import { pricesOf } from '../../master/prices'
import { seesCosts } from '../../system/session'

const STATES: Record<number, string> = { '1': '正常', '-1': '停进', '-2': '停售' }
const SHELF_LIFE_UNITS = ['天', '月', '年']
const UNIT_LISTS = ['good_unit_min', 'good_unit_max', 'good_unit_mid']

export function withTexts(goods: GoodsItem): GoodsItem {
  return {
    ...goods,
    busiStateChs: STATES[goods.busiState ?? 1],
    expirationTypeName: SHELF_LIFE_UNITS[goods.expirationType ?? 0],
    isAssociatedMaterial: Boolean(goods.materialList?.length),
  }
}

/** In the order of their numbers, whenever they were added. */
export function flavoursOf(tenant: Tenant, goodsId: string): GoodsItem[] {
  return goodsOf(tenant).rows.filter(({ mainGoodsId }) => mainGoodsId === goodsId).sort((a, b) => a.code.localeCompare(b.code, 'en', { numeric: true }))
}

function unitOf(tenant: Tenant, goods: GoodsItem, unit: UnitEntry): GoodsUnit {
  const word = materialsOf(tenant).rows.find(({ dictCode, itemText }) => dictCode === UNIT_LISTS[unit.unitType] && itemText === unit.unitName)
  return { ...unit, id: `${goods.id}-${unit.unitType}`, unitTypeId: word?.id ?? '' }
}

/** Only for those who may see costs. */
function costRows(c: Context<Session>, goods: GoodsItem): GoodsPrice[] {
  if (!seesCosts(c.var.member) || !costOf(goods))
    return []
  return goods.unitList.flatMap(({ unitType, convertRelation }) => [['11', '成本价'], ['12', '最近采购价']].map(([fixedPricetypeId, pricetypeName]) =>
    ({ unitType, isFixed: true, fixedPricetypeId, pricetypeName, price: times(4, costOf(goods), convertRelation) })))
}

function partsOf(c: Context<Session>, goods: GoodsItem): Flavour {
  const { unitList, materialList, picture, iconPath, remarks, kindName, ...fields } = withTexts(withPicture(c, goods))
  const base = omit(fields, ['isNewcomer', 'baseWholesalePrice', 'middleWholesalePrice', 'bigWholesalePrice', 'smallUnitBarcode'])
  const prices = pricesOf(goods).map(price => ({ ...price, goodsId: goods.id, isFixed: Boolean(price.fixedPricetypeId) }))
  const baseInfo = { ...base, goodsKindsName: kindName }
  return {
    baseInfo,
    unitList: unitList.map(unit => unitOf(c.var.tenant, goods, unit)),
    priceList: [...costRows(c, goods), ...prices],
    extendInfo: { iconPath, remarks, attachments: '' },
  }
}

/** The whole record. If goods have flavours, only the flavours have barcodes, weights and volumes. */
export function detailOf(c: Context<Session>, goods: GoodsItem): GoodsDetail {
  const { tenant } = c.var
  const parts = partsOf(c, goods)
  return {
    ...parts,
    ...goods.isMultiflavor && { unitList: parts.unitList.map(unit => omit(unit, ['barcode', 'grossWeight', 'volume'])) },
    subGoodsList: flavoursOf(tenant, goods.id).map(flavour => partsOf(c, flavour)),
    materialList: goods.materialList?.map((material, index) => ({
      ...material,
      id: `${goods.id}-${index}`,
      smallUnit: goods.smallUnit,
      associatedSmallUnit: goodsOf(tenant).find(material.associatedGoodsId).smallUnit,
    })),
  }
}
