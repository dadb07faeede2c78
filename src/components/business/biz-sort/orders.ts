import type { Order } from '@/common/utils/request'
import type { SortColumn, SortOption } from '@/composables/selector/list'

/** The order that the server gives a list by itself. Ready-made orders may have an option of their own for it, with the same id. */
const UNSORTED: SortOption = { id: '默认', name: '默认' }

/** Two options for each column: ascending and descending. */
export function ordersBy(columns: SortColumn[]): SortOption[] {
  return columns.flatMap(column => [true, false].map((asc) => {
    const name = column.text + (asc ? '升序' : '降序')
    return { ...column, id: name, name, asc }
  }))
}

export function withUnsorted(options: SortOption[]): SortOption[] {
  return [UNSORTED, ...options]
}

/** The option that matches the list's present order. */
export function optionOf(order: Partial<Order> | undefined, options: SortOption[]): SortOption | undefined {
  return order
    ? options.find(({ column, asc }) => column === order.column && asc === order.asc)
    : options.find(({ id }) => id === UNSORTED.id)
}
