import type { StoredOperator } from './operatorFormStorage'
import type { Choosable } from '@/composables/selector/params'
import { getEmployeeById } from '@/api/employee'
import { getRoleList } from '@/api/role'

/** The roles that can be given. */
export async function getRoleOptions(): Promise<Choosable[]> {
  const roles = await getRoleList({ pageNo: 1, pageSize: 99999 })
  return Array.isArray(roles) ? roles.filter(({ isStop }) => !isStop).map(({ id, roleName }) => ({ id, name: roleName })) : []
}

/** The present name of the linked employee. If he can't be read, the request layer shows the failure, and the stored name stays. */
export async function employeeNameOf({ employeeId, employeeName, name }: StoredOperator): Promise<string | undefined> {
  if (!employeeId)
    return employeeName
  const employee = await getEmployeeById({ id: employeeId }).catch(failure => console.warn('employee', failure))
  return employee?.name ?? employeeName ?? name
}
