import type { BillKind } from '../core/types'
import { sale } from './sale/kind'

const KINDS = [sale]

/** The kind of bill with that category; nothing for one that the app doesn't make yet. */
export function kindOf(catId: number | string): BillKind | undefined {
  return KINDS.find(({ cat }) => cat.id === Number(catId))
}
