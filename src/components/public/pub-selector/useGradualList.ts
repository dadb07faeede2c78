import { computed, ref, watchEffect } from 'vue'

const STEP = 50
const PAUSE = 16

/** A long list from its start, longer by the moment: 900 brands open as fast as ten, and can be tapped at once. */
export function useGradualList<Item>(list: () => Item[]) {
  const drawn = ref(STEP)
  watchEffect(() => {
    if (drawn.value < list().length)
      setTimeout(() => drawn.value += STEP, PAUSE)
  }, { flush: 'post' })
  return computed(() => list().slice(0, drawn.value))
}
