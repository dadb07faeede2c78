import type { Right, Role } from '../../system/rights'
import type { Member } from '../../system/world'
import { idOf } from '../../kit/make'
import { rightsOfRole, roles } from '../../system/rights'

const ofSalesman = (...beginnings: string[]) => rightsOfRole('salesman').filter(right => beginnings.some(start => right.startsWith(start)))

/** What an operator can be given. */
const rightsByRole: Record<string, () => Right[]> = {
  业务员: () => rightsOfRole('salesman'),
  销售: () => ofSalesman('bill:sale:', 'bsd:customer:query'),
  销售经理: () => [...rightsOfRole('salesman'), 'bill:sale:examine', 'visit:manage', 'report:saling:detail:query'],
  仓管员: () => rightsOfRole('clerk'),
  仓库主管: () => rightsOfRole('keeper'),
  采购员: () => rightsOfRole('buyer'),
  司机: () => rightsOfRole('driver'),
  出纳: () => rightsOfRole('cashier'),
  配送员: () => ofSalesman('delivery:'),
  财务: () => ofSalesman('bill:receipt:', 'bill:advance:', 'bill:fee:'),
  促销员: () => ofSalesman('visit:'),
}

export const operatorRoles = Object.keys(rightsByRole).map(roleName => ({ id: idOf('role', roleName), roleName, isStop: roleName === '促销员' }))

const JOBS: Role[] = ['salesman', 'buyer', 'keeper', 'driver', 'cashier']

/** Exactly the rights of these roles. Without the role of a job, whoever sells is treated as a salesman otherwise, anybody else as a clerk. */
export function standingOf(roleNames: string[]): Pick<Member, 'role' | 'granted' | 'denied'> {
  const granted = roleNames.flatMap(name => rightsByRole[name]())
  const role = JOBS.find(job => roleNames.includes(roles[job].name)) ?? (granted.includes('bill:sale:save') ? 'salesman' : 'clerk')
  return { role, granted, denied: rightsOfRole(role).filter(right => !granted.includes(right)) }
}
