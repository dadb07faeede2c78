import type { ListOptions, RecordFilter } from './lists'
import type { Page, PageQuery } from '@/common/utils/request'
import { request } from '@/common/utils/request'

export interface Warehouse {
  id: string
  code: string
  name: string
  isStop: boolean
}

export function getWarehouseList(query: PageQuery<RecordFilter>, { hasAll }: ListOptions = { hasAll: true }) {
  return request<Page<Warehouse>>({ url: `warehouse/listPage?hasAll=${hasAll ? 1 : 0}`, method: 'POST', data: query })
}
