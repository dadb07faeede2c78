import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { EMPTY } from '@/composables/emptyCodes'
import { fire } from '../../../../tests/support/page-hooks'
import { accepted, device, page } from '../../../../tests/support/uni'
import { withSetup } from '../../../../tests/support/with-setup'
import { useVisitList } from './useVisitList'
import { VISIT_CHANGED } from './visitState'
import { TODAY_CHOICES } from './visitTabs'

vi.mock('@dcloudio/uni-app', async () => (await import('../../../../tests/support/page-hooks')).pageHooks)
const mayLocate = vi.hoisted(() => vi.fn(async () => false))
vi.mock('@/common/utils/location', () => ({ checkLocationPermission: mayLocate }))
Object.assign(uni, { pageScrollTo() {} })

const settled = () => new Promise(resolve => setTimeout(resolve, 20))

/** How many customers are on today's route. */
let route = 25
const all = 45
let isOffline = false
let hasRoute: Promise<boolean>

beforeEach(() => {
  isOffline = false
  route = 25
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2024-03-04T18:00') })
  hasRoute = Promise.resolve(true)
  device.pages = [page('/pages/visit/customer/list')]
  device.onRequest = async ({ url }) => {
    if (isOffline)
      throw new Error('no network')
    if (url.includes('customer/today/visit'))
      return accepted(await hasRoute)
    const length = url.includes('today') ? route : all
    return accepted({ records: Array.from({ length }, (_, index) => ({ customerId: String(index) })), aggregate: { visitTotalNums: length } })
  }
})

afterEach(() => void vi.useRealTimers())

async function openList() {
  const { result } = withSetup(useVisitList)
  await fire('onLoad', {})
  await settled()
  return result
}

it('goes on with the route of somebody who has opened the filter and chosen nothing', async () => {
  const list = await openList()
  list.choose('filter', TODAY_CHOICES[0])
  device.pages.pop()
  await list.next()
  await settled()
  expect(list.rows.value).toHaveLength(route)

  uni.$emit(VISIT_CHANGED)
  await settled()
  expect([list.tab.value, list.rows.value.length]).toEqual(['filter', route])
})

it('leaves what was searched for before the route was known', async () => {
  let tell = () => {}
  hasRoute = new Promise(resolve => tell = () => resolve(true))
  const list = await openList()
  await list.searchWords('茶馆')
  tell()
  await settled()
  expect(list.filter.value).toMatchObject({ tab: 'all', keywords: '茶馆' })
})

it('reads the list again when the user comes to it on another day, or after it could not be had', async () => {
  const list = await openList()
  isOffline = true
  uni.$emit(VISIT_CHANGED)
  await settled()
  isOffline = false
  route = 3
  await fire('onShow')
  await settled()
  expect(list.rows.value).toHaveLength(3)

  route = 4
  vi.setSystemTime(new Date('2024-03-05T08:00'))
  await fire('onShow')
  await settled()
  expect(list.rows.value).toHaveLength(4)
})

it.each([
  ['today', 0],
  ['all', 20],
] as const)('without network in the morning, the customers of "%s" from the day before are %i', async (tab, left) => {
  const list = await openList()
  await list.choose(tab, TODAY_CHOICES[0])
  expect(list.rows.value).toHaveLength(20)
  isOffline = true
  vi.setSystemTime(new Date('2024-03-05T08:00'))
  await fire('onShow')
  await settled()
  expect([list.rows.value.length, Boolean(list.counts.value), list.emptyCode.value]).toEqual([left, left > 0, EMPTY.failed])
})

it('asks for the position once in the morning, though Android hides and shows the page for the question', async () => {
  await openList()
  vi.setSystemTime(new Date('2024-03-05T08:00'))
  mayLocate.mockClear()
  mayLocate.mockImplementationOnce(async () => {
    await fire('onShow')
    await settled()
    return false
  })
  await fire('onShow')
  await settled()
  await settled()
  expect(mayLocate).toHaveBeenCalledOnce()
})
