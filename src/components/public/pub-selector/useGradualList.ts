import { computed, ref, watchEffect } from 'vue'

const STEP = 50
const PAUSE = 16

/** Hands out a long list bit by bit, from its start: 900 brands open as fast as ten, and can be tapped at once. */
export function useGradualList<Item>(list: () => Item[]) {
  const drawn = ref(STEP)
  watchEffect(() => {
    if (drawn.value < list().length)
      setTimeout(() => drawn.value += STEP, PAUSE)
  }, { flush: 'post' })
  return computed(() => list().slice(0, drawn.value))
}
