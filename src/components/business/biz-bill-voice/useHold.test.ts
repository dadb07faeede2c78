import type { Recording } from '@/platform/recorder'
import { expect, it, vi } from 'vitest'
import { useHold } from './useHold'

const THUMB = { identifier: 0, clientX: 100, clientY: 700 }
const ON_CIRCLE = { ...THUMB, clientX: 260, clientY: 500 }
const OTHER_FINGER = { ...ON_CIRCLE, identifier: 1 }

type Hold = ReturnType<typeof useHold>

function setUp() {
  const recording: Recording = { stop: vi.fn(), cancel: vi.fn() }
  const send = vi.fn()
  const record = vi.fn(async () => recording)
  const hold = useHold({ record, send, begin: async () => ({ left: 200, top: 500, right: 260, bottom: 560 }), cancelled() {} })
  return { hold, recording, record, send }
}

it.each<[string, (hold: Hold) => void, 'sent' | 'cancelled']>([
  ['a release', () => {}, 'sent'],
  ['a visit to the circle', hold => hold.move(ON_CIRCLE), 'sent'],
  ['a second finger', (hold) => {
    hold.press(OTHER_FINGER)
    hold.release(OTHER_FINGER)
  }, 'sent'],
  ['a release on the edge of the circle', hold => hold.release(ON_CIRCLE), 'cancelled'],
  ['a page that hides', hold => hold.abort(), 'cancelled'],
])('ends a recording once, after %s', async (_, happen, end) => {
  const { hold, recording, record, send } = setUp()
  await hold.press(THUMB)
  happen(hold)
  hold.release(THUMB)
  expect(record).toHaveBeenCalledOnce()
  expect(send).toHaveBeenCalledTimes(end === 'sent' ? 1 : 0)
  expect(recording.cancel).toHaveBeenCalledTimes(end === 'sent' ? 0 : 1)
})

it('switches off a microphone that is granted after the finger has gone', async () => {
  const { hold, recording, send } = setUp()
  const pressed = hold.press(THUMB)
  hold.release(THUMB)
  await pressed
  expect(recording.cancel).toHaveBeenCalledOnce()
  expect(send).not.toHaveBeenCalled()
})
