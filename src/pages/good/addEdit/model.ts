import type { ShownType } from '../prices'
import type { Flavour, GoodsBase, GoodsDetail, GoodsPrice, GoodsSaveBody, GoodsUnit, Material, SavedPrice } from '@/api/goods'
import type { PriceType } from '@/api/priceType'
import type { FileRecord } from '@/common/types'
import { cloneDeep, isNil, omit, omitBy, pick } from 'es-toolkit'
import { readJson } from '@/common/utils/json'
import { rowOf, shownPrice, WORKED_OUT } from '../prices'
import { blankUnit, bySize, unitOf } from '../units'
import { handleEditUnitListData } from './unitSetup'

/** The main goods, or one of its flavours. */
export interface Priced {
  unitList: GoodsUnit[]
  /** Units that it had before: one that comes back brings its barcode, weight and volume. */
  cacheUnitList?: GoodsUnit[]
  /** In a form: one row for each price type and unit. */
  priceList: GoodsPrice[]
  /** The prices that it had before, the latest first; also of units that it no longer has. */
  cachePriceList?: GoodsPrice[]
}

export type FlavourForm = Flavour & Priced

/** What all tabs of the form edit. */
export interface GoodsForm extends GoodsBase, Priced {
  priceTypeList: ShownType[]
  subGoodsList: FlavourForm[]
  materialList: Material[]
  iconPath: string
  remarks: string
}

export function blankGoods(): GoodsForm {
  return {
    id: '',
    code: '',
    name: '',
    goodsKindsId: '',
    goodsKindsName: '',
    brandId: '',
    brandName: '',
    goodsSpecs: '',
    busiState: 1,
    isStop: false,
    isMultiflavor: false,
    isFlavorIndepAccting: false,
    isEnableExpiration: false,
    isEnableExpirationRemarks: false,
    expirationType: 0,
    expirationValue: '',
    warningDays: '',
    isMaterialGood: false,
    isPackingRation: true,
    isSeasonal: false,
    isIntelligentReplenishment: false,
    defaultSaleUnit: '',
    weightLink: true,
    volumeLink: true,
    purchasePriceLink: true,
    basePriceLink: true,
    wholesalePriceLink: true,
    retailPriceLink: true,
    unitList: [blankUnit()],
    priceList: [],
    priceTypeList: [],
    subGoodsList: [],
    materialList: [],
    iconPath: '',
    remarks: '',
  }
}

const FORMULA = ['mathExprOperator', 'mathExprValue', 'unitPriceCalculationRule', 'piecePriceCalculationRule'] as const

/** One row for each price type and unit, with the prices that are known. */
export function handlePriceList(types: ShownType[], units: GoodsUnit[], known?: GoodsPrice[] | null): GoodsPrice[] {
  return types.flatMap(type => units.map(({ unitType, unitName, unitTypeId }) => {
    const row = rowOf(known ?? [], type, unitType)
    const { id: pricetypeId, name: pricetypeName, isFixed, fixedPricetypeId } = type
    return { ...row, ...pick(type, FORMULA), pricetypeId, pricetypeName, isFixed, fixedPricetypeId, unitType, unitName, unitTypeId, price: shownPrice(row?.price) }
  }))
}

export function flavourOf(stored: Pick<GoodsDetail, 'unitList' | 'priceList' | 'extendInfo' | 'materialList'>, baseInfo: Flavour['baseInfo'], types: ShownType[]): FlavourForm {
  const unitList = bySize(stored.unitList)
  return {
    baseInfo,
    unitList,
    priceList: handlePriceList(types, unitList, stored.priceList),
    extendInfo: stored.extendInfo ?? { iconPath: '' },
    // If the price types haven't come yet, the prices of linked goods are kept here until they do.
    ...!types.length && stored.priceList && { cachePriceList: stored.priceList },
    // Goods that become a flavour keep their associated goods.
    ...stored.materialList?.length && { materialList: stored.materialList },
  }
}

/** A stored goods as the form edits it. */
export function handleEditBasicInfoData(stored: GoodsDetail, types: PriceType[]): GoodsForm {
  const { baseInfo, priceList, subGoodsList, materialList, extendInfo, ...rest } = cloneDeep(stored)
  const priceTypeList = [...WORKED_OUT, ...types]
  const flavours = (subGoodsList ?? []).map(flavour => flavourOf(flavour, flavour.baseInfo, priceTypeList))
  const unitList = [bySize(rest.unitList), cloneDeep(flavours[0]?.unitList)].find(units => units?.length) ?? [blankUnit()]
  return {
    ...blankGoods(),
    ...omitBy(baseInfo, isNil),
    // Taken over even if the stored goods has none: else the "不限制" of blank goods would be saved, though nobody has chosen it.
    isPackingRation: baseInfo.isPackingRation,
    unitList,
    priceTypeList,
    priceList: handlePriceList(priceTypeList, unitList, priceList),
    subGoodsList: flavours,
    materialList: materialList ?? [],
    iconPath: extendInfo?.iconPath ?? '',
    remarks: extendInfo?.remarks ?? '',
  }
}

function savedPrices({ priceList, unitList }: Priced, finish: (row: GoodsPrice) => SavedPrice): SavedPrice[] {
  return priceList.filter(({ pricetypeId }) => pricetypeId).map(row => ({
    ...pick(row, ['fixedPricetypeId', 'isFixed', 'pricetypeId', 'unitName']),
    unitTypeId: unitOf(unitList, row.unitType)?.unitTypeId,
    ...finish(row),
  }))
}

const mainPrice = ({ unitId, price }: GoodsPrice) => ({ unitId, ...Number(price) ? { price: Number(price) } : {} })
const flavourPrice = ({ price }: GoodsPrice) => ({ price: Number(price) })

function picturesIn(iconPath: string | undefined) {
  const attachmentsList = readJson<FileRecord[]>(iconPath) ?? []
  return { attachments: attachmentsList.map(({ id }) => id).join(','), attachmentsList }
}

function savedFlavour(flavour: FlavourForm) {
  return {
    ...omit(flavour, ['cacheUnitList', 'cachePriceList']),
    baseInfo: { ...flavour.baseInfo, ...picturesIn(flavour.extendInfo.iconPath) },
    priceList: savedPrices(flavour, flavourPrice),
  }
}

/** What a save sends. */
export function handleFinallyData(form: GoodsForm): GoodsSaveBody {
  const goods = cloneDeep(form)
  const { unitList, cacheUnitList, priceList, cachePriceList, priceTypeList, subGoodsList, materialList, ...base } = goods
  const worked = {
    ...handleEditUnitListData(unitList, base.defaultSaleUnit),
    isEnableBigUnit: unitList.length > 1,
    isEnableMiddleUnit: unitList.length > 2,
    ...picturesIn(base.iconPath),
  }
  return {
    baseInfo: { ...base, ...worked },
    ...base.isMultiflavor
      ? { subGoodsList: subGoodsList.map(savedFlavour) }
      : { unitList, priceList: savedPrices(goods, mainPrice) },
    materialList: materialList.map(material => omit(material, ['id'])),
    extendInfo: { attachments: '', iconPath: base.iconPath, remarks: base.remarks },
  }
}
