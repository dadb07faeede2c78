import type { UnitEntry } from '@/api/goods'
import type { StockLine } from '@/api/stockModel'

export const BOTTLE = { unitType: 0, unitName: '瓶', convertRelation: 1 } as UnitEntry
export const CASE = { unitType: 1, unitName: '箱', convertRelation: 24 } as UnitEntry

/** Water that costs 1.2345 a bottle, as a line in that unit. */
export function water({ unitType, unitName, convertRelation }: UnitEntry, fields: Partial<StockLine> = {}, isPackingRation = false): StockLine {
  return {
    id: 'line',
    goodsId: 'water',
    unitType,
    unitName,
    unitConvert: convertRelation,
    unitQuantity: '',
    quantity: '',
    costPrice: 1.2345,
    goodsDetail: { unitList: [BOTTLE, CASE], baseInfo: { isPackingRation } },
    ...fields,
  } as StockLine
}
