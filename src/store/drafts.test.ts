import type { Bill } from '@/api/bill'
import { beforeEach, expect, it, vi } from 'vitest'
import { storage } from '@/common/utils/storage'
import { device, writeInOtherTab } from '../../tests/support/uni'
import { closeDraft, leftDraft, openDraft, startDraft } from './drafts'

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

it.each([
  ['stays when another tab begins one', [bill('2')], '1'],
  ['stays when another tab has saved its own', [bill('2'), undefined], '1'],
  ['is the newest version when another tab has taken it up', [{ ...bill('1'), remarks: '送到后门' }], '送到后门'],
])('%s', (_, theirs, shown) => {
  startDraft(KEY, bill('1'))
  theirs.forEach(written => writeInOtherTab(`___${KEY}`, written))
  const seen = () => openDraft(KEY)?.bill.remarks ?? openDraft(KEY)?.bill.id
  expect(seen()).toBe(shown)
  // Soon the sweep has read all keys again.
  storage.getKeys().forEach(storage.onExpire)
  expect(seen()).toBe(shown)
  expect(leftDraft(KEY)?.bill).toEqual(theirs.at(-1))
})

it.each([
  ['taken it up', () => {
    const draft = startDraft(KEY, bill('1'))
    writeInOtherTab(`___${KEY}`, bill('1'))
    return draft
  }],
  ['begun it', () => {
    uni.setStorageSync(`___${KEY}`, { data: bill('1') })
    return leftDraft(KEY)!
  }],
])('is gone when another tab has %s and saved it, whatever is begun there next', (_, share) => {
  const draft = share()
  for (const theirs of [undefined, bill('2')]) {
    writeInOtherTab(`___${KEY}`, theirs)
    expect(openDraft(KEY)).toBeUndefined()
  }
  draft.write()
  expect(leftDraft(KEY)?.bill.id).toBe('2')
})

it('gives way to the next one, also if it was taken over from another tab', () => {
  writeInOtherTab(`___${KEY}`, bill('1'))
  leftDraft(KEY)?.replace(bill('2'))
  expect(openDraft(KEY)?.bill.id).toBe('2')
  writeInOtherTab(`___${KEY}`, bill('1'))
  expect(openDraft(KEY)?.bill.id).toBe('2')
})

it('leaves another tab\'s bill alone when it is closed by its id', () => {
  startDraft(KEY, bill('1'))
  writeInOtherTab(`___${KEY}`, bill('2'))
  closeDraft(KEY, '3')
  expect(openDraft(KEY)?.bill.id).toBe('1')
  closeDraft(KEY, '1')
  expect(openDraft(KEY)?.bill.id).toBe('2')
})

it('is closed by its id, also when another tab has emptied its place', () => {
  startDraft(KEY, bill('1'))
  for (const key of [`___${KEY}`, 'storageKeys'])
    writeInOtherTab(key)
  closeDraft(KEY, '1')
  expect(openDraft(KEY)).toBeUndefined()
})

it('stays in sight while another tab begins one at another place', () => {
  startDraft(KEY, bill('1'))
  writeInOtherTab(`___${KEY}place`, '30')
  expect(openDraft(KEY)?.bill.id).toBe('1')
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
