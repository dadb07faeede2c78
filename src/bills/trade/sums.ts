import type { Num } from '@/api/bill'

/** A row of the sums below a bill's header. */
export interface Sum {
  /** Which sum it is. Fees and the odd amount can be edited on some pages. */
  is: 'plain' | 'returned' | 'fees' | 'odd' | 'due'
  label: string
  amount: Num
}
