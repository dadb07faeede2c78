import type { Trail } from './lists'
import type { PriceFormula } from './priceType'

/** 0 the small unit in which stock is counted, 1 the big one, 2 the middle one. */
export type UnitType = 0 | 1 | 2

/** A number as a form holds it: the empty text until it is set. */
export type Figure = number | ''

export interface GoodsBase extends Trail {
  id: string
  code: string
  name: string
  goodsKindsId: string
  goodsKindsName: string
  brandId: string
  brandName: string
  goodsSpecs: string
  /** 1 as usual, -1 no longer bought, -2 no longer sold. */
  busiState: number
  busiStateChs?: string
  isStop: boolean

  isMultiflavor: boolean
  /** Stock is counted by flavour. */
  isFlavorIndepAccting: boolean
  /** Of a flavour: its own name, and whether it was a goods of its own before. */
  multiflavorName?: string
  isFlavorAddByLink?: boolean

  /** Stock is counted by production date. */
  isEnableExpiration: boolean
  /** Production dates are only noted as a remark (批次备注). */
  isEnableExpirationRemarks: boolean
  /** 0 days, 1 months, 2 years. */
  expirationType: number
  expirationTypeName?: string
  expirationValue: Figure
  warningDays: Figure

  /** Auxiliary material, not part of the main business: a stocktaking can leave it out. */
  isMaterialGood: boolean
  /** Quantities have decimals. */
  isPackingRation?: boolean
  isNewGoods?: boolean
  newGoodsClosingDate?: string
  isSeasonal: boolean
  /** As MM-DD. */
  seasonalBeginDate?: string
  seasonalEndDate?: string
  isIntelligentReplenishment: boolean
  replenishmentDays?: Figure
  stockDays?: Figure
  /** Both for a big unit: freight and unloading. */
  freight?: Figure
  debusCost?: Figure

  isOnGrossProfit?: boolean
  defaultSaleUnit: UnitType | ''
  /** Whether a number that is typed for one unit sets those of the others. */
  weightLink: boolean
  volumeLink: boolean
  purchasePriceLink: boolean
  basePriceLink: boolean
  wholesalePriceLink: boolean
  retailPriceLink: boolean
}

export interface GoodsUnit {
  id?: string
  unitType: UnitType
  /** Its entry in the word list of such units. */
  unitTypeId: string
  unitName: string
  /** How many small units it holds. */
  convertRelation: number
  barcode?: string
  /** In kg. */
  grossWeight?: Figure
  /** In m³. */
  volume?: Figure
}

export interface GoodsPrice extends PriceFormula {
  id?: string
  goodsId?: string
  unitId?: string
  unitType: UnitType
  unitTypeId?: string
  unitName?: string
  /** Cost and latest purchase price have none. */
  pricetypeId?: string
  pricetypeName: string
  isFixed: boolean
  fixedPricetypeId?: string
  /** A text can keep a 0 at its end, as in "12.0". 0 and the empty text mean that no price is set. */
  price: number | string
}

/** So many small units of a goods go with so many of another. */
export interface Material {
  id?: string
  quantity: Figure
  smallUnit?: string
  associatedGoodsId?: string
  associatedGoodsName: string
  associatedGoodsQuantity: Figure
  associatedSmallUnit?: string
}

export interface GoodsExtension {
  /** JSON text of a list of pictures, the main one first. */
  iconPath?: string
  remarks?: string
  attachments?: string
}

export interface Flavour {
  baseInfo: Pick<GoodsBase, 'id' | 'code' | 'name' | 'multiflavorName' | 'isFlavorAddByLink'> & { isStop?: boolean }
  unitList: GoodsUnit[]
  priceList: GoodsPrice[]
  extendInfo: GoodsExtension
  materialList?: Material[]
}

export interface GoodsDetail {
  baseInfo: Partial<GoodsBase> & Pick<GoodsBase, 'id' | 'code' | 'name'>
  unitList?: GoodsUnit[] | null
  priceList?: GoodsPrice[] | null
  subGoodsList?: Flavour[] | null
  materialList?: Material[] | null
  extendInfo?: GoodsExtension | null
}

/** A price on its way to the server, which knows its unit by `unitTypeId`. */
export type SavedPrice = Partial<Pick<GoodsPrice, 'fixedPricetypeId' | 'isFixed' | 'price' | 'pricetypeId' | 'unitId' | 'unitName' | 'unitTypeId'>>

/** Goods with flavours have their units and prices only in those. */
export interface GoodsSaveBody {
  baseInfo: GoodsBase
  unitList?: GoodsUnit[]
  priceList?: SavedPrice[]
  subGoodsList?: (Omit<Flavour, 'priceList'> & { priceList: SavedPrice[] })[]
  materialList: Material[]
  extendInfo: GoodsExtension
}

/** What the library of standard goods knows of a barcode. */
export interface LibraryGoods extends Partial<GoodsBase> {
  unitList?: GoodsUnit[] | null
  goodsName: string
  img?: object
  smallUnitBarcode?: string
  /** The name of its brand. */
  trademark?: string
}
