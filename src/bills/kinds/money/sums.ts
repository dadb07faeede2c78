import type { Num } from '@/api/bill'
import { sumOf } from '../../lines/sum'

/** The exact sum of one field; a missing amount adds nothing. */
export function countData<Field extends string>(rows: readonly { [field in Field]?: Num }[] | undefined, field: Field): number {
  return sumOf((rows ?? []).map(row => row[field]))
}
