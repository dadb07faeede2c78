import type { Right, Role } from './rights'
import type { Tenant } from './tenants'
import { Buffer } from 'node:buffer'
import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto'
import { idOf } from '../kit/make'
import { jobAndRightsOf } from './roles'
import { sampleTenants } from './tenants'
import { sampleUsers } from './users'

export interface User {
  userId: string
  phone: string
  name: string
  /** A new operator has none until he sets one. */
  password?: string
  /** A cancelled account keeps its running login, but can't log in again. */
  isCancelled: boolean
}

/** A user's place in one tenant. */
export interface Member {
  user: User
  tenant: Tenant
  /** Empty for an administrator who is linked to nobody. */
  employeeId: string
  role: Role
  /** Where his rights differ from those of his role. */
  granted: Right[]
  denied: Right[]
  isStopped: boolean
  /** The user lets the app report where he is. */
  enableEmployeeMap: boolean
}

/** The root of all data of one running back end. What else a tenant or a member has is found through `belongingTo`. */
export interface World {
  users: User[]
  tenants: Tenant[]
  members: Member[]
}

export function hashPassword(password: string): string {
  const salt = randomBytes(16).toString('hex')
  return `${salt}:${scryptSync(password, salt, 32).toString('hex')}`
}

export function isPassword(user: User, password: string): boolean {
  if (!user.password)
    return false
  const [salt, hash] = user.password.split(':')
  return timingSafeEqual(scryptSync(password, salt, 32), Buffer.from(hash, 'hex'))
}

// Hashing is slow on purpose; once is enough for logins that share their sample password.
const sampleHashes = new Map<string, string>()

function sampleHash(password: string): string {
  const hash = sampleHashes.get(password) ?? hashPassword(password)
  sampleHashes.set(password, hash)
  return hash
}

export function createWorld(): World {
  const tenants = sampleTenants()
  const users: User[] = []
  const members: Member[] = []
  for (const { phone, password, name, places } of sampleUsers()) {
    const user = { userId: idOf('user', phone), phone, name, password: sampleHash(password), isCancelled: false }
    users.push(user)
    for (const place of places) {
      members.push({
        user,
        tenant: tenants.find(tenant => tenant.name === place.tenant)!,
        employeeId: idOf('employee', place.tenant, name),
        ...place.roleName ? jobAndRightsOf([place.roleName]) : { role: place.role, granted: [], denied: [] },
        isStopped: place.isStopped ?? false,
        enableEmployeeMap: false,
      })
    }
  }
  return { users, tenants, members }
}
