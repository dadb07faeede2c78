import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { accepted, device, page } from '../../../tests/support/uni'
import { addLargeNumbers, getPageData, getUUID, reportLogs, throttle, toPairParams } from './index'

describe('throttle', () => {
  beforeEach(() => {
    vi.useFakeTimers()
  })

  afterEach(() => {
    vi.useRealTimers()
  })

  it('paces the whole app, and starts the wait again with each call that it drops', () => {
    const ran: number[] = []
    vi.setSystemTime(1_700_000_000_000)
    for (const pause of [0, 499, 101, 500, 300]) {
      vi.advanceTimersByTime(pause)
      throttle(() => ran.push(pause))
    }
    expect(ran).toEqual([0, 500])
  })
})

describe('reportLogs', () => {
  const circular: { self?: object } = {}
  circular.self = circular
  const error = new Error('broken')

  it.each([
    ['an error', error, error.stack],
    ['an answer', { code: '500', message: 'no' }, '{"code":"500","message":"no"}'],
    ['a text', 'plain', 'plain'],
    ['nothing', undefined, ''],
    ['what JSON cannot write', circular, expect.stringContaining('circular')],
  ])('sends %s', async (_, content, text) => {
    device.pages = [page('/pages/home/index')]
    reportLogs({ title: '全局 捕获', content })
    await vi.waitFor(() => expect(device.requests).toHaveLength(1))

    const [{ url, method, data, header }] = device.requests
    expect(url).toContain(`/anno/realm/record/log/warn?title=${encodeURIComponent('全局 捕获')}&`)
    expect(method).toBe('POST')
    expect(header).toMatchObject({ 'Content-Type': 'text/plain' })
    expect(JSON.parse(data as string)).toMatchObject({ page: 'pages/home/index', error: text, os: { platform: 'android' } })
  })
})

it('gets the ids of new records from the server', async () => {
  device.onRequest = ({ url }) => accepted(url.includes('kinds/create') ? '1234567890123456789' : undefined)
  await expect(getUUID()).resolves.toBe('1234567890123456789')
})

it.each([
  ['999', 1, '1000'],
  ['9999999999999999999', 1, '10000000000000000000'],
  ['0099', '1', '0100'],
  ['', 1, '1'],
])('adds the ids %j and %j', (a, b, sum) => {
  expect(addLargeNumbers(a, b)).toBe(sum)
})

it('writes a query as it is', () => {
  expect(toPairParams({})).toBe('')
  expect(toPairParams({ a: 1, b: 'x y' })).toBe('a=1&b=x y')
})

it('cuts a list into pages', () => {
  const list = Array.from({ length: 25 }, (_, i) => i)
  expect(getPageData(list, 3)).toEqual([20, 21, 22, 23, 24])
  expect(getPageData(list, 4)).toEqual([])
})
