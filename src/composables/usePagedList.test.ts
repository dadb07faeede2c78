import type { PageNumber } from './usePagedList'
import type { Page } from '@/common/utils/request'
import { expect, it, vi } from 'vitest'
import { usePagedList } from './usePagedList'

/** Answers come when the test lets them. */
function server(total: number) {
  const asked: { page: PageNumber, answer: () => void, fail: () => void }[] = []
  const load = (page: PageNumber) => new Promise<{ records: number[], total: number, pages: number }>((resolve, reject) => {
    const first = (page.current - 1) * page.size
    const records = Array.from({ length: total }, (_, index) => index).slice(first, first + page.size)
    asked.push({
      page,
      answer: () => resolve({ records, total, pages: Math.ceil(total / page.size) }),
      fail: () => reject(new Error('offline')),
    })
  })
  return { asked, load }
}

const settled = () => new Promise(resolve => setTimeout(resolve))

async function opened(total: number, size = 10) {
  const { asked, load } = server(total)
  const list = usePagedList({ load, size })
  list.reload()
  asked[0].answer()
  await settled()
  return { asked, list }
}

it('grows while there is more, one page at a time', async () => {
  const { asked, list } = await opened(15)
  expect(list.state.value).toBe('more')
  list.next()
  list.next()
  expect(asked).toHaveLength(2)
  asked[1].answer()
  await settled()
  expect(list.rows.value).toHaveLength(15)
  expect(list.state.value).toBe('noMore')
  list.next()
  expect(asked).toHaveLength(2)
})

it.each([
  [20, 3],
  [15, 2],
])('finds all of %d rows where the server tells no total', async (count, requests) => {
  const load = vi.fn(async ({ current, size }: PageNumber) => ({ records: Array.from({ length: count }).slice((current - 1) * size, current * size) }) as Page<unknown>)
  const list = usePagedList({ load, size: 10 })
  await list.reload()
  while (list.state.value === 'more')
    await list.next()
  expect(list.rows.value).toHaveLength(count)
  expect(load).toHaveBeenCalledTimes(requests)
})

it('asks for a failed page again', async () => {
  const { asked, list } = await opened(15)
  list.next()
  asked[1].fail()
  await settled()
  expect(list.state.value).toBe('more')
  expect(list.failed.value).toBe(true)
  list.next()
  expect(asked[2].page.current).toBe(2)
})

it('drops the answer to an older question', async () => {
  const { asked, list } = await opened(30)
  list.next()
  list.reload()
  asked[2].answer()
  await settled()
  asked[1].answer()
  await settled()
  expect(list.rows.value).toHaveLength(10)
  expect(list.loading.value).toBe(false)
})

it('refreshes all loaded pages at once and goes on where it was', async () => {
  const { asked, list } = await opened(35)
  list.next()
  asked[1].answer()
  await settled()
  list.refresh()
  expect(asked[2].page).toMatchObject({ current: 1, size: 20 })
  asked[2].answer()
  await settled()
  expect(list.rows.value).toHaveLength(20)
  list.next()
  expect(asked[3].page).toMatchObject({ current: 3, size: 10 })
})
