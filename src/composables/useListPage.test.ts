import type { HandOver } from './useHandOver'
import type { PageQuery } from '@/common/utils/request'
import { beforeEach, expect, it, vi } from 'vitest'
import { request } from '@/common/utils/request'
import { fire } from '../../tests/support/page-hooks'
import { accepted, device, page } from '../../tests/support/uni'
import { withSetup } from '../../tests/support/with-setup'
import { EMPTY } from './emptyCodes'
import { useHandedOver } from './useHandOver'
import { useListPage } from './useListPage'
import { useReport } from './useReport'

vi.mock('@dcloudio/uni-app', async () => (await import('../../tests/support/page-hooks')).pageHooks)
Object.assign(uni, { pageScrollTo() {} })

interface Filter {
  keywords: string
  area?: string
}

const FILTER: HandOver<Filter, Partial<Filter>> = { page: '/pages/filter', key: 'filter', event: 'filtered', cleared: 'cleared' }
const settled = () => new Promise(resolve => setTimeout(resolve, 20))
const sent = () => device.requests.map(({ data }) => data as PageQuery<Filter>)

let records: number[]

beforeEach(() => {
  records = [1, 2, 3, 4, 5]
  device.pages = [page('/pages/list')]
  device.onRequest = ({ data }) => {
    const { current, size } = (data as PageQuery).page
    return accepted({ records: records.slice((current - 1) * size, current * size), total: records.length })
  }
})

async function openList() {
  const { result } = withSetup(() => useListPage<number, Filter>({
    filter: ({ area }) => ({ keywords: '', area }),
    load: (data, page) => request({ url: 'list', method: 'POST', data: { data, page } }),
    prepare: async () => {},
    size: 2,
    refreshEvents: ['goods_changed'],
    filterPage: FILTER,
    cleared: () => ({ area: undefined }),
  }))
  await fire('onLoad', { area: '城东' })
  await settled()
  return result
}

it('cancels its own older request, and not the one that somebody sent after it', async () => {
  const list = await openList()
  const answer = device.onRequest
  device.onRequest = asked => (asked.data as PageQuery<Filter>).data?.keywords === '旧' ? new Promise(() => {}) : answer(asked)

  const older = list.searchWords('旧')
  const other = request({ url: 'other', data: { page: { current: 1, size: 1 } } })
  const newer = list.searchWords('新')

  expect(await Promise.all([older, newer])).toEqual([false, true])
  await expect(other).resolves.toMatchObject({ records: [1] })
  expect(list.failed.value).toBe(false)
})

it('skips no record after one was deleted', async () => {
  const list = await openList()
  records.shift()
  uni.$emit('goods_changed')
  await settled()
  list.next()
  await settled()
  expect(list.rows.value).toEqual([2, 3, 4, 5])
})

it('is read anew when the user comes to it on the next day, once each time until there is an answer', async () => {
  vi.useFakeTimers({ now: new Date('2024-05-06 18:00:00'), toFake: ['Date'] })
  await openList()
  await fire('onShow')
  vi.setSystemTime(new Date('2024-05-07 08:00:00'))
  const answer = device.onRequest
  device.onRequest = () => Promise.reject(new Error('no network'))
  await fire('onShow')
  await settled()
  device.onRequest = answer
  await fire('onShow')
  await settled()
  await fire('onShow')
  await settled()
  vi.useRealTimers()
  expect(sent()).toHaveLength(3)
})

it('loads anew when the user comes back from a full filter that he has emptied', async () => {
  const list = await openList()
  await list.openFilter()
  const filterPage = useHandedOver(FILTER)
  expect(filterPage.given).toEqual({ keywords: '', area: '城东' })

  filterPage.tellCleared()
  await fire('onShow')
  await settled()
  expect(sent()).toHaveLength(2)
  expect(sent()[1]).toMatchObject({ data: { area: undefined }, page: { current: 1 } })

  // Once this list is hidden again, an answer is meant for another list.
  await fire('onHide')
  filterPage.answer({ area: '城西' })
  expect(list.filter.value.area).toBeUndefined()
})

it('tells a failure from an empty filter and from an empty list, and offers the way out of each', async () => {
  const list = await openList()
  const answer = device.onRequest
  device.onRequest = () => Promise.reject(new Error('no network'))
  await list.refresh()
  expect(list.rows.value, 'the answer to the same question still holds').toEqual([1, 2])

  await list.searchWords('梨')
  expect(list).toMatchObject({ rows: { value: [] }, total: { value: undefined }, emptyCode: { value: EMPTY.failed } })

  device.onRequest = answer
  records = []
  await list.fill()
  expect(sent().at(-1)?.data).toEqual({ keywords: '梨', area: '城东' })
  expect(list).toMatchObject({ total: { value: 0 }, emptyCode: { value: EMPTY.narrowed } })

  await list.fill()
  expect(sent().at(-1)?.data).toEqual({ keywords: '', area: undefined })
  expect(list.emptyCode.value).toBe(EMPTY.noRecords)
})

it.each([
  { taskId: 'T', rows: [1, 2, 3, 4], calls: ['task', 'page', 'page', 'task', 'page'] },
  { taskId: undefined, rows: [9], calls: ['task', 'task'] },
])('works out a report once for each question, with the task id $taskId', async ({ taskId, rows, calls }) => {
  const readPage = device.onRequest
  device.onRequest = asked => asked.url.includes('task') ? accepted({ records: [9], total: 5, aggregate: { taskId, sum: 15 } }) : readPage(asked)
  const { result: report } = withSetup(() => useReport<number, Filter>({
    filter: () => ({ keywords: '' }),
    task: filter => ({ code: 'report.sale', condition: { ...filter } }),
    size: 2,
  }))
  await fire('onLoad', {})
  await settled()
  report.next()
  await settled()
  expect(report.rows.value).toEqual(rows)
  expect(report.totals.value.sum).toBe(15)

  await report.searchWords('橙')
  expect(device.requests.map(({ url }) => url.includes('task') ? 'task' : 'page')).toEqual(calls)
})
