import type { Bill, Line, MarketAgreement, MarketDelivery, MarketGoods, OfferedGoods, OrderLine } from '@/api/bill'
import { mapValues, pick } from 'es-toolkit'
import { NO_QUANTITY } from '@/bills/taking/offer'
import { AWAY_FROM_ZERO, calc } from '@/common/utils/calc'
import { readJson } from '@/common/utils/json'
import { quantityDecimals } from '@/common/utils/unit'

/** Goods of an agreement as a line that can be taken, with what is left of them. */
export interface PromisedLine extends Line, Pick<OfferedGoods, 'imageList'> {
  /** In small units. */
  left: number
  leftText: string
}

/** The picture comes as its address, or as the files of the goods' record. */
function picturesOf(iconPath = ''): OfferedGoods['imageList'] {
  return iconPath.startsWith('[') ? readJson(iconPath) : [{ thUrl: iconPath }]
}

export function promisedLine(goods: MarketGoods): PromisedLine {
  const { isPackingRation, unitList, alterGoodsNum, unitConvert } = goods
  return {
    ...pick(goods, ['id', 'goodsId', 'barcode', 'goodsSpecs', 'brandId', 'brandName', 'goodsKindsId', 'unitType', 'unitName', 'unitConvert', 'unitPrice']),
    ...NO_QUANTITY,
    name: goods.goodsName,
    code: goods.goodsCode,
    remarks: goods.remark,
    imageList: picturesOf(goods.iconPath ?? ''),
    goodsDetail: { baseInfo: { isPackingRation }, unitList },
    left: calc(alterGoodsNum).times(unitConvert).toFixedNum(quantityDecimals(isPackingRation), AWAY_FROM_ZERO),
    leftText: goods.alterGoodsUnitAssist,
  }
}

export function deliveryOf(id: string, ticked: PromisedLine[]): MarketDelivery {
  return {
    id,
    goodsList: ticked.map(({ id, goodsId, unitQuantity, unitPrice, unitType = 0, remarks }) =>
      ({ id, goodsId, unitQuantity, unitPrice: Number(unitPrice), unitType, remark: remarks })),
  }
}

/** A bill that the server has prepared. */
type Prepared = Partial<Bill> & { goodsBillDetail: Line[] }

/**
 * What changes in the new bill. Its header stays only if the bill already pays out the agreement `signId`.
 * `agreement` is the one that the user has tapped last: it can be a different one.
 */
export function paidOut(signId: string, { goodsBillDetail, ...header }: Prepared, ticked: PromisedLine[], bill: Bill, agreement?: MarketAgreement): Partial<Bill> {
  const billDetail = goodsBillDetail.map((line): OrderLine => {
    const { left, leftText } = ticked.find(({ id }) => id === line.dataSourceId) ?? {}
    return { ...line, quantityLimit: left, shippableQuantity: left, quantityLimitUnit: leftText, shippableQuantityUnit: leftText, displayAmount: line.unitAmount }
  })
  const isOfAgreement = bill.dataSourceId === signId && bill.billDetail.length > 0
  return {
    ...isOfAgreement ? {} : { ...mapValues(bill, () => undefined), ...header },
    ...agreement?.id === signId && { remarks: agreement.remark ?? '' },
    billDetail,
  }
}
