import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { withSetup } from '../../tests/support/with-setup'
import { useReveal } from './useReveal'

const DURATION = 250

// As on Android, where a timer that is due runs although it was cleared.
beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(globalThis, 'clearTimeout').mockReturnValue()
})
afterEach(() => {
  vi.restoreAllMocks()
  vi.useRealTimers()
})

it.each([
  { acts: ['show', 'hide', 'show'], isShown: true },
  { acts: ['show', 'hide'], isShown: false },
] as const)('ends as it was told last: $acts', ({ acts, isShown }) => {
  const { result: layer } = withSetup(() => useReveal(DURATION))
  for (const act of acts) {
    layer[act]()
    vi.advanceTimersByTime(10)
  }
  vi.advanceTimersByTime(2 * DURATION)
  expect([layer.isDrawn.value, layer.isInPlace.value]).toEqual([isShown, isShown])
})
