import type { LineType } from '../lines/rules'
import type { Trade } from '../trade/types'
import type { LineEditing } from './editing'
import type { Bill, Line, SaleType } from '@/api/bill'
import type { SystemSetup } from '@/common/types'
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { setSystemSetup } from '@/common/utils/auth'
import { storage } from '@/common/utils/storage'
import { orderEditing } from '@/pages/saleOrder/goods/orderGoods'
import { useUserStore } from '@/store/user'
import { accepted, device } from '../../../tests/support/uni'
import { withSetup } from '../../../tests/support/with-setup'
import { editingOf } from '../kinds/buying/line/editing'
import { purchaseReturn } from '../kinds/purchaseReturn/trade'
import { saleEditing } from '../kinds/sale/editing'
import { sale } from '../kinds/sale/trade'
import { setPriceType } from '../kinds/saleOrder/lines'
import { saleOrder } from '../kinds/saleOrder/trade'
import { lineTypeOf } from '../kinds/selling/saleTypes'
import { useLineEditor } from './useLineEditor'

type Load = (query: Record<string, string>) => void

const loads = vi.hoisted(() => [] as Load[])
vi.mock('@dcloudio/uni-app', () => ({ onLoad: (load: Load) => loads.push(load), onShow() {}, onHide() {}, onUnload() {}, onBackPress() {} }))

const goods = { id: '1', goodsId: '9', unitConvert: 1, unitQuantity: 2, quantity: 2, originalPrice: 5, discountRate: 100, unitPrice: 5, unitAmount: 10, originalAmount: 10 } as Line

function edit(trade: Trade, editing: LineEditing, opened: Line) {
  setActivePinia(createPinia())
  useUserStore().userInfo = { userId: '1' }
  setSystemSetup({ busiSetup: { purchaseReturnReason: '临期' } } as SystemSetup)
  device.onRequest = () => accepted([])
  storage.set(trade.names.keys.data, { id: '7', supplierId: '3', billDetail: [opened] } as Partial<Bill>)
  storage.set(trade.names.line.key, opened)
  const { result } = withSetup(() => useLineEditor(trade, editing))
  loads.splice(0).forEach(load => load({ isEdit: 'true' }))
  return result
}

const returned = editingOf(purchaseReturn, () => ({ negative: false, gift: false }))

it.each<[string, Line, string[]]>([
  ['the usual reason that it shows for a line without one', { ...goods, gift: { ...goods, id: '2', parentId: '1' } }, ['临期', '临期']],
  ['a line as it was, with its own reason', { ...goods, returnReason: '破损' }, ['破损']],
])('hands back %s', async (_, opened, reasons) => {
  const answers: Line[][] = []
  uni.$on(purchaseReturn.names.line.event, (lines: Line[]) => answers.push(lines))
  await edit(purchaseReturn, returned, opened).confirm()
  expect(answers.flat().map(({ returnReason }) => returnReason)).toEqual(reasons)
})

const inBoxes = { unitType: 1, unitConvert: 12, quantity: 24, originalPrice: 60, unitPrice: 60, priceSource: '手工录入' } as const
const unitList = [{ unitType: 0 as const, unitName: '瓶', convertRelation: 1 }, { unitType: 1 as const, unitName: '箱', convertRelation: 12 }]

const listed = [{ id: 'p', unitType: 0 as const, pricetypeName: '采购价', price: 5.5 }, { id: 'p', unitType: 1 as const, pricetypeName: '采购价', price: 60 }]

it.each([
  ['an amount that was typed for boxes holds for bottles', [], { unitPrice: 4.1671, unitAmount: 8.33 }],
  ['an amount that was typed for boxes leaves bottles their own price', listed, { unitPrice: 5.5, unitAmount: 11 }],
])('%s, and is there again for boxes', async (_, priceList, inBottles) => {
  const page = edit(purchaseReturn, returned, { ...goods, ...inBoxes, priceSource: '采购价', goodsDetail: { baseInfo: {}, unitList, priceList } })
  const [row] = page.rows
  const [bottle, box] = page.units
  page.typeAmount(row, 'unitAmount', '100.01')
  await page.chooseUnit(row, bottle)
  expect(row.line).toMatchObject(inBottles)
  await page.chooseUnit(row, box)
  expect(row.line).toMatchObject({ unitAmount: 100.01 })
})

it('a price that was typed on an order leaves the usual ones alone, and is gone once the strategy counts again', async () => {
  const page = edit(saleOrder, orderEditing, { ...goods, ...inBoxes, priceSource: '批发价', priceType: 1, goodsDetail: { baseInfo: {}, unitList } })
  const [row] = page.rows
  const [bottle, box] = page.units
  page.typeAmount(row, 'originalPrice', '48')
  await page.chooseUnit(row, bottle)
  expect(row.line).toMatchObject({ unitPrice: 4, priceSource: '手工录入', autoUnitPrice: 5, wholesalePrice: 5, preferentialAmount: 2 })
  setPriceType(row, 0, page.units)
  setPriceType(row, 1, page.units)
  await page.chooseUnit(row, box)
  expect(row.line).toMatchObject({ unitPrice: 60, priceSource: '批发价' })
})

const saleType = (code: string, isSubsidy = false) => lineTypeOf({ code, isSubsidy } as SaleType)
const subsidy = { isSubsidy: true, subsidyAmount: 20, supplierId: '3' }
const rebate = { rebateAmount: 3, belongToMonth: '2024-05', incomeExpenditureCode: '9', incomeExpenditureName: '返利' }
const [bought, , againstRebate] = await purchaseReturn.lines.types.list()

it.each<[string, Trade, LineEditing, Partial<Line>, LineType[]]>([
  ['a special offer has its subsidy', sale, saleEditing, { ...subsidy, saleSpecialCode: '5' }, [saleType('2'), saleType('5', true)]],
  ['an ordinary line has the subsidy that the server gave it', sale, saleEditing, { ...subsidy, saleSpecialCode: '1' }, [saleType('2'), saleType('1')]],
  ['a line against a rebate has that', purchaseReturn, returned, { ...rebate, recordType: 2, purchaseAmount: 7 }, [bought, againstRebate]],
])('%s again after a wrong tap', async (_, trade, editing, own, taps) => {
  const page = edit(trade, editing, { ...goods, ...own })
  const [row] = page.rows
  for (const type of taps)
    await page.chooseType(row, type)
  expect(row.line).toMatchObject(own)
})

it('what was typed for a rebate outlasts a wrong tap', async () => {
  const page = edit(purchaseReturn, returned, goods)
  const [row] = page.rows
  await page.chooseType(row, againstRebate)
  page.note(row.line, rebate)
  for (const type of [bought, againstRebate])
    await page.chooseType(row, type)
  expect(row.line).toMatchObject({ ...rebate, purchaseAmount: 7 })
})
