import type { User } from '../types'
import { getPerms } from './auth'

/** Whether the user holds a permission key, or at least one of several. */
export function hasPermission(keys: string | string[] = []): boolean {
  const wanted = Array.isArray(keys) ? keys : [keys]
  return getPerms().some(({ action }) => wanted.includes(action))
}

/** Whether the user is the tenant's manager. */
export const isManager = (user?: Partial<User>): boolean => String(user?.isManager) === '100'
