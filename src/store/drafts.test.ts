import type { Bill } from '@/api/bill'
import { beforeEach, expect, it, vi } from 'vitest'
import { storage } from '@/common/utils/storage'
import { device } from '../../tests/support/uni'
import { closeDraft, openDraft, startDraft } from './drafts'

const system = vi.hoisted(() => ({ isWeb: false }))
vi.mock('@/platform/system', async original => ({ ...await original<object>(), isWeb: () => system.isWeb }))

const KEY = '_sale_bill_add_'
const bill = (id = '1') => ({ id, billCatId: 5, billState: 11, billDetail: [] }) as Bill

beforeEach(() => {
  vi.useFakeTimers()
  system.isWeb = false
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

/** The app as it starts after it was killed. */
async function restarted() {
  vi.resetModules()
  const { openDraft } = await import('./drafts')
  return openDraft(KEY)!
}

it('with many lines, it is whole after the app was killed before any of its calls to the system', async () => {
  const lines = Array.from({ length: 110 }, (_, index) => ({ id: `${index}`, quantity: 1 }))
  const quantities = ({ bill }: { bill: Bill }) => bill.billDetail.map(({ quantity }) => quantity).join('')
  startDraft(KEY, { ...bill(), billDetail: lines } as Bill)
  const write = uni.setStorageSync
  let draft = await restarted()
  for (let left = 0, isWritten = false; !isWritten; left++) {
    const before = quantities(draft)
    draft.bill.billDetail[30].quantity = left + 2
    draft.bill.billDetail.splice(60, 1)
    draft.bill.billDetail[90].quantity = left + 2
    let calls = 0
    const killed = vi.spyOn(uni, 'setStorageSync').mockImplementation((key, data) => void (calls++ < left && write(key, data)))
    draft.write()
    killed.mockRestore()
    isWritten = calls <= left
    const expected = isWritten ? quantities(draft) : before
    draft = await restarted()
    expect(quantities(draft)).toBe(expected)
  }
})

it('hands the phone only what has changed, and is read for none of its pages', () => {
  const lines = Array.from({ length: 300 }, (_, index) => ({ id: `${index}`, remarks: 'x'.repeat(1000) }))
  const draft = startDraft(KEY, { ...bill(), billDetail: lines } as Bill)
  const write = vi.spyOn(uni, 'setStorageSync')
  draft.bill.billDetail[100].quantity = 2
  draft.changed()
  draft.changed()
  vi.advanceTimersByTime(500)
  expect(JSON.stringify(write.mock.calls).length).toBeLessThan(30_000)
  const read = vi.spyOn(uni, 'getStorageSync')
  expect(openDraft(KEY)).toBe(draft)
  expect(read).not.toHaveBeenCalled()
  vi.restoreAllMocks()

  const remove = vi.spyOn(uni, 'removeStorageSync')
  draft.close()
  expect(remove.mock.calls).toHaveLength(1 + 13)
  remove.mockRestore()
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
  system.isWeb = true
  const write = vi.spyOn(uni, 'setStorageSync').mockImplementation(() => {
    throw new Error('QuotaExceededError')
  })
  const report = vi.spyOn(console, 'error').mockImplementation(() => {})
  startDraft(KEY, bill())
  write.mockRestore()
  report.mockRestore()
  expect(device.toasts[0]).toContain('存储空间不足')
})
