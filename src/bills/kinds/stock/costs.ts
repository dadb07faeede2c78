import type { Num } from '@/api/bill'
import { useUserStore } from '@/store/user'

/** Only some users may see what goods have cost. */
export function seesCosts(): boolean {
  return useUserStore().seesCosts
}

export function costText(amount: Num | null | undefined, hidden = '*'): Num {
  return seesCosts() ? amount ?? 0 : hidden
}
