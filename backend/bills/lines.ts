import type { GoodsItem } from '../master/goods'
import type { Tenant } from '../system/tenants'
import type { Line, WantedLine } from '@/api/bill'
import type { Customer } from '@/api/customer'
import type { PriceRow } from '@/api/goods'
import { rounded, times } from '../kit/amounts'
import { newId } from '../kit/make'
import { costOf } from '../ledger/stock'
import { goodsOf } from '../master/goods'
import { priceFor, pricesOf } from '../master/prices'
import { saleTypes } from '../master/saleTypes'
import { unitText } from '../master/units'

type Quantities = Pick<Line, 'unitQuantity' | 'quantity' | 'unitAssist' | 'unitType' | 'unitName' | 'unitConvert' | 'barcode' | 'grossWeight' | 'volume'>

/** Without a quantity the line waits for one to be typed. */
function quantities({ unitList, isPackingRation }: GoodsItem, { unitType, unitQuantity = '' }: WantedLine): Quantities {
  const unit = unitList.find(unit => unit.unitType === Number(unitType ?? 0)) ?? unitList[0]
  const quantity = unitQuantity === '' ? '' : times(isPackingRation ? 3 : 0, unitQuantity, unit.convertRelation)
  return {
    unitType: unit.unitType,
    unitName: unit.unitName,
    unitConvert: unit.convertRelation,
    barcode: unit.barcode,
    grossWeight: unit.grossWeight,
    volume: unit.volume,
    unitQuantity,
    quantity,
    unitAssist: quantity === '' ? '' : unitText(quantity, unitList),
  }
}

/** What a line of any kind of bill tells about its goods. */
export function goodsLine(tenant: Tenant, wanted: WantedLine): Line & Quantities {
  const goods = goodsOf(tenant).find(wanted.goodsId)
  const { id, name, code, goodsSpecs, brandId, mainGoodsId, isMultiflavor, isEnableExpiration } = goods
  const counted = quantities(goods, wanted)
  const costPrice = costOf(goods)
  return {
    id: wanted.id || newId(),
    goodsId: id,
    warehouseId: wanted.warehouseId,
    name,
    code,
    goodsSpecs,
    brandId,
    mainGoodsId,
    isMultiflavor: isMultiflavor || Boolean(mainGoodsId),
    isEnableExpiration,
    ...counted,
    costPrice,
    costAmount: times(2, costPrice, counted.quantity),
    unitCostPrice: times(4, costPrice, counted.unitConvert),
    unitCostAmount: times(2, costPrice, counted.unitConvert, counted.unitQuantity),
  }
}

/** A line priced by a price row, or by a price that the caller brings. */
function priced(line: Line, price: PriceRow | undefined, wanted: WantedLine) {
  const originalPrice = Number(wanted.originalPrice ?? wanted.unitPrice ?? price?.price ?? 0)
  const discountRate = wanted.unitPrice === undefined ? Number(wanted.discountRate ?? price?.autoDiscountRate ?? 100) : 100
  const unitPrice = times(4, originalPrice, discountRate, 0.01)
  const unitAmount = times(2, unitPrice, line.unitQuantity)
  const originalAmount = times(2, originalPrice, line.unitQuantity)
  return {
    priceSource: price?.pricetypeName ?? '',
    originalPrice,
    discountRate,
    autoDiscountRate: price?.autoDiscountRate ?? 100,
    unitPrice,
    autoUnitPrice: unitPrice,
    originalAmount,
    unitAmount,
    discountAmount: rounded(originalAmount - unitAmount),
    unitPriceIsForward: true,
  }
}

/** Adds the profit of a line, which includes what a supplier subsidises. */
export function withProfit(line: Line): Line {
  const amount = Number(line.saleAmount) || 0
  const grossProfitAmount = rounded(amount - (line.costAmount ?? 0) + Number(line.subsidyAmount || 0))
  return { ...line, grossProfitAmount, grossProfitRate: amount ? `${times(2, grossProfitAmount, 100, 1 / amount).toFixed(2)}%` : '' }
}

/** `last` is the line on which the customer got these goods the last time. */
export function saleLine(tenant: Tenant, customer: Customer, wanted: WantedLine, last?: Line): Line {
  const line = goodsLine(tenant, wanted)
  const prices = pricesOf(goodsOf(tenant).find(wanted.goodsId), customer, last, line.unitType)
  const amounts = priced(line, priceFor(prices, customer), wanted)
  const type = saleTypes.find(wanted.isGift ? '2' : wanted.saleSpecialCode || '1')
  const saleAmount = type.isAmountClearing ? 0 : amounts.unitAmount
  return withProfit({
    ...line,
    ...amounts,
    retailPrice: prices.find(({ fixedPricetypeId }) => fixedPricetypeId === '4')?.price || '',
    threePartyCode: '',
    saleAmount,
    saleSpecialCode: type.code,
    saleSpecialName: type.name,
    saleIconPath: type.iconPath,
    isGift: type.code === '2',
    isSubsidy: type.isSubsidy,
    isAmountClearing: type.isAmountClearing,
    isJudgeNegativeGrossProfit: type.isJudgeNegativeGrossProfit,
    isCompareBasePrice: type.isCompareBasePrice,
  })
}

const recordTypes = ['正常', '赠送', '抵返利'] as const

export function purchaseLine(tenant: Tenant, wanted: WantedLine): Line {
  const line = goodsLine(tenant, wanted)
  const price = pricesOf(goodsOf(tenant).find(wanted.goodsId), undefined, undefined, line.unitType)
    .find(({ fixedPricetypeId }) => fixedPricetypeId === '1')
  const recordType = wanted.recordType ?? (wanted.isGift ? 1 : 0)
  const amounts = priced(line, price, wanted)
  return {
    ...line,
    ...amounts,
    recordType,
    recordTypeName: recordTypes[recordType],
    isGift: recordType === 1,
    purchaseAmount: recordType ? 0 : amounts.unitAmount,
  }
}
