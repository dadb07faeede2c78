import type { LaunchOptions } from '../../start/useCreate'
import type { Bill } from '@/api/bill'
import { beforeEach, expect, it, vi } from 'vitest'
import { takeModal } from '@/common/utils/plugin'
import { storage } from '@/common/utils/storage'
import { accepted, device } from '../../../../tests/support/uni'
import { withSetup } from '../../../../tests/support/with-setup'
import { useCreate } from '../../start/useCreate'
import { SALE_KEYS } from './constants'
import { saleStart } from './start'
import { sale } from './trade'

vi.mock('@dcloudio/uni-app', () => ({ onShow() {} }))

vi.mock('@dcloudio/uni-app', async () => (await import('../../../../tests/support/page-hooks')).pageHooks)

const created = { id: 'new', billCatId: 5, billState: 11, dataSourceType: 25, warehouseId: '1', warehouseName: '主仓库' }
const left = { ...created, id: 'left', customerId: '7', customerName: '阳光超市', billDetail: [{ id: 'a' }] }

beforeEach(() => {
  device.onRequest = () => accepted({ ...created })
})

function start(options?: LaunchOptions) {
  const { result: createBill } = withSetup(useCreate)
  // Taps on the same page within a moment count as one, but not these.
  return createBill(saleStart, { redirect: true, ...options })
}

const inProgress = () => storage.get<Bill>(sale.names.keys.add)?.id

function firstPage() {
  const [path, query] = device.pages.at(-1)!.$page.fullPath.split('?params=')
  return { path, params: query && JSON.parse(decodeURIComponent(query)) }
}

it.each<[string, Partial<Bill>, LaunchOptions, boolean]>([
  ['one that was entered in the app', {}, {}, true],
  ['one from an order', { dataSourceType: 31 }, {}, false],
  ['a saved one', { billState: 0 }, {}, false],
  ['any, to who sells on a visit', {}, { dataSourceType: 27 }, false],
])('offers a bill that was left in the middle again: %s', async (_, more, options, isOffered) => {
  storage.set(sale.names.keys.add, { ...left, ...more })
  const starting = start(options)
  const question = takeModal()
  expect(Boolean(question)).toBe(isOffered)
  question?.success?.({ confirm: true, cancel: false })
  await starting
  expect(inProgress()).toBe(isOffered ? 'left' : 'new')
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
