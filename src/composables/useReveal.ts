import { onBeforeUnmount, ref } from 'vue'

/** A transition only runs from a state that has been on the screen. */
const ONE_FRAME = 20

/**
 * Lets something come and go by a CSS transition: drawn first and then moved into place, taken
 * away once it has left. Coming back halfway out just turns it round.
 */
export function useReveal(duration: number) {
  const isDrawn = ref(false)
  const isInPlace = ref(false)
  // On Android a timer that is due runs although it was cleared, so each timer checks what is wanted by then.
  let isWanted = false
  let timer: ReturnType<typeof setTimeout> | undefined

  function show() {
    isWanted = true
    clearTimeout(timer)
    if (isDrawn.value) {
      isInPlace.value = true
      return
    }
    isDrawn.value = true
    timer = setTimeout(() => isInPlace.value = isWanted, ONE_FRAME)
  }

  function hide() {
    isWanted = false
    clearTimeout(timer)
    isInPlace.value = false
    timer = setTimeout(() => isDrawn.value = isWanted, duration)
  }

  onBeforeUnmount(() => clearTimeout(timer))

  return { isDrawn, isInPlace, show, hide }
}
