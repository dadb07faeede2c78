import type { OpenBill } from '@/api/moneyModel'
import { computed, shallowReactive } from 'vue'
import { useTicks } from '@/composables/useTicks'
import { isReceivable } from './openBills'

/** Open bills as they are ticked. The choice outlasts searches and filters, and so does what was entered for a chosen bill. */
export function useBillChoice<Row extends OpenBill>(listed: () => readonly Row[], keyOf: (row: Row) => string) {
  const receivable = computed(() => listed().filter(isReceivable))
  const ticks = useTicks(() => receivable.value, keyOf)
  const byKey = shallowReactive(new Map<string, Row>())

  /** `row` takes the place of what was known of that bill. */
  function put(row: Row) {
    ticks.tick(row)
    byKey.set(keyOf(row), row)
  }

  function drop(row: Row) {
    ticks.tick(row, false)
    byKey.delete(keyOf(row))
  }

  function tick(row: Row, isOn: boolean) {
    if (!isOn)
      drop(row)
    else if (isReceivable(row) && !ticks.isTicked(row))
      put(row)
  }

  return {
    /** In the order of choosing, also those that the list doesn't show now. */
    chosen: computed(() => [...byKey.values()]),
    extent: ticks.extent,
    allBox: ticks.allBox,
    hasNone: computed(() => !receivable.value.length),
    isTicked: ticks.isTicked,
    put,
    drop,
    toggle: (row: Row) => tick(row, !ticks.isTicked(row)),
    tickAll: (isOn: boolean) => receivable.value.forEach(row => tick(row, isOn)),
  }
}

export type BillChoice<Row extends OpenBill> = ReturnType<typeof useBillChoice<Row>>
