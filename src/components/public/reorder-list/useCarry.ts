import { clamp } from 'es-toolkit'
import { computed, onBeforeUnmount, ref } from 'vue'

export const ROW_HEIGHT = 52

/** A row held within EDGE px of the list's visible edge makes the list run on, by STEP px every PACE ms. */
const EDGE = 56
const STEP = 14
const PACE = 24

interface List {
  count: () => number
  move: (from: number, to: number) => void
}

/**
 * Lets the user drag a row to another place. While he does, the list can't scroll, or his finger would scroll
 * it too. Its content is shifted instead, and the shift becomes a scroll when he lets go of the row.
 */
export function useCarry({ count, move }: List) {
  const carried = ref<{ from: number, startY: number, y: number }>()
  const shift = ref(0)
  const scrollTop = ref(0)
  let scrolled = 0
  let timer: ReturnType<typeof setInterval> | undefined

  /** Where the carried row stands in the list, in px. */
  const offset = computed(() => {
    const { from = 0, startY = 0, y = 0 } = carried.value ?? {}
    return clamp(from * ROW_HEIGHT + y - startY + shift.value, 0, (count() - 1) * ROW_HEIGHT)
  })
  const target = computed(() => Math.round(offset.value / ROW_HEIGHT))

  /** The rows between the old place and the new one make room. */
  function topOf(index: number): number {
    if (!carried.value)
      return index * ROW_HEIGHT
    const { from } = carried.value
    if (index === from)
      return offset.value
    const without = index > from ? index - 1 : index
    return (without >= target.value ? without + 1 : without) * ROW_HEIGHT
  }

  function runOn(height: number) {
    const { startY = 0, y = 0 } = carried.value ?? {}
    const inSight = offset.value - scrolled - shift.value
    const isAtTop = y < startY && inSight < EDGE
    const isAtBottom = y > startY && inSight + ROW_HEIGHT > height - EDGE
    const end = Math.max(count() * ROW_HEIGHT - height, 0)
    if (isAtTop || isAtBottom)
      shift.value = clamp(shift.value + (isAtTop ? -STEP : STEP), -scrolled, end - scrolled)
  }

  /** `height` is that of the part of the list in sight. */
  function lift(from: number, y: number, height: () => number) {
    if (carried.value)
      return
    carried.value = { from, startY: y, y }
    timer = setInterval(() => runOn(height()), PACE)
  }

  function follow(y: number) {
    if (carried.value)
      carried.value.y = y
  }

  function drop() {
    if (!carried.value)
      return
    clearInterval(timer)
    const [from, to] = [carried.value.from, target.value]
    if (shift.value) {
      scrolled += shift.value
      // The platform only scrolls to a place other than the one that it was told last.
      scrollTop.value = scrolled === scrollTop.value ? scrolled + 0.1 : scrolled
    }
    carried.value = undefined
    shift.value = 0
    if (from !== to)
      move(from, to)
  }

  onBeforeUnmount(() => clearInterval(timer))

  return { carried, shift, scrollTop, topOf, lift, follow, drop, noteScroll: (top: number) => scrolled = top }
}
