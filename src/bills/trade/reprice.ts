import type { BillKind } from '../core/types'
import type { Line, WantedLine } from '@/api/bill'
import { pick } from 'es-toolkit'
import { getGoodsComplete, getRelationGoodsComplete } from '@/api/bill'
import { getBusiSetup } from '@/common/utils/auth'
import { handleSaleType } from '../kinds/selling/saleTypes'
import { CALC_TRIGGER, calcLine } from '../lines/calculation'

/** For whom and from where the goods of a bill go. */
export interface Destination {
  billId: string
  partyId: string
  warehouseId?: string
}

/** What the user, or the source of a line, has added to it: no price depends on it. */
const KEPT: (keyof Line)[] = [
  'unitQuantity',
  'quantity',
  'unitAssist',
  'parentId',
  'remarks',
  'manufactureDate',
  'manufactureDateRemarks',
  'billManufactureDate',
  'dataSourceType',
  'dataSourceId',
  'busiOrderGoodsId',
  'billRelationId',
  'billRelationNo',
  'sortValue',
]

/** The lines that come along with others because the goods belong together. */
export async function getRelatedLines(lines: Line[], { partyId }: Destination, kind: BillKind): Promise<Line[]> {
  const goodsInfo = lines.filter(line => !line.associatedFlag).map((line: WantedLine): WantedLine => ({
    ...pick(line, ['id', 'warehouseId', 'unitQuantity', 'isAssociatedMaterial', 'unitConvert', 'discount']),
    goodsId: line.isMultiflavor && line.mainGoodsId ? line.mainGoodsId : line.goodsId,
  }))
  if (!goodsInfo.length)
    return []
  const related = await getRelationGoodsComplete({ billCatId: kind.cat.id, comegoId: partyId, goodsInfo })
  return (related ?? []).map(line => ({
    ...line,
    autoUnitPrice: line.unitPrice,
    autoDiscountRate: line.discountRate,
    returnReason: kind.needsReason(line) ? getBusiSetup()?.saleReturnReason ?? '' : '',
  }))
}

/** The lines of a bill as another party gets them. Those of the bill itself stay untouched. */
export async function repriceLines(lines: Line[], destination: Destination, kind: BillKind): Promise<Line[]> {
  const { billId, partyId, warehouseId } = destination
  const own = lines.filter(line => !line.associatedFlag)
  if (!own.length)
    return []
  const goodsInfo = own.map(line => ({ ...pick(line, ['id', 'goodsId', 'unitQuantity', 'unitType', 'isGift']), warehouseId }))
  const priced = await getGoodsComplete({ billCatId: kind.cat.id, billId, comegoId: partyId, goodsInfo }, kind.cat) ?? []
  await handleSaleType(own, priced, kind.needsReason)
  for (const line of priced) {
    Object.assign(line, pick(own.find(({ id }) => id === line.id) ?? line, KEPT))
    calcLine(line, CALC_TRIGGER.QUANTITY, kind.line)
  }
  return [...priced, ...await getRelatedLines(priced, destination, kind)]
}
