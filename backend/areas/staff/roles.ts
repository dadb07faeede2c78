import type { Right } from '../../system/rights'
import type { Member } from '../../system/world'
import { idOf } from '../../kit/make'
import { rightsOfRole } from '../../system/rights'

const ofSalesman = (...beginnings: string[]) => rightsOfRole('salesman').filter(right => beginnings.some(start => right.startsWith(start)))

/** What an operator can be given. */
const rightsByRole: Record<string, () => Right[]> = {
  业务员: () => rightsOfRole('salesman'),
  销售: () => ofSalesman('bill:sale:', 'bsd:customer:query'),
  销售经理: () => [...rightsOfRole('salesman'), 'bill:sale:examine', 'visit:manage', 'report:saling:detail:query'],
  仓管员: () => rightsOfRole('clerk'),
  配送员: () => ofSalesman('delivery:'),
  财务: () => ofSalesman('bill:receipt:', 'bill:advance:', 'bill:fee:'),
  促销员: () => ofSalesman('visit:'),
}

export const operatorRoles = Object.keys(rightsByRole).map(roleName => ({ id: idOf('role', roleName), roleName, isStop: roleName === '促销员' }))

/** Exactly the rights of these roles. Whoever sells is treated as a salesman otherwise, anybody else as a clerk. */
export function standingOf(roleNames: string[]): Pick<Member, 'role' | 'granted' | 'denied'> {
  const granted = roleNames.flatMap(name => rightsByRole[name]())
  const role = granted.includes('bill:sale:save') ? 'salesman' : 'clerk'
  return { role, granted, denied: rightsOfRole(role).filter(right => !granted.includes(right)) }
}
