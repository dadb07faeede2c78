import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { chain, delay, getDateTime, getStamp, getYearMonthDate, remove, start } from './timer'

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2024, 2, 5, 9, 7, 2) })
})

afterEach(() => {
  vi.useRealTimers()
})

it('writes the local date and time in every form that callers use', () => {
  expect(getDateTime()).toBe('2024-03-05 09:07:02')
  expect(getDateTime(false, '/', false)).toBe('2024/3/5 9:7:2')
  expect(getDateTime(true, 'text', true, 'text')).toBe('2024年03月05日 09时07分02秒')
  expect(getYearMonthDate(true, '/')).toBe('2024/03/05')
})

it('cuts the fraction of a second', () => {
  vi.setSystemTime(1_700_000_000_999)
  expect(getStamp(false)).toBe(1_700_000_000)
})

describe('task loop', () => {
  const SECOND = 1000

  afterEach(() => {
    remove(['a', 'b', 'c', 7])
  })

  it('runs a task once a second with its param, and only the latest of an id', () => {
    const earlier = vi.fn()
    const func = vi.fn()
    const other = vi.fn()
    chain([{ id: 'a', func: earlier }, { id: 'b', func: other }])
    chain({ id: 'a', func, param: 'x', interval: -5 })
    start()
    vi.advanceTimersByTime(3 * SECOND)

    expect(earlier).not.toHaveBeenCalled()
    expect(func.mock.calls).toEqual([['x'], ['x'], ['x'], ['x']])
    expect(other).toHaveBeenCalledTimes(4)
  })

  it('waits for a longer interval', () => {
    const func = vi.fn()
    chain({ id: 'a', func, interval: 2500 })
    start()
    vi.advanceTimersByTime(6 * SECOND)
    expect(func).toHaveBeenCalledTimes(3)
  })

  it('lets a task remove itself without losing its neighbour', () => {
    const neighbour = vi.fn()
    chain([{ id: 7, func: () => remove('7') }, { id: 'b', func: neighbour }])
    start()
    expect(neighbour).toHaveBeenCalledOnce()
  })

  it('rests without a task, and wakes up for the next one', () => {
    const func = vi.fn()
    remove('storage')
    chain({ id: 'a', func: () => remove('a') })
    start()
    vi.advanceTimersByTime(SECOND)
    expect(vi.getTimerCount()).toBe(0)

    chain({ id: 'b', func })
    vi.advanceTimersByTime(2 * SECOND)
    expect(func).toHaveBeenCalledTimes(2)
  })

  it('goes on after a task that fails', () => {
    const before = vi.fn()
    chain([{ id: 'a', func: before }, {
      id: 'b',
      func: () => {
        throw new Error('broken task')
      },
    }])
    expect(start).toThrow('broken task')
    expect(() => vi.advanceTimersByTime(SECOND)).toThrow('broken task')
    expect(before).toHaveBeenCalledTimes(2)
  })

  it('runs a delayed task once, outside the loop', () => {
    const func = vi.fn()
    delay({ func, delay: 2500.9 })
    start()
    vi.advanceTimersByTime(2499)
    expect(func).not.toHaveBeenCalled()
    vi.advanceTimersByTime(10 * SECOND)
    expect(func).toHaveBeenCalledOnce()
  })
})
