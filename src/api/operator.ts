import type { RecordFilter } from './lists'
import type { Page, PageQuery } from '@/common/utils/request'
import { request } from '@/common/utils/request'

/** The login of an employee. */
export interface Operator {
  id: string
  userId: string
  code: string
  name: string
  phone: string
  isStop: boolean
  employeeId?: string
}

export function getOpratorList(query: PageQuery<RecordFilter>) {
  return request<Page<Operator>>({ url: 'sys/operator/listPage', method: 'POST', data: query })
}
