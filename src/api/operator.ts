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
  employeeName?: string
  departmentName?: string
  /** Names of his roles, joined by commas. */
  roleName?: string
  remarks?: string
  /** 100 for the tenant's administrator; a number or its text. */
  userType?: number | string
  /** It is the login of the user who asks. */
  isSelf?: boolean
  isOnlineChs?: string
  /** "APP" or "PC". */
  lastOperateClient?: string
  lastLoginTime?: string
  lastOperateAddr?: string
  lastOperateIp?: string
}

export interface OperatorSave {
  id: string
  employeeId?: string
  phone: string
  isNeedSmsCode: boolean
  /** Here it is the SMS code, not the operator's number. */
  code?: string
  identificationCode?: string
  roleList?: { id: string, name: string }[]
  remarks?: string
}

export interface LogEntry {
  createTime: string
  createName: string
  title: string
}

export function getOpratorList(query: PageQuery<RecordFilter>) {
  return request<Page<Operator>>({ url: 'sys/operator/listPage', method: 'POST', data: query })
}

/** The id of a new operator. */
export function create() {
  return request<{ id: string } | null>({ url: 'sys/operator/create' })
}

export function save(operator: OperatorSave) {
  return request({ url: 'sys/operator/save', method: 'POST', data: operator })
}

export function stop(change: { id: string, isStop: boolean }) {
  return request({ url: 'sys/operator/isstop', method: 'POST', data: change })
}

export function deleteOperator(query: { id: string }) {
  return request({ url: 'sys/operator/delete', data: query })
}

export function getLog(query: { id: string }) {
  return request<LogEntry[] | null>({ url: 'sys/operator/log', data: query })
}

/** Links the administrator to another employee, from his next entry into the app on. */
export function setMangerRelationEmployee(query: { employeeId: string }) {
  return request({ url: 'sys/operator/manger/relation/employee', data: query })
}
