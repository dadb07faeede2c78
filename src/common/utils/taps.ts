import { readonly, ref } from 'vue'

/** A tap that follows another within so many milliseconds was aimed at what stood there before. */
export const DOUBLE_TAP = 400

const isHeld = ref(false)
let lastTap = Number.NEGATIVE_INFINITY
let heldUntil = Number.NEGATIVE_INFINITY
let release: ReturnType<typeof setTimeout>

/** While true, an invisible shield over the page takes all taps, except on the number keyboard and the platform's pickers and sheets. */
export const areTapsHeld = readonly(isHeld)

/** Called at every tap, before the tapped element gets it. */
export function noteTap(): void {
  lastTap = Date.now()
}

/**
 * To be called when something else is about to stand under the finger, such as another page or the
 * next row: the second tap of a double tap then reaches nothing. The time counts from the first tap,
 * so what comes up later takes taps at once.
 */
export function holdTaps(): void {
  holdFrom(lastTap)
}

/** For a button that takes something away: false for the second tap of a double tap. On a slow phone the shield comes too late for it. */
export function takeFirstTap(): boolean {
  if (isHeld.value)
    return false
  holdTaps()
  return true
}

/** For what comes unasked: a thumb on its way to something else must not answer it. */
export function holdTapsFromNow(): void {
  holdFrom(Date.now())
}

function holdFrom(start: number): void {
  const until = start + DOUBLE_TAP
  // A clock that was set back must not lock the screen.
  const rest = Math.min(until - Date.now(), DOUBLE_TAP)
  if (rest <= 0 || (isHeld.value && until <= heldUntil))
    return
  heldUntil = until
  isHeld.value = true
  clearTimeout(release)
  const timer = setTimeout(() => {
    // On Android a timer that is due runs although it was cleared.
    if (release === timer)
      isHeld.value = false
  }, rest)
  release = timer
}
