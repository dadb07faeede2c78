import type { SelectorList } from './list'
import type { Choosable, SelectorParams } from './params'
import type { Category } from '@/api/category'
import type { Page, PageQuery } from '@/common/utils/request'
import { beforeEach, expect, it, vi } from 'vitest'
import { followChoice } from '@/bills/start/choices'
import { storage } from '@/common/utils/storage'
import { device, page, writeInOtherTab } from '../../../tests/support/uni'
import { withSetup } from '../../../tests/support/with-setup'
import { useSelector } from './useSelector'

const hooks = vi.hoisted(() => new Map<string, ((query?: object) => unknown)[]>())

const register = vi.hoisted(() => (name: string) => (hook: () => void) => hooks.set(name, [...hooks.get(name) ?? [], hook]))

vi.mock('@dcloudio/uni-app', () =>
  Object.fromEntries(['onLoad', 'onShow', 'onUnload', 'onPullDownRefresh'].map(name => [name, register(name)])))
vi.mock('@/platform/reach-bottom', () => ({ onReachBottom: register('onReachBottom') }))

const SELECTOR = '/pages/components/customer/index'
const NEXT = '/pages/components/warehouse/index'
const [ANNA, BERT, CARL] = ['安娜', '伯特', '卡尔'].map((name, index) => ({ id: String(index + 1), name }))

const load = vi.fn<(query: PageQuery<object>) => Promise<Page<Choosable>>>()
const CUSTOMERS: SelectorList<Choosable> = {
  noun: '客户',
  load,
  fixed: { status: true },
  categories: { text: '片区', tree: 'customerArea', filter: areas => ({ areas: areas.map(({ id }) => id) }) as object },
}
const run = (name: string, query?: object) => Promise.all((hooks.get(name) ?? []).map(hook => hook(query)))
const settled = () => vi.advanceTimersByTimeAsync(1000)

async function open(params: SelectorParams) {
  device.pages.push(page(SELECTOR))
  const { result } = withSetup(() => useSelector(CUSTOMERS, followChoice))
  await run('onLoad', { params: JSON.stringify({ storageKey: 'party', ...params }) })
  await show()
  return result
}

async function show() {
  const shown = run('onShow')
  await settled()
  await shown
}

/** The user returns from the page that lies above. */
async function comeBack() {
  device.pages.pop()
  await show()
}

const top = () => device.pages.at(-1)!.route
const names = (choice?: Choosable[]) => choice?.map(({ name }) => name)

beforeEach(() => {
  vi.useFakeTimers()
  hooks.clear()
  load.mockReset().mockResolvedValue({ records: [ANNA, BERT], total: 40, pages: 2 })
  device.pages = [page('/pages/opener')]
  uni.pageScrollTo = vi.fn()
})

it('passes over a step that is known, once', async () => {
  storage.set('party', [ANNA])
  const selector = await open({ destUrl: NEXT, destType: 'navigate', toDest: true, destParams: { toDest: true } })
  expect(device.pages.at(-1)!.$page.fullPath).toBe(`${NEXT}?isClear=false&params=${encodeURIComponent('{"toDest":true}')}`)
  expect(load).not.toHaveBeenCalled()

  await comeBack()
  expect(`/${top()}`).toBe(SELECTOR)
  expect(selector.rows).toHaveLength(2)
  expect(selector.current).toEqual(ANNA)
})

it('keeps the rows alive when there is nothing to go on to', async () => {
  const selector = await open({ destUrl: '/pages/missing', destType: 'navigate' })
  vi.spyOn(uni, 'navigateTo').mockImplementationOnce(({ fail, complete }) => {
    fail?.({ errMsg: 'page not found' })
    complete?.({ errMsg: 'page not found' })
  })
  selector.tap(ANNA)
  await settled()
  selector.tap(BERT)
  await settled()
  expect(top()).toBe('pages/missing')
  expect(storage.get('party')).toEqual([BERT])
})

it('leaves alone what is chosen in another tab of the browser', async () => {
  const selector = await open({ destUrl: NEXT, toDest: true })
  writeInOtherTab('___party', [ANNA])
  await show()
  expect(`/${top()}`).toBe(SELECTOR)
  expect(selector.current).toBeUndefined()
})

it('puts no choice in the place of something else, whatever key a link names', async () => {
  storage.set('bill', { id: '7' })
  const selector = await open({ storageKey: 'bill' })
  selector.tap(ANNA)
  await settled()
  expect(storage.get('bill')).toEqual({ id: '7' })
})

it('empties the lines of a purchase when its party changes, and not again afterwards', async () => {
  const bill = () => storage.get<{ billDetail: object[] }>('bill')!
  storage.set('bill', { id: '7', billDetail: [{ id: '71' }] })
  const selector = await open({ destUrl: NEXT, destType: 'navigate', goodsStorageKey: 'bill', list: [ANNA] })
  selector.tap(BERT)
  await settled()
  expect(bill().billDetail).toEqual([])

  storage.set('bill', { id: '7', billDetail: [{ id: '72' }] })
  await comeBack()
  selector.tap(BERT)
  await settled()
  expect(bill().billDetail).toEqual([{ id: '72' }])
})

it.each([
  ['with the warehouse of the chosen customer', undefined, [{ id: '9', name: '城东仓' }]],
  ['with the warehouse that the bill has already', [{ id: '8', name: '冷库' }], [{ id: '8', name: '冷库' }]],
])('goes on %s', async (_, stored, expected) => {
  if (stored)
    storage.set('_sale_warehouse_data_', stored)
  const selector = await open({ destUrl: NEXT, defaultQueryParam: { qwh: 1 } })
  selector.tap({ ...ANNA, defaultWarehouseId: '9', defaultWarehouseName: '城东仓' } as Choosable)
  await settled()
  expect(storage.get('_sale_warehouse_data_')).toEqual(expected)
})

it('takes over an added record, and gives the opener its own choice back when the user leaves', async () => {
  storage.set('party', [ANNA])
  const selector = await open({})
  selector.add()
  await settled()
  storage.set('party', [CARL])
  await comeBack()
  expect(selector.current).toEqual(CARL)
  expect(load).toHaveBeenCalledTimes(2)

  selector.leave()
  await settled()
  await run('onUnload')
  expect(top()).toBe('pages/opener')
  expect(storage.get('party')).toEqual([ANNA])
})

it('comes back for an added record to those that are ticked, which it joins', async () => {
  const selector = await open({ multiple: true, backLevel: 2 })
  const levelsBack = async () => {
    selector.add()
    await settled()
    return /backLevel=(\d)/.exec(device.pages.at(-1)!.$page.fullPath)![1]
  }
  expect(await levelsBack()).toBe('2')
  await comeBack()

  selector.tap(ANNA)
  expect(await levelsBack()).toBe('1')
  storage.set('party', [CARL])
  await comeBack()
  selector.confirm()
  await settled()
  expect(names(storage.get('party'))).toEqual(['安娜', '卡尔'])
})

it('hands several records back in the order of choosing, each of them once', async () => {
  storage.set('party', [ANNA])
  const selector = await open({ multiple: true, list: [ANNA, BERT] })
  selector.tap(CARL)
  selector.tap(ANNA)
  selector.confirm()
  await settled()
  expect(names(storage.get('party'))).toEqual(['伯特', '卡尔'])
  expect(top()).toBe('pages/opener')
})

it('stores nothing when the user leaves', async () => {
  const selector = await open({ multiple: true, list: [ANNA] })
  selector.tap(BERT)
  selector.leave()
  await settled()
  await run('onUnload')
  expect(top()).toBe('pages/opener')
  expect(storage.get('party')).toBeUndefined()
})

it('searches by what the opener fixed, whatever the user chooses or clears', async () => {
  const asked = () => load.mock.lastCall![0]
  const selector = await open({ multiple: true, defaultQueryParam: { status: false, chain: ['1'] } })
  const fixed = { keywords: '', status: false, chain: ['1'] }
  expect(asked().data).toEqual(fixed)

  selector.chooseCategories([{ id: '5' } as Category])
  selector.chooseOrder([{ column: 'code', asc: true }])
  await settled()
  expect(asked()).toMatchObject({ data: { ...fixed, areas: ['5'] }, page: { orders: [{ column: 'code', asc: true }] } })

  selector.type('安')
  selector.searchAll()
  await settled()
  expect(asked().data).toEqual({ ...fixed, keywords: '安' })
  expect(asked().page.orders).toBeUndefined()

  selector.clearAll()
  await settled()
  expect(asked().data).toEqual(fixed)
})

it('asks for the next page as for the first, also while the user is typing', async () => {
  const selector = await open({})
  selector.type('安')
  await run('onReachBottom')
  expect(load.mock.lastCall![0]).toMatchObject({ data: { keywords: '' }, page: { current: 2 } })
  await settled()
  expect(load.mock.lastCall![0]).toMatchObject({ data: { keywords: '安' }, page: { current: 1 } })
})

it('marks only the first of several given records in single choice', async () => {
  const selector = await open({ list: [BERT, ANNA] })
  expect(names([...selector.chosen.values()])).toEqual(['伯特'])
})
