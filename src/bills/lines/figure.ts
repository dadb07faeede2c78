import type { Num } from '@/api/bill'

/** An empty or half-typed figure counts as the fallback. */
export function figure(value: Num | null | undefined, fallback = 0): number {
  return Number(value) || fallback
}
