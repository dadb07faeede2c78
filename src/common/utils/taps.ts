import { readonly, ref } from 'vue'

/** A tap that follows another within so many milliseconds was aimed at what the first one saw. */
export const DOUBLE_TAP = 400

const isHeld = ref(false)
let lastTap = Number.NEGATIVE_INFINITY
let heldUntil = Number.NEGATIVE_INFINITY
let release: ReturnType<typeof setTimeout>

/** While true, the frame of every page lies under a shield. Only the number keyboard is above it. */
export const areTapsHeld = readonly(isHeld)

/** The frame tells of every tap, before the tapped thing hears of it. */
export function noteTap(): void {
  lastTap = Date.now()
}

/**
 * Something else is about to stand under the finger: another page, the next row. The second tap of
 * a double tap reaches nothing. Counted from the first tap, so what comes later than that takes
 * taps at once.
 */
export function holdTaps(): void {
  holdFrom(lastTap)
}

/** For what takes something away. Of a double tap only the first counts: to a slow phone the shield comes after the second. */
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
    // On Android one that is due comes although it was cleared.
    if (release === timer)
      isHeld.value = false
  }, rest)
  release = timer
}
