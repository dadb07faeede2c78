import type { Line, WantedLine } from '@/api/bill'
import { beforeEach, expect, it } from 'vitest'
import { accepted, device } from '../../../../tests/support/uni'
import { sale } from '../sale/trade'
import { repriceSold } from './reprice'

const goodsDetail = { baseInfo: {}, unitList: [{ unitType: 0 as const, unitName: '瓶', convertRelation: 1 }, { unitType: 1 as const, unitName: '箱', convertRelation: 12 }] }
const destination = { billId: 'bill', partyId: 'new customer', warehouseId: 'depot' }

/** 16 bottles, which read as 1.334 boxes. */
const returned: Line = {
  id: '1',
  goodsId: 'beer',
  goodsDetail,
  unitType: 1,
  unitConvert: 12,
  unitQuantity: -1.334,
  quantity: -16,
  unitAssist: '-1箱-4瓶',
  unitPrice: 60,
  saleSpecialCode: '1',
  returnReason: '临期',
  remarks: '换新',
}
const prize: Line = { ...returned, id: '2', unitQuantity: 2, quantity: 24, saleSpecialCode: '3', parentId: '1', returnReason: '' }
const companion: Line = { ...prize, id: '3', associatedFlag: true }

const asked: Record<string, WantedLine[]> = {}

beforeEach(() => {
  device.onRequest = ({ url, data }) => {
    const { goodsInfo } = data as { goodsInfo: WantedLine[] }
    if (url.includes('sale/special'))
      return accepted({ records: [{ code: '3', name: '兑奖', isAmountClearing: true, isSubsidy: false }] })
    if (url.includes('associated')) {
      asked.related = goodsInfo
      return accepted([{ ...companion, id: '4', unitPrice: 5 }])
    }
    asked.lines = goodsInfo
    // The server knows what the goods cost this customer, and rounds in its own way.
    return accepted(goodsInfo.map(({ id, unitQuantity }) => ({
      ...returned,
      id,
      unitQuantity,
      quantity: Math.ceil(Number(unitQuantity) * 12),
      originalPrice: 54,
      discountRate: 100,
      unitPrice: 54,
      remarks: null,
      returnReason: null,
    })))
  }
})

it('changes prices, and nothing that the user has entered', async () => {
  const lines = [returned, prize, companion]
  const before = structuredClone(lines)
  const priced = await repriceSold(lines, destination, sale)

  expect(lines).toEqual(before)
  expect(asked.lines.map(({ id, warehouseId }) => [id, warehouseId])).toEqual([['1', 'depot'], ['2', 'depot']])
  expect(asked.related).toHaveLength(2)
  expect(priced).toMatchObject([
    { id: '1', quantity: -16, unitPrice: 54, saleAmount: -72.04, remarks: '换新', returnReason: '临期' },
    { id: '2', quantity: 24, parentId: '1', saleSpecialName: '兑奖', saleAmount: 0 },
    { id: '4', associatedFlag: true, autoUnitPrice: 5 },
  ])
})
