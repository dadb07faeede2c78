import type { RecordFilter } from '@/api/lists'
import type { PageQuery } from '@/common/utils/request'
import { beforeEach, expect, it, vi } from 'vitest'
import { usePickerRecords } from './usePickerRecords'

const names = ['周强', '周敏', '吴桂兰', '郑伟', '冯雪']

let isOnline = true
let owner: RecordFilter = {}
const load = vi.fn(async ({ data, page }: PageQuery<RecordFilter>) => {
  if (!isOnline)
    throw new Error('offline')
  const found = names.filter(name => name.includes(data.keywords ?? '')).map(name => ({ id: name, name }))
  const start = (page.current - 1) * page.size
  return { records: found.slice(start, start + page.size), total: found.length, pages: Math.ceil(found.length / page.size) }
})

function picker() {
  return usePickerRecords({ load, filter: () => owner, size: 2, optionOf: ({ id, name }) => ({ id, name }) })
}

beforeEach(() => {
  isOnline = true
  owner = {}
  load.mockClear()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})

it('knows the records that were chosen before a search', async () => {
  const records = picker()
  await records.start()
  await records.search('冯')
  expect(records.recordsOf([{ id: '冯雪', name: '' }, { id: '周强', name: '' }])).toEqual([{ id: '周强', name: '周强' }, { id: '冯雪', name: '冯雪' }])
})

it('repeats a search that has failed instead of going on with the list before', async () => {
  const records = picker()
  await records.start()
  isOnline = false
  await records.search('周')
  expect(records.state.value).toBe('failed')
  expect(records.options.value).toHaveLength(2)
  isOnline = true
  await records.more()
  expect(load.mock.lastCall?.[0]).toMatchObject({ data: { keywords: '周' }, page: { current: 1 } })
  expect(records.options.value.map(({ name }) => name)).toEqual(['周强', '周敏'])
})

it('offers nothing of an earlier opening that its owner no longer allows', async () => {
  const records = picker()
  await records.start()
  const again = records.start()
  expect(records.options.value).toHaveLength(2)
  await again
  owner = { status: null }
  records.start()
  expect(records.options.value).toEqual([])
})

it('drops the answer to a text that was taken back', async () => {
  const records = picker()
  await records.start()
  const search = records.search('冯')
  await Promise.all([search, records.search('')])
  expect(records.options.value.map(({ name }) => name)).toEqual(['周强', '周敏'])
})
