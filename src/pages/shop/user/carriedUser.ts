import type { ShopUser } from '@/api/shopUser'
import { storage } from '@/common/utils/storage'
import { ofTab } from '@/platform/tab-storage'

const KEY = ofTab('_shopUserDetail')

/** Tells the detail page whom it shows. His password isn't stored. */
export function carryUser({ Pwd, ...user }: ShopUser): void {
  storage.set(KEY, user)
}

export const carriedUser = () => storage.get<ShopUser>(KEY)

export function dropCarried(): void {
  storage.remove(KEY)
}
