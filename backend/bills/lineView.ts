import type { Context } from 'hono'
import type { GoodsItem } from '../master/goods'
import type { Session } from '../system/session'
import type { Line, LineStock, OfferedGoods, StockQuery } from '@/api/bill'
import type { Customer } from '@/api/customer'
import type { GoodsRecord } from '@/api/goods'
import { attempt } from 'es-toolkit'
import { rounded } from '../kit/amounts'
import { stockOf } from '../ledger/stock'
import { goodsOf } from '../master/goods'
import { pricesOf } from '../master/prices'
import { conversionText, unitText } from '../master/units'
import { pictureText, samplePicture } from '../system/files'
import { lastSale } from './history'

/** Pictures are stored by name; their addresses depend on who asks. */
export function withPicture(c: Context, goods: GoodsItem): GoodsItem {
  return { ...goods, iconPath: goods.iconPath ?? pictureText(c, goods.picture) }
}

/** The main photo that was saved with the goods, else their sample picture. */
export function imageOf(c: Context, { iconPath, picture }: GoodsItem): ReturnType<typeof samplePicture> {
  const [, saved] = attempt(() => JSON.parse(iconPath ?? ''))
  const photos = Array.isArray(saved) ? saved : []
  return photos.find(({ isDefault }) => isDefault) ?? photos[0] ?? samplePicture(c, picture)
}

function goodsRecord(c: Context<Session>, goods: GoodsItem, customer?: Customer): GoodsRecord {
  const { tenant } = c.var
  const { id, isPackingRation, multiflavorName, defaultSaleUnit, unitList } = goods
  return {
    baseInfo: { id, isPackingRation, multiflavorName, defaultSaleUnit },
    unitList,
    priceList: pricesOf(goods, customer, customer && lastSale(tenant, customer.id, id)),
    extendInfo: { iconPath: withPicture(c, goods).iconPath },
  }
}

export function lineStock(c: Context<Session>, { id, goodsId, warehouseId = '' }: StockQuery): LineStock {
  const { quantity, locked } = stockOf(c.var.tenant, goodsId, warehouseId)
  const { unitList } = goodsOf(c.var.tenant).find(goodsId)
  const available = rounded(quantity - locked, 3)
  const assist = (quantity: number) => unitText(quantity, unitList)
  return {
    id,
    bookStockQty: quantity,
    bookStockQtyAssist: assist(quantity),
    physicalStockQty: quantity,
    physicalStockQtyAssist: assist(quantity),
    availableStockQty: available,
    availableStockQtyAssist: assist(available),
  }
}

interface ShownLine extends Line, Partial<Omit<LineStock, 'id'>>, Pick<OfferedGoods, 'isNewGoods' | 'defaultImage' | 'imageList'> {
  unitConvertAssist: string
}

/** A line as the app gets it: with the record of its goods, their picture and stock. */
export function shownLine(c: Context<Session>, line: Line, customer?: Customer): ShownLine {
  const goods = goodsOf(c.var.tenant).find(line.goodsId)
  const picture = imageOf(c, goods)
  return {
    ...line,
    ...line.warehouseId ? lineStock(c, line) : {},
    goodsDetail: goodsRecord(c, goods, customer),
    unitConvertAssist: conversionText(goods.unitList),
    goodsKindsId: goods.goodsKindsId,
    kindName: goods.kindName,
    brandName: goods.brandName,
    isNewGoods: goods.isNewGoods,
    defaultImage: picture,
    imageList: [picture],
  }
}
