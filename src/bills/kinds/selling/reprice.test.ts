import type { Bill, Line, WantedLine } from '@/api/bill'
import type { Customer } from '@/api/customer'
import { beforeEach, expect, it } from 'vitest'
import { accepted, device } from '../../../../tests/support/uni'
import { saleChoice } from '../sale/choice'
import { sale } from '../sale/trade'
import { customerChange } from './customerChange'
import { bringingLines, repriceSold } from './reprice'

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

const BATCHES = { manufactureDate: '2024-01-01', billManufactureDate: [{ manufactureDate: '2024-01-01', quantity: 24 }] }
const NO_BATCHES = { manufactureDate: '', billManufactureDate: [] }
const other = { id: 'new customer', name: '阳光超市' } as Customer

it.each<[string, (bill: Bill) => Promise<Partial<Bill> | undefined>, object[]]>([
  ['a saved bill stays in its own warehouse', bill => customerChange(sale).moveTo(bill, other), [{ warehouseId: 'depot', ...BATCHES }, { warehouseId: 'car', ...BATCHES }]],
  [
    'a new bill goes to the one that is chosen with him, without batches that lie elsewhere',
    bill => saleChoice.moveTo(bill, other, { id: 'car', name: '车仓' }),
    [{ warehouseId: 'car', ...NO_BATCHES }, { warehouseId: 'car', ...BATCHES }],
  ],
])('for another customer, each line of %s', async (_, moveTo, expected) => {
  const dated = { ...prize, ...BATCHES, isEnableExpiration: true, parentId: '' }
  const billDetail = [{ ...dated, warehouseId: 'depot' }, { ...dated, id: '5', warehouseId: 'car' }]
  const moved = await moveTo({ id: 'bill', warehouseId: 'depot', billDetail } as Bill)
  expect(moved!.billDetail!.slice(0, 2)).toMatchObject(expected)
})

it('the crates of a flavour are those of its goods, which are no flavour themselves', () => {
  const juice = { ...returned, isMultiflavor: true }
  const asked = bringingLines([{ ...juice, mainGoodsId: 'juice' }, { ...juice, mainGoodsId: '-1' }])
  expect(asked.map(({ goodsId }) => goodsId)).toEqual(['juice', 'beer'])
})

it('a box without a price costs the new customer what its bottles do', async () => {
  const priceList = [{ unitType: 0 as const, pricetypeName: '批发价', price: 5 }, { unitType: 1 as const, pricetypeName: '批发价', price: 0 }]
  const unpriced = { ...returned, goodsDetail: { ...goodsDetail, priceList }, originalPrice: 0, unitPrice: 0, priceSource: '批发价' }
  device.onRequest = ({ url }) => accepted(url.includes('associated') ? [] : url.includes('sale/special') ? { records: [] } : [unpriced])
  expect(await repriceSold([returned], destination, sale)).toMatchObject([{ unitPrice: 60 }])
})
