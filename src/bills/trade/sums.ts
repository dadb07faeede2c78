import type { Num } from '@/api/bill'

/** A row of the sums below a bill's header. */
export interface Sum {
  /** A page lets the user edit fees and the odd amount. */
  is: 'plain' | 'returned' | 'fees' | 'odd' | 'due'
  label: string
  amount: Num
}
