import { computed, shallowReactive } from 'vue'

/** The icon of a box by how much is ticked. */
export const BOXES = { none: 'checkbox', some: 'checkbox-half', all: 'checkbox-checked' }

/**
 * Ticks on the rows of a list, kept by key: they outlast a new search, and a tick redraws only its own
 * row. `rows` are those that can be ticked now.
 */
export function useTicks<Row>(rows: () => readonly Row[], keyOf: (row: Row) => unknown, keys = shallowReactive(new Set<unknown>())) {
  const isTicked = (row: Row) => keys.has(keyOf(row))
  /** Only what can still be ticked: nobody acts on a row that is gone. */
  const ticked = computed(() => rows().filter(isTicked))
  const extent = computed(() => !ticked.value.length ? 'none' : ticked.value.length < rows().length ? 'some' : 'all')

  const byKey = computed(() => new Map(rows().map(row => [keyOf(row), row])))
  /** The same rows, in the order in which the user has ticked them. However long the list is, a tick costs the same. */
  const inTickedOrder = computed(() => [...keys].filter(key => byKey.value.has(key)).map(key => byKey.value.get(key)!))

  function tick(row: Row, isOn = true) {
    if (isOn)
      keys.add(keyOf(row))
    else
      keys.delete(keyOf(row))
  }

  const tickAll = (isOn = true) => rows().forEach(row => tick(row, isOn))

  return {
    ticked,
    inTickedOrder,
    extent,
    /** The icon of the box 全选. */
    allBox: computed(() => BOXES[extent.value]),
    isTicked,
    tick,
    toggle: (row: Row) => tick(row, !isTicked(row)),
    tickAll,
    /** Ticks all rows, or unticks them if all are ticked. */
    toggleAll: () => tickAll(extent.value !== 'all'),
    clear: () => keys.clear(),
  }
}
