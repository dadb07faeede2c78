import type { LaunchOptions } from '../../start/useCreate'
import type { Bill, Line } from '@/api/bill'
import { beforeEach, expect, it, vi } from 'vitest'
import { takeModal } from '@/common/utils/plugin'
import { storage } from '@/common/utils/storage'
import { openDraft } from '@/store/drafts'
import { accepted, device } from '../../../../tests/support/uni'
import { withSetup } from '../../../../tests/support/with-setup'
import { useCreate } from '../../start/useCreate'
import { SALE_KEYS } from '../selling/constants'
import { saleStart } from './start'
import { sale } from './trade'

vi.mock('@dcloudio/uni-app', async () => (await import('../../../../tests/support/page-hooks')).pageHooks)

const created = { id: 'new', billCatId: 5, billState: 11, dataSourceType: 25, warehouseId: '1', warehouseName: '主仓库' }
const left = { ...created, id: 'left', customerId: '7', customerName: '阳光超市', billDetail: [{ id: 'a' }] }

beforeEach(() => {
  device.onRequest = () => accepted({ ...created })
})

function start(options?: LaunchOptions) {
  const { result: createBill } = withSetup(useCreate)
  // Redirects, because `navigateTo` ignores a second call for the same page within a moment.
  return createBill(saleStart, { redirect: true, ...options })
}

const inProgress = () => storage.get<Bill>(sale.names.keys.add)?.id

function firstPage() {
  const [path, query] = device.pages.at(-1)!.$page.fullPath.split('?params=')
  return { path, params: query && JSON.parse(decodeURIComponent(query)) }
}

it.each<[string, Partial<Bill>, boolean]>([
  ['one that was entered in the app', { billDetail: [] }, true],
  ['one with the goods of an order', { dataSourceType: 31 }, true],
  ['an empty one from an order', { dataSourceType: 31, billDetail: [] }, false],
  ['a saved one', { billState: 0 }, false],
])('offers a bill that was left in the middle again: %s', async (id, more, isOffered) => {
  storage.set(sale.names.keys.add, { ...left, ...more, id })
  const starting = start()
  const question = takeModal()
  expect(Boolean(question)).toBe(isOffered)
  question?.success?.({ confirm: true, cancel: false })
  await starting
  expect(inProgress()).toBe(isOffered ? id : 'new')
  expect(device.requests).toHaveLength(isOffered ? 0 : 1)
})

it('keeps the bill in progress when there is no new one', async () => {
  storage.set(sale.names.keys.add, left)
  storage.set(sale.names.keys.party, [{ id: '7' }])
  device.onRequest = () => {
    throw new Error('no network')
  }
  const starting = start()
  takeModal()?.success?.({ confirm: false, cancel: true })
  expect(await starting).toBe(false)
  expect(inProgress()).toBe('left')
  expect(storage.get(sale.names.keys.party)).toEqual([{ id: '7' }])
})

it('leads over the customer and past a known warehouse to the goods', async () => {
  storage.set(sale.names.keys.party, [{ id: 'of the bill before' }])
  await start()
  const { path, params } = firstPage()
  expect(path).toBe('/pages/components/customer/index')
  expect(params).toMatchObject({ destUrl: sale.names.goods.page, toDest: false, defaultQueryParam: { qwh: 0 } })
  expect(storage.get(sale.names.keys.warehouse)).toEqual([{ id: '1', name: '主仓库' }])
  expect(storage.get(sale.names.keys.party)).toBeUndefined()

  storage.set(SALE_KEYS.SALE_GOODS_SELECT_SETUP, { skipWarehouse: false })
  storage.remove(sale.names.keys.add)
  await start()
  expect(firstPage().params).toMatchObject({
    destUrl: '/pages/components/warehouse/index',
    destParams: { destUrl: sale.names.goods.page, toDest: true },
    defaultQueryParam: { qwh: 1 },
  })
})

it.each([
  ['a warehouse on wheels', { id: '3', name: '车仓' }, sale.names.goods.page],
  ['no warehouse', { id: '', name: '' }, '/pages/components/warehouse/index'],
])('sells from a car to the customer who is visited, with %s', async (_, warehouse, path) => {
  await start({ dataSourceType: 26, customer: { id: '7', name: '阳光超市' }, warehouse })
  expect(firstPage().path).toBe(path)
  expect(storage.get(sale.names.keys.party)).toEqual([{ id: '7', name: '阳光超市' }])
})

it('keeps a sale from the desk, one on a visit and one from a car side by side, each with its customer', async () => {
  const begin = async (options: LaunchOptions, goesOn?: boolean) => {
    const starting = start(options)
    const question = takeModal()
    question?.success?.({ confirm: Boolean(goesOn), cancel: !goesOn })
    await starting
    return { question: question?.content, draft: openDraft(sale.names.keys.add)! }
  }
  const visit = { dataSourceType: 27, dataSourceId: 'visit', customer: { id: '7', name: '阳光超市' } }
  storage.set(sale.names.keys.add, left)

  const onVisit = await begin(visit)
  expect(onVisit.question).toBeUndefined()
  onVisit.draft.bill.billDetail.push({ id: 'beer' } as Line)
  onVisit.draft.write()
  await begin({ ...visit, dataSourceType: 26 })

  const desk = await begin({}, true)
  expect(desk.draft.bill).toEqual({ ...left, dataSourceType: 25 })
  const next = await begin({ ...visit, dataSourceId: 'next visit', customer: { id: '8', name: '好邻居' } }, true)
  expect(next.question).toBe('您当前有尚未保存的销售单（阳光超市），是否继续编辑？')
  expect(next.draft.bill).toMatchObject({ customerId: '7', dataSourceId: 'visit', billDetail: [{ id: 'beer' }] })
})
