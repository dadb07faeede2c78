import type { ListOptions, RecordFilter } from './lists'
import type { Page, PageQuery } from '@/common/utils/request'
import { request } from '@/common/utils/request'
import { withAll } from './lists'

export interface Employee {
  id: string
  code: string
  name: string
  isStop: boolean
  departmentId: string
  departmentName: string
  /** Names of his posts, joined by commas. */
  postName: string
  phone?: string
  sex?: string
  defaultWarehouseId?: string
  warehouseName?: string
  /** JSON text of his photo, or empty. */
  iconPath?: string
}

export interface EmployeeFilter extends RecordFilter {
  /** "2" delivers, "3" drives. */
  postIds?: string[]
  defaultWarehouseIds?: string[]
  sex?: string
  /** `fullPath` of a department. */
  fullIdPath?: string
  /** Only those without a login. */
  isExcludeOperator?: boolean
  queryByViewOtherSalemanDebt?: boolean
}

export function getEmployeeList(query: PageQuery<EmployeeFilter>, options: ListOptions = {}) {
  return request<Page<Employee>>({ url: withAll('employee/listPage', options), method: 'POST', data: query })
}
