import type { Permissions } from '../core/permissions'
import type { PaidOnline } from '../settlement/cancelPayment'
import type { Place } from './place'
import type { Bill, OffsetBill, PaymentLine } from '@/api/bill'
import type { BusiSetup } from '@/common/types'
import { ENDED_STATES, STATES } from '../core/actions'
import { totalOf } from '../settlement/rules/amounts'
import { unpaidOf, withoutDebt } from '../settlement/rules/debt'
import { isAwaited } from '../settlement/rules/payStatus'

/** The summary of what was paid, on the pages of a bill. */
export interface CardSpec {
  /** Whether this page shows the card. Not for a bill from a prepaid order, say: that isn't paid by itself. Always, when left out. */
  isShown?: (bill: Bill, place: Place) => boolean
  /** What the paid amount is called, if not "已选结算金额". */
  label?: string
  /** How the card names and works out the unpaid rest. Left out if it shows only what was paid. */
  rest?: { label: string, due: (bill: Bill) => number }
  /** `paymentType` of the line that holds this rest: the card skips it, and works the rest out itself. */
  restCode?: number
  /** By `paymentType`, the mark of a line and what it is called. */
  names: Record<number, [tag: string, name: string | ((line: PaymentLine, bill: Bill) => string | undefined)] | undefined>
  /** The mark of any other line. */
  otherTag: string
  /** Payment types whose lines are shown as one row. It unfolds into the open bills from `bills` or, if there are none, into the lines. */
  groups: { code: number, bills: (bill: Bill) => OffsetBill[] | undefined }[]
  /** Left out for types of bills that are never paid online. */
  online?: PaidOnline
  /** Whether the user can go and settle the bill. */
  button?: (card: { bill: Bill, editable: boolean, strict: boolean, isAdd: boolean, rights: Permissions, setup: BusiSetup | undefined }) => boolean
}

interface CardRow {
  tag: string
  name: string
  line: PaymentLine
}

interface CardGroup {
  code: number
  tag: string
  name: string
  amount: number
  /** The dealing unit whose bills they are. */
  unit?: string
  bills: OffsetBill[]
}

export interface Card {
  settled: number
  /** The unpaid rest. */
  rest: number
  rows: CardRow[]
  groups: CardGroup[]
}

/** How a bill is paid, the ways in the order of their codes. */
export function cardOf(spec: CardSpec, bill: Bill): Card {
  const lines = withoutDebt(bill.billPayment ?? [], spec).sort((a, b) => a.paymentType - b.paymentType)

  function named(line: PaymentLine): CardRow {
    const [tag, name] = spec.names[line.paymentType] ?? [spec.otherTag, '']
    return { tag, name: (typeof name === 'string' ? name : name(line, bill)) ?? '', line }
  }

  return {
    settled: totalOf(lines),
    rest: spec.rest ? unpaidOf(lines, spec.rest.due(bill), spec) : 0,
    rows: lines.filter(({ paymentType }) => spec.groups.every(({ code }) => code !== paymentType)).map(named),
    groups: spec.groups.flatMap(({ code, bills }) => {
      const gathered = lines.filter(({ paymentType }) => paymentType === code)
      if (!gathered.length)
        return []
      const { tag, name } = named(gathered[0])
      const offsetBills = bills(bill) ?? []
      return { code, tag, name, amount: totalOf(gathered), unit: gathered[0].otherCompanyName, bills: offsetBills.length ? offsetBills : gathered }
    }),
  }
}

/** Whether more is paid than is due, as after goods were removed. Then no payment code is shown: the customer would pay the old amount. */
export function isPaidTooMuch(spec: CardSpec, bill: Bill): boolean {
  return cardOf(spec, bill).rest < 0
}

/** The states in which a bill can't be paid online any more. */
const CLOSED = [STATES.VALID.code, ...ENDED_STATES]

/** Whether the customer can be shown a code for this line. */
export function isPayable({ billState }: Pick<Bill, 'billState'>, line: PaymentLine): boolean {
  return Boolean(line.id) && isAwaited(line) && !CLOSED.includes(billState)
}
