import type { Recording } from '@/platform/recorder'
import { ref } from 'vue'

/** Where a finger is on the screen, however far the page is scrolled. */
export interface Finger {
  identifier?: number
  clientX: number
  clientY: number
}

export interface Box {
  left: number
  top: number
  right: number
  bottom: number
}

interface HoldParts {
  /** Switches the microphone on. Resolves to undefined if it may not be used, or if the finger was lifted before it was on. */
  record: (isHeld: () => boolean) => Promise<Recording | undefined>
  /** Called when the hold has begun; tells where the cancel circle stands then. */
  begin: () => Promise<Box | undefined>
  /** The microphone is still on: the receiver stops it. */
  send: (recording: Recording) => void
  cancelled: () => void
}

interface Hold {
  finger?: number
  /** Absent while the microphone is being asked for. */
  recording?: Recording
  circle?: Box
}

function isInside({ clientX, clientY }: Finger, { left, top, right, bottom }: Box): boolean {
  return clientX >= left && clientX <= right && clientY >= top && clientY <= bottom
}

/** A button that records while one finger holds it. Whatever ends the hold switches the microphone off. */
export function useHold({ record, begin, send, cancelled }: HoldParts) {
  const cancelHover = ref(false)
  let hold: Hold | undefined

  const holds = ({ identifier }: Finger) => hold !== undefined && hold.finger === identifier

  async function press({ identifier }: Finger) {
    if (hold)
      return
    const own: Hold = hold = { finger: identifier }
    own.recording = await record(() => hold === own)
    // The hold has ended while the microphone was still being asked for.
    if (hold !== own)
      return own.recording?.cancel()
    if (own.recording)
      own.circle = await begin()
    else
      hold = undefined
  }

  function move(finger: Finger) {
    if (holds(finger) && hold?.circle)
      cancelHover.value = isInside(finger, hold.circle)
  }

  function letGo(): Recording | undefined {
    const recording = hold?.recording
    hold = undefined
    cancelHover.value = false
    return recording
  }

  function abort() {
    const recording = letGo()
    if (!recording)
      return
    recording.cancel()
    cancelled()
  }

  function release(finger: Finger) {
    if (!holds(finger))
      return
    // On a phone the last move may not have been reported.
    move(finger)
    if (cancelHover.value)
      return abort()
    const recording = letGo()
    if (recording)
      send(recording)
  }

  return { cancelHover, press, move, release, abort }
}
