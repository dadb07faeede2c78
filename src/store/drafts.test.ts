import type { Bill } from '@/api/bill'
import { beforeEach, expect, it, vi } from 'vitest'
import { storage } from '@/common/utils/storage'
import { device } from '../../tests/support/uni'
import { closeDraft, openDraft, startDraft } from './drafts'

const KEY = '_sale_bill_add_'
const bill = (id = '1') => ({ id, billCatId: 5, billState: 11, billDetail: [] }) as Bill

beforeEach(() => {
  vi.useFakeTimers()
  return () => vi.useRealTimers()
})

it('is one bill for all pages of the chain, written when the typing rests', () => {
  startDraft(KEY, bill())
  const page = openDraft(KEY)!
  page.bill.remarks = '送到后门'
  page.changed()
  expect(openDraft(KEY)!.bill.remarks).toBe('送到后门')
  expect(storage.get<Bill>(KEY)?.remarks).toBeUndefined()
  vi.advanceTimersByTime(500)
  expect(storage.get<Bill>(KEY)?.remarks).toBe('送到后门')
})

it('never comes back after it was saved', () => {
  const draft = startDraft(KEY, bill())
  draft.changed()
  draft.close()
  draft.changed()
  draft.write()
  vi.advanceTimersByTime(1000)
  expect(storage.get(KEY)).toBeUndefined()
  expect(openDraft(KEY)).toBeUndefined()
})

it('is the one that the storage holds', () => {
  startDraft(KEY, bill('1'))
  storage.set(KEY, bill('2'))
  expect(openDraft(KEY)?.bill.id).toBe('2')
  // A selector page may empty the lines of a bill that is open.
  vi.advanceTimersByTime(1)
  storage.set(KEY, { ...bill('2'), remarks: '整理过' })
  expect(openDraft(KEY)?.bill.remarks).toBe('整理过')
  storage.remove(KEY)
  expect(openDraft(KEY)).toBeUndefined()
})

it('is known by its id after a restart, wherever it was begun', () => {
  storage.set(`${KEY}30`, bill('3'))
  closeDraft(KEY, '3')
  expect(storage.get(`${KEY}30`)).toBeUndefined()
})

it('is written the more seldom, the longer that holds up the phone', () => {
  const draft = startDraft(KEY, bill())
  const slow = vi.spyOn(uni, 'setStorageSync').mockImplementation(() => void vi.setSystemTime(Date.now() + 200))
  draft.write()
  slow.mockClear()
  draft.changed()
  vi.advanceTimersByTime(1900)
  expect(slow).not.toHaveBeenCalled()
  vi.advanceTimersByTime(200)
  expect(slow).toHaveBeenCalledOnce()
  slow.mockRestore()
})

it.each([
  ['while the user goes on', 0],
  ['after the clock was set back', 3_600_000],
])('is written all the same %s, and before what was typed for it', (_, setBack) => {
  vi.advanceTimersByTime(60_000)
  const [draft, typed] = [KEY, '_typed_'].map(key => startDraft(key, bill()))
  const write = vi.spyOn(uni, 'setStorageSync').mockImplementation(key => void (key.endsWith(KEY) && vi.setSystemTime(Date.now() + 200)))
  draft.write()
  write.mockClear()
  vi.setSystemTime(Date.now() - setBack)
  for (let line = 0; line < 5; line++) {
    typed.changed()
    draft.changed()
    vi.advanceTimersByTime(500)
  }
  expect(write.mock.calls.map(([key]) => key)).toEqual([KEY, '_typed_'].map(key => `___${key}`))
  write.mockRestore()
})

it('is read for none of its pages', () => {
  const draft = startDraft(KEY, bill())
  const read = vi.spyOn(uni, 'getStorageSync')
  expect(openDraft(KEY)).toBe(draft)
  expect(read).not.toHaveBeenCalled()
  read.mockRestore()
})

it('tells the user when the phone is full and says nothing', () => {
  const draft = startDraft(KEY, bill())
  vi.advanceTimersByTime(60_000)
  const write = vi.spyOn(uni, 'setStorageSync').mockImplementation(() => {})
  draft.bill.remarks = '送到后门'
  draft.write()
  draft.write()
  expect(device.toasts).toHaveLength(2)
  expect(openDraft(KEY)).toBe(draft)
  write.mockRestore()
})

it('tells the user when the browser can\'t hold it', () => {
  const write = vi.spyOn(uni, 'setStorageSync').mockImplementation(() => {
    throw new Error('QuotaExceededError')
  })
  const report = vi.spyOn(console, 'error').mockImplementation(() => {})
  startDraft(KEY, bill())
  write.mockRestore()
  report.mockRestore()
  expect(device.toasts[0]).toContain('存储空间不足')
})
