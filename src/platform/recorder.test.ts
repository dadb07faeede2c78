import { expect, it, vi } from 'vitest'
import { startRecording } from './recorder'

it('leaves the phone\'s only recorder to who still wants it when the recording before has ended', async () => {
  vi.useFakeTimers()
  let ended: (file: object) => void
  const recorder = {
    start: vi.fn(),
    stop: () => ended({ tempFilePath: '' }),
    onStop: (callback: typeof ended) => ended = callback,
    onError() {},
  }
  Object.assign(uni, { getRecorderManager: () => recorder })

  const cancelled = await startRecording()
  cancelled!.cancel()
  const outcomes = Promise.all([startRecording(() => false), startRecording(() => true)])
  await vi.runAllTimersAsync()
  vi.useRealTimers()
  expect(await outcomes).toEqual([undefined, expect.anything()])
  expect(recorder.start).toHaveBeenCalledTimes(2)
})
