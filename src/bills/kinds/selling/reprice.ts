import type { Destination } from '../../trade/reprice'
import type { Trade } from '../../trade/types'
import type { Line, WantedLine } from '@/api/bill'
import { pick } from 'es-toolkit'
import { getRelationGoodsComplete } from '@/api/bill'
import { mainGoodsOf } from '../../lines/goodsFacts'
import { usualReason } from '../../lines/rules'
import { repriceLines } from '../../trade/reprice'

/** The lines that may have related goods, as the server is asked about them. */
export function bringingLines(lines: Line[]): WantedLine[] {
  return lines.filter(line => !line.associatedFlag).map((line: WantedLine): WantedLine => ({
    ...pick(line, ['id', 'warehouseId', 'unitQuantity', 'isAssociatedMaterial', 'unitConvert', 'discount']),
    goodsId: line.isMultiflavor ? mainGoodsOf(line) : line.goodsId,
  }))
}

/** Asks the server for the related goods of these lines. Each comes as a line of its own. */
export async function getRelatedLines(lines: Line[], { partyId }: Destination, trade: Trade, ask = getRelationGoodsComplete): Promise<Line[]> {
  const goodsInfo = bringingLines(lines)
  if (!goodsInfo.length)
    return []
  const related = await ask({ billCatId: trade.cat.id, comegoId: partyId, goodsInfo })
  return (related ?? []).map(line => ({
    ...line,
    autoUnitPrice: line.unitPrice,
    autoDiscountRate: line.discountRate,
    returnReason: usualReason(line, trade.lines),
  }))
}

/** The lines of a bill at the prices of another customer, with the related goods that he gets. */
export async function repriceSold(lines: Line[], destination: Destination, trade: Trade): Promise<Line[]> {
  const priced = await repriceLines(lines, destination, trade)
  return [...priced, ...await getRelatedLines(priced, destination, trade)]
}
