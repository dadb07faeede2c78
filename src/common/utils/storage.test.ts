import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { ofTab } from '@/platform/tab-storage'
import { writeInOtherTab } from '../../../tests/support/uni'
import { storage } from './storage'

const NOW = 1_700_000_000_000

beforeEach(() => {
  vi.useFakeTimers({ now: NOW, toFake: ['Date'] })
})

afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

function logIn(tenantId: string, phone: string) {
  storage.set('_qor2_tenant_id_', tenantId, 0, false)
  storage.set('userLoginPhone', phone, 0, false)
}

describe('keys', () => {
  it('belong to tenant and phone, and follow every change of either', () => {
    storage.set('draft', 'nobody')
    logIn('7', '138')
    storage.set('draft', 'first')
    logIn('8', '138')
    expect(storage.get('draft')).toBeUndefined()
    storage.set('draft', 'second')
    storage.remove('_qor2_tenant_id_', false)
    storage.remove('userLoginPhone', false)
    expect(storage.get('draft')).toBe('nobody')
    logIn('7', '138')
    expect(storage.get('draft')).toBe('first')

    expect(uni.getStorageSync('___draft').data).toBe('nobody')
    expect(uni.getStorageSync('_8_138_draft').data).toBe('second')
  })

  it('are registered once, in the order of their first write', () => {
    logIn('7', '')
    storage.set('a', 1)
    storage.set('b', 1, 0, false)
    storage.set('a', 2)
    storage.remove('userLoginPhone', false)
    expect(storage.getKeys()).toEqual(['_qor2_tenant_id_', '_7__a', 'b'])
    expect(uni.getStorageSync('storageKeys')).toEqual(storage.getKeys())
  })

  it('may not be blank', () => {
    const error = vi.spyOn(console, 'error').mockImplementation(() => {})
    storage.set(' ', 1)
    storage.remove('')
    expect(error.mock.calls).toEqual([
      ['Storage.set() => key is required!'],
      ['Storage.remove() => key is required!'],
    ])
    expect(storage.getKeys()).toEqual([])
  })
})

it('gives a tab its own record, also if the sweep has read another tab\'s before the page that names the key was loaded', () => {
  sessionStorage.setItem('___left', JSON.stringify({ data: 'mine' }))
  uni.setStorageSync('storageKeys', ['___left'])
  writeInOtherTab('___left', 'theirs')
  storage.onExpire()
  expect(storage.get(ofTab('left'))).toBe('mine')
})

it('hands out a copy each time', () => {
  const lines = [{ quantity: 1 }]
  storage.set('lines', lines)
  lines[0].quantity = 2
  storage.get<typeof lines>('lines')![0].quantity = 3
  expect(storage.get('lines')).toEqual([{ quantity: 1 }])
})

it('sees at once what was written, also in a shared value', () => {
  storage.set('setup', { size: 1 })
  expect(storage.peek('setup')).toEqual({ size: 1 })
  storage.set('setup', { size: 2 })
  expect(storage.peek('setup')).toEqual({ size: 2 })
  storage.remove('setup')
  expect(storage.peek('setup')).toBeUndefined()
})

it('asks the system no more than it must', () => {
  logIn('7', '138')
  storage.set('flag', 1)
  storage.set('lines', [1])
  storage.onExpire()
  const read = vi.spyOn(uni, 'getStorageSync')
  const write = vi.spyOn(uni, 'setStorageSync')
  storage.set('flag', 2)
  expect([storage.get('flag'), storage.get('never'), storage.get('never'), storage.get('lines')]).toEqual([2, undefined, undefined, [1]])
  storage.onExpire()
  expect([read.mock.calls, write.mock.calls.map(([key]) => key)]).toEqual([[['_7_138_never'], ['_7_138_lines']], ['_7_138_flag']])
})

it('hands out what a full phone has not taken, though that says nothing', () => {
  storage.set('bill', { id: '1' })
  const write = vi.spyOn(uni, 'setStorageSync').mockImplementation(() => {})
  vi.setSystemTime(NOW + 1)
  expect(storage.set('bill', { id: '2' })).toBe(false)
  expect(storage.get('bill')).toEqual({ id: '2' })
  write.mockRestore()
  vi.setSystemTime(NOW + 2)
  expect(storage.set('bill', { id: '3' })).toBe(true)
  expect(storage.get('bill')).toEqual({ id: '3' })
})

it('hands no start one user\'s record beside another\'s token, also when two tabs write at the same moment', async () => {
  async function openTab() {
    vi.resetModules()
    return (await import('./storage')).storage
  }
  const logInAt = (tab: typeof storage, phone: string) =>
    ['userLoginPhone', '_qor2_token_', 'token', '_qor2_tenant_id_', '_qor2_user_info_'].forEach(key => tab.set(key, phone, 0, false))
  const first = await openTab()
  logInAt(first, '138')
  logInAt(await openTab(), '139')
  // The first tab doesn't know yet that another user has logged in.
  first.set('_qor2_user_info_', '138', 0, false)
  const next = await openTab()
  expect(next.get('_qor2_token_', false, false)).toBe('139')
  expect(next.get('_qor2_user_info_', false, false)).toBeUndefined()
})

describe('expiry', () => {
  it('keeps a record until the sweep after its time', () => {
    storage.set('code', '1234', 60, false)
    storage.set('name', 'Li', -5, false)
    expect(storage.get('code', true, false)).toEqual({ data: '1234', timestamp: NOW, expire: NOW + 60_000 })
    expect(storage.get('name', true, false)).toMatchObject({ expire: 0 })

    vi.setSystemTime(NOW + 59_999)
    storage.onExpire()
    expect(storage.get('code', false, false)).toBe('1234')

    vi.setSystemTime(NOW + 60_000)
    expect(storage.get('code', false, false)).toBe('1234')
    storage.onExpire()
    expect(storage.get('code', false, false)).toBeUndefined()
    expect(storage.getKeys()).toEqual(['name'])
  })

  it('lets a later write prolong or lift it', () => {
    storage.set('a', 1, 10, false)
    storage.set('b', 1, 10, false)
    storage.set('a', 2, 20, false)
    storage.set('b', 2, 0, false)
    vi.setSystemTime(NOW + 15_000)
    storage.onExpire()
    expect(storage.getKeys()).toEqual(['a', 'b'])
  })

  it('finds the records of an earlier start, and leaves alone what is no record', async () => {
    uni.setStorageSync('storageKeys', ['old', 'later', 'text', 'nothing', 'gone'])
    uni.setStorageSync('old', { data: 1, timestamp: 1, expire: NOW - 1 })
    uni.setStorageSync('later', { data: 1, timestamp: 1, expire: NOW + 1000 })
    uni.setStorageSync('text', 'plain')
    uni.setStorageSync('nothing', null)
    vi.resetModules()
    const { storage } = await import('./storage')

    storage.onExpire()
    expect(storage.getKeys()).toEqual(['later', 'text', 'nothing', 'gone'])
    vi.setSystemTime(NOW + 1000)
    storage.onExpire()
    expect(storage.getKeys()).toEqual(['text', 'nothing', 'gone'])
    expect(uni.getStorageSync('text')).toBe('plain')
  })
})
