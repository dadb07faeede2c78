import type { EmployeeFilter } from '@/api/employee'
import type { Order } from '@/common/utils/request'
import type { Option } from '@/composables/records/fields'
import type { Choosable } from '@/composables/selector/params'
import type { HandOver } from '@/composables/useHandOver'
import { idsIfAny } from '@/common/utils/ids'
import { onlyChoice } from '@/composables/records/panels'

interface Conditions {
  deptValue: (Choosable & { fullPath: string })[]
  postIds: Choosable[]
  defaultWarehouseIds: Choosable[]
  status: Option[]
  sex: Option[]
}

export interface ListFilter extends Conditions {
  keywords: string
  sortValue: Order[]
}

export const FILTER_PAGE: HandOver<ListFilter, Conditions> = { page: '/pages/employee/screen/screen', key: 'employeeScreen', event: 'screenGetData' }

export const noConditions = (): Conditions => ({ deptValue: [], postIds: [], defaultWarehouseIds: [], status: [], sex: [] })

export function employeeQuestion(filter: ListFilter): EmployeeFilter {
  return {
    keywords: filter.keywords,
    status: onlyChoice(filter.status) ?? undefined,
    sex: onlyChoice<string>(filter.sex) ?? undefined,
    postIds: idsIfAny(filter.postIds),
    defaultWarehouseIds: idsIfAny(filter.defaultWarehouseIds),
    fullIdPath: filter.deptValue[0]?.fullPath,
  }
}
