import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { areTapsHeld, holdTaps, holdTapsFromNow, noteTap } from './taps'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it.each([
  { changeAfter: 0, held: 400 },
  { changeAfter: 300, held: 100 },
  { changeAfter: 400, held: 0 },
])('holds taps for $held ms when the page changes $changeAfter ms after the tap', ({ changeAfter, held }) => {
  noteTap()
  vi.advanceTimersByTime(changeAfter)
  holdTaps()
  let waited = 0
  for (; areTapsHeld.value; waited += 10)
    vi.advanceTimersByTime(10)
  expect(waited).toBe(held)
})

it('holds them anew, though Android ends the hold before as it was planned', () => {
  const clearing = vi.spyOn(globalThis, 'clearTimeout').mockReturnValue()
  noteTap()
  holdTaps()
  vi.advanceTimersByTime(390)
  holdTapsFromNow()
  vi.advanceTimersByTime(390)
  expect(areTapsHeld.value).toBe(true)
  clearing.mockRestore()
})
