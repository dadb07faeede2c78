import type { Right, Role } from './rights'
import type { Member } from './world'
import { idOf } from '../kit/make'
import { rightsOfRole } from './rights'

interface OperatorRole {
  rights: Right[]
  /** The job of users with this role, for all that depends on the job and not on a right. */
  job?: Role
}

const as = (job: Role): OperatorRole => ({ job, rights: rightsOfRole(job) })

const without = (job: Role, denied: Right): OperatorRole => ({ job, rights: rightsOfRole(job).filter(right => right !== denied) })

function partly(...beginnings: string[]): OperatorRole {
  return { rights: rightsOfRole('salesman').filter(right => beginnings.some(start => right.startsWith(start))) }
}

const rolesByName = {
  业务员: as('salesman'),
  订货员: without('salesman', 'bill:receipt:active'),
  销售: partly('bill:sale:', 'bsd:customer:query'),
  销售经理: { rights: [...rightsOfRole('salesman'), 'bill:sale:examine', 'visit:manage', 'report:saling:detail:query'] },
  仓管员: { rights: rightsOfRole('clerk') },
  开单员: { job: 'clerk', rights: [...rightsOfRole('clerk'), 'bill:sale:query', 'bill:sale:save', 'bsd:customer:query'] },
  仓库主管: as('keeper'),
  采购员: as('buyer'),
  司机: as('driver'),
  送货员: without('driver', 'bill:sale:examine'),
  出纳: as('cashier'),
  配送员: partly('delivery:'),
  财务: partly('bill:receipt:', 'bill:advance:', 'bill:fee:'),
  促销员: partly('visit:'),
} satisfies Record<string, OperatorRole>

export type RoleName = keyof typeof rolesByName

export const operatorRoles = Object.keys(rolesByName).map(roleName => ({ id: idOf('role', roleName), roleName: roleName as RoleName, isStop: roleName === '促销员' }))

const JOBS: Role[] = ['salesman', 'buyer', 'keeper', 'driver', 'cashier', 'clerk']

/** The job and rights of a member with these roles. If none of them names a job, he is a salesman if he may save sales, else a clerk. */
export function jobAndRightsOf(roleNames: RoleName[]): Pick<Member, 'role' | 'granted' | 'denied'> {
  const held = roleNames.map((name): OperatorRole => rolesByName[name])
  const granted = held.flatMap(({ rights }) => rights)
  const role = JOBS.find(job => held.some(role => role.job === job)) ?? (granted.includes('bill:sale:save') ? 'salesman' : 'clerk')
  return { role, granted, denied: rightsOfRole(role).filter(right => !granted.includes(right)) }
}
