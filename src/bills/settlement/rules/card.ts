import type { CardSpec } from '../types'
import type { Bill, OffsetBill, PaymentLine } from '@/api/bill'
import { STATES } from '../../core/actions'
import { totalOf } from './amounts'
import { restOf, withoutDebt } from './debt'
import { isAwaited } from './payStatus'

export interface CardRow {
  tag: string
  name: string
  line: PaymentLine
}

export interface CardGroup {
  code: number
  tag: string
  name: string
  amount: number
  bills: OffsetBill[]
}

export interface Card {
  settled: number
  /** What stays on account. */
  rest: number
  rows: CardRow[]
  groups: CardGroup[]
}

/** How a bill is paid, the ways in the order of their codes. */
export function cardOf(spec: CardSpec, bill: Bill): Card {
  const lines = withoutDebt(bill.billPayment ?? [], spec).sort((a, b) => a.paymentType - b.paymentType)
  const offsetBills = bill.paymentDetail?.rebates ?? []

  function named(line: PaymentLine): CardRow {
    const [tag, name] = spec.names[line.paymentType] ?? [spec.otherTag, '']
    return { tag, name: (typeof name === 'string' ? name : name(line)) ?? '', line }
  }

  return {
    settled: totalOf(lines),
    rest: spec.rest ? restOf(lines, spec.rest.due(bill), spec) : 0,
    rows: lines.filter(({ paymentType }) => !spec.groups.includes(paymentType)).map(named),
    groups: spec.groups.flatMap((code) => {
      const gathered = lines.filter(({ paymentType }) => paymentType === code)
      if (!gathered.length)
        return []
      const { tag, name } = named(gathered[0])
      return { code, tag, name, amount: totalOf(gathered), bills: offsetBills.length ? offsetBills : gathered }
    }),
  }
}

/** Nobody pays for such a bill online any more. */
const CLOSED = [STATES.VALID, STATES.WRITEOFF, STATES.WOBILL, STATES.INVALID].map(({ code }) => code)

/** Whether the customer can be shown a code for this line. */
export function isPayable({ billState }: Pick<Bill, 'billState'>, line: PaymentLine): boolean {
  return Boolean(line.id) && isAwaited(line) && !CLOSED.includes(billState)
}
