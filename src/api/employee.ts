import type { ListOptions, RecordFilter, Trail } from './lists'
import type { Finding, Page, PageQuery } from '@/common/utils/request'
import { request } from '@/common/utils/request'
import { withAll } from './lists'

export interface Employee extends Trail {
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

  postIds?: string[]
  postList?: Post[]
  idNumber?: string
  birthday?: string
  /** The name of the default warehouse as a save sends it; it is read as `warehouseName`. */
  defaultWarehouseName?: string
  vehicleSalesDefaultWarehouseId?: string
  vehicleSalesDefaultWarehouseName?: string
  address?: string
  remarks?: string
  /** Ids of files, joined by commas. */
  attachments?: string
}

interface Post {
  id: string
  name: string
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

export function getEmployeeById(query: { id: string }) {
  return request<Employee | null>({ url: 'employee/queryById', data: query })
}

export function getEmployeePostList(query: PageQuery<RecordFilter>) {
  return request<Page<Post> | null>({ url: 'employee/post/listPage', method: 'POST', data: query })
}

export function deleteEmployee(employees: Pick<Employee, 'id' | 'name'>[]) {
  return request<Finding[] | null>({ url: 'employee/delete', method: 'POST', data: employees })
}

/** The id of a new employee, and the number that the server proposes. */
export function create() {
  return request<Pick<Employee, 'id' | 'code'> | null>({ url: 'employee/create' })
}

/** Changes everything but `isStop`. */
export function save(employees: Partial<Employee>[]) {
  return request({ url: 'employee/save', method: 'POST', data: employees })
}

export function stop(change: { employeeIds: string[], isStop: boolean }) {
  return request({ url: 'employee/isstop', method: 'POST', data: change })
}
