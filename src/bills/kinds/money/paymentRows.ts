import type { Num } from '@/api/bill'

/** One way in which a money bill is paid, as its pages show it. */
export interface PaymentRow {
  /** One character. */
  tag: string
  name?: string
  /** In small type under the name. */
  note?: string
  amount?: Num
  /** The bills that took the place of money. */
  bills?: { billNo?: string, amount?: Num }[]
}
