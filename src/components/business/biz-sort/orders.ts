import type { Order } from '@/common/utils/request'
import type { SortColumn, SortOption } from '@/composables/selector/list'

/** The list's own order. Some ready-made orders have this id too. */
const UNSORTED: SortOption = { id: '默认', name: '默认' }

/** Each column sorts up and down. */
export function ordersBy(columns: SortColumn[]): SortOption[] {
  return columns.flatMap(column => [true, false].map((asc) => {
    const name = column.text + (asc ? '升序' : '降序')
    return { ...column, id: name, name, asc }
  }))
}

export function withUnsorted(options: SortOption[]): SortOption[] {
  return [UNSORTED, ...options]
}

/** The option that stands for the order that holds now. */
export function optionOf(order: Partial<Order> | undefined, options: SortOption[]): SortOption | undefined {
  return order
    ? options.find(({ column, asc }) => column === order.column && asc === order.asc)
    : options.find(({ id }) => id === UNSORTED.id)
}
