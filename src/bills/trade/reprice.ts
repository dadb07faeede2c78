import type { PricedParty } from '../lines/price'
import type { Trade } from './types'
import type { Line } from '@/api/bill'
import { pick } from 'es-toolkit'
import { CALC_TRIGGER, calcLine } from '../lines/calculation'
import { fillPrice } from '../lines/price'
import { applyType, needsReason } from '../lines/rules'
import { inWarehouse } from './warehouse'

/** For whom and from where the goods of a bill go. */
export interface Destination {
  billId: string
  partyId: string
  /** Decides about the prices of lines for which the server gives none. */
  party?: PricedParty
  /** Without it, each line stays in its own warehouse. */
  warehouseId?: string
}

/** What the user, or the source of a line, has added to it: no price depends on it. */
const KEPT: (keyof Line)[] = [
  'unitQuantity',
  'quantity',
  'unitAssist',
  'parentId',
  'warehouseId',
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

/**
 * The lines of a bill with the prices of another party. Lines that only came along with other goods, such as
 * crates, are left out. The server doesn't know what the user has entered in a line: that is copied from the old one.
 * `more`: fields that the server has to be told besides the usual ones.
 */
export async function repriceLines(lines: Line[], { billId, partyId, party = {}, warehouseId }: Destination, { cat, api, lines: rules }: Trade, more: (keyof Line)[] = []): Promise<Line[]> {
  const own = lines.filter(line => !line.associatedFlag).map(line => inWarehouse(line, warehouseId, rules))
  if (!own.length)
    return []
  const goodsInfo = own.map(line => pick(line, ['id', 'goodsId', 'warehouseId', 'unitQuantity', 'unitType', 'isGift', ...more]))
  const priced = await api.getGoodsComplete({ billCatId: cat.id, billId, comegoId: partyId, goodsInfo }) ?? []
  const types = await rules.types.list()
  for (const line of priced) {
    fillPrice(line, party, rules)
    const old = own.find(({ id }) => id === line.id) ?? line
    const type = types.find(({ code }) => String(code) === String(rules.types.of(old).code))
    if (type && String(type.code) !== rules.types.usual)
      await applyType(line, type, rules)
    Object.assign(line, pick(old, KEPT))
    if (needsReason(line, rules))
      line.returnReason = old.returnReason ?? ''
    calcLine(line, CALC_TRIGGER.QUANTITY, rules)
  }
  return priced
}
