import type { ShopUser } from '@/api/shopUser'
import { storage } from '@/common/utils/storage'

const KEY = '_shopUserDetail'

/** The password goes from the list to the detail page in memory alone. */
let carried: Pick<ShopUser, 'id' | 'Pwd'> | undefined

export function carryUser({ Pwd, ...user }: ShopUser): void {
  storage.set(KEY, user)
  carried = { id: user.id, Pwd }
}

/** The password is there for the first who asks, and not after a restart. */
export function carriedUser(): { user?: ShopUser, password?: string } {
  const user = storage.get<ShopUser>(KEY)
  const password = carried?.id === user?.id ? carried?.Pwd : undefined
  carried = undefined
  return { user, password }
}

export function dropCarried(): void {
  storage.remove(KEY)
}
