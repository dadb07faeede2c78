import type { OwnerAnswer } from '@/api/picking'
import type { Write } from '@/composables/write'
import { modifyTask } from '@/api/picking'
import { getUserInfo } from '@/common/utils/auth'
import { areOwnedBy } from '../tasks'

const NO_EMPLOYEE = 1

export const NOT_AN_EMPLOYEE = '当前操作员没关联业务员'

/** Takes tasks for the user, unless one of them has an owner. */
export function takingTasks(ids: string[]): Pick<Write<OwnerAnswer>, 'send' | 'landed'> {
  const { employeeId, employeeName } = getUserInfo()?.user ?? {}
  const owners = ids.map(id => ({ id, seizeOrdersBy: employeeId, seizeOrdersName: employeeName }))
  return {
    send: () => modifyTask(owners, { forbidUpdate: true }),
    landed: employeeId ? areOwnedBy(ids, employeeId) : undefined,
  }
}

/** Why the server has refused: the user is nobody who could own a task, or these tasks have their owners. */
export function refusalOf({ result }: OwnerAnswer) {
  const entries = Array.isArray(result) ? result : []
  const isNoEmployee = Number(entries[0]?.errorType) === NO_EMPLOYEE
  return { isNoEmployee, owned: isNoEmployee ? [] : entries }
}

/** A task's code is its id, bare or wrapped. It is never read as a number: it would lose digits. */
export function taskIdOf(code: string): string {
  try {
    const { type, data } = JSON.parse(code.replace(/("data"\s*:\s*)(\d+)/, '$1"$2"'))
    return type === 'PICKING_TASK' ? String(data) : code
  }
  catch {
    return code
  }
}
