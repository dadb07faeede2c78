import type { Ref } from 'vue'
import { computed, getCurrentInstance, nextTick, onBeforeUnmount, onMounted, ref, watch } from 'vue'
import { systemInfo } from '@/platform/system'

/** How far beyond the screen rows are drawn, in px. */
const AHEAD = 600
/** How near the screen may come to rows that are not drawn, before others are drawn. */
const NEAR = 300

/**
 * Tells which rows of a long list to draw, wherever the list lies and whatever scrolls it. Two
 * guards stand over the rows that are not drawn, above and below: as soon as one comes into sight,
 * the window moves there. Their elements have the class `guard`, and `data-side` "above" or "below".
 */
export function useRowWindow(count: Ref<number>, rowHeight: Ref<number>) {
  const component = getCurrentInstance()?.proxy
  const screen = systemInfo().windowHeight
  /** What of the list is at the upper edge of the screen, as it was last seen. */
  const top = ref(0)

  const range = computed(() => {
    const from = Math.max(0, Math.min(top.value, count.value * rowHeight.value - screen))
    return {
      start: Math.max(0, Math.floor((from - AHEAD) / rowHeight.value)),
      end: Math.min(count.value, Math.ceil((from + screen + AHEAD) / rowHeight.value)),
    }
  })

  const guards = computed(() => {
    const { start, end } = range.value
    return {
      above: start > 0 ? { top: 0, height: start * rowHeight.value + NEAR } : undefined,
      below: end < count.value ? { top: end * rowHeight.value - NEAR, height: (count.value - end) * rowHeight.value + NEAR } : undefined,
    }
  })

  let observer: UniApp.IntersectionObserver | undefined

  /** Begun anew after each move, which reports at once when the list has been scrolled on meanwhile. */
  function watchGuards() {
    observer?.disconnect()
    observer = uni.createIntersectionObserver(component, { observeAll: true })
    observer.relativeToViewport().observe('.guard', (sighting) => {
      const { intersectionRect: seen, boundingClientRect: guard, dataset } = sighting as Sighting
      const place = guards.value[dataset.side]
      if (!place || !(seen.bottom > seen.top))
        return
      const offset = place.top - guard.top
      top.value = dataset.side === 'above' ? seen.top + offset : seen.bottom + offset - screen
    })
  }

  onMounted(watchGuards)
  watch(guards, () => nextTick(watchGuards))
  onBeforeUnmount(() => observer?.disconnect())

  return { range, guards }
}

/** The platform's type leaves out the element's data. */
type Sighting = UniApp.ObserveResult & { dataset: { side: 'above' | 'below' } }
