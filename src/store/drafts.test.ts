import type { Bill } from '@/api/bill'
import { beforeEach, expect, it, vi } from 'vitest'
import { storage } from '@/common/utils/storage'
import { device } from '../../tests/support/uni'
import { openDraft, startDraft } from './drafts'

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

it('tells the user when the phone can\'t hold it', () => {
  const write = vi.spyOn(uni, 'setStorageSync').mockImplementation(() => {
    throw new Error('QuotaExceededError')
  })
  const report = vi.spyOn(console, 'error').mockImplementation(() => {})
  startDraft(KEY, bill())
  write.mockRestore()
  report.mockRestore()
  expect(device.toasts[0]).toContain('存储空间不足')
})
