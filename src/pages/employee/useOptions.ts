import type { RecordFilter } from '@/api/lists'
import type { Page } from '@/common/utils/request'
import type { Choosable } from '@/composables/selector/params'
import { shallowReactive } from 'vue'
import { getEmployeePostList } from '@/api/employee'
import { getWarehouseList } from '@/api/warehouse'
import { useLatest } from '@/composables/useLatest'

interface EmployeeOptions {
  posts: Choosable[]
  warehouses: Choosable[]
}

const optionsOf = (page: Page<Choosable> | null) => (page?.records ?? []).map(({ id, name }) => ({ id, name }))

/** The posts and the warehouses that an employee can have, read one after the other. */
export function useOptions(warehouseFilter: RecordFilter) {
  const options = shallowReactive<EmployeeOptions>({ posts: [], warehouses: [] })
  const { ask } = useLatest()

  async function load(): Promise<boolean> {
    const getPosts = () => getEmployeePostList({ data: {}, page: { current: 1, size: 99, total: 0 } })
    const getWarehouses = () => getWarehouseList({ data: warehouseFilter, page: { current: 1, size: 9999, total: 0 } }, { hasAll: false })
    return await ask(getPosts, page => options.posts = optionsOf(page))
      && ask(getWarehouses, page => options.warehouses = optionsOf(page))
  }

  return { options, load }
}
