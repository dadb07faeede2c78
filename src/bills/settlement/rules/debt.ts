import type { SettlementSpec } from '../types'
import type { Num, PaymentLine } from '@/api/bill'
import { calc } from '@/common/utils/calc'
import { isBlank, totalOf } from './amounts'

type RestSpec = Pick<SettlementSpec, 'restCode'>

/** Days that a customer has to pay, unless something else was agreed. */
export const USUAL_PERIOD = 30

/** Older bills store the code of a line as text. */
export function withNumericCodes(lines: PaymentLine[]): PaymentLine[] {
  return lines.map(line => ({ ...line, paymentType: Number(line.paymentType) }))
}

/** The lines that pay something: all but what stays on account. */
export function withoutDebt(lines: PaymentLine[], { restCode }: RestSpec): PaymentLine[] {
  return withNumericCodes(lines).filter(({ paymentType }) => paymentType !== restCode)
}

/** What the customer owes, and how long he may. */
export function debtOf(paymentAmount: number, { restCode }: Required<RestSpec>, days?: number | null): PaymentLine {
  return { paymentType: restCode, paymentAmount, accountingPeriodDays: days ?? USUAL_PERIOD }
}

/** The credit period that was agreed for what stays on account. */
export function periodOf(lines: PaymentLine[], { restCode }: RestSpec): number {
  return lines.find(({ paymentType }) => Number(paymentType) === restCode)?.accountingPeriodDays ?? USUAL_PERIOD
}

/** What of the amount due is still to be paid. */
export function unpaidOf(lines: PaymentLine[], due: number, spec: RestSpec): number {
  return calc(due).minus(totalOf(withoutDebt(lines, spec))).to2()
}

/**
 * The payments, and one line for the rest that stays on account: together they come to the amount due.
 * That line replaces those of earlier attempts, and keeps their credit period unless `days` says another.
 */
export function withDebt(lines: PaymentLine[], due: number, spec: Required<RestSpec>, days?: Num): PaymentLine[] {
  const paid = withoutDebt(lines, spec)
  const rest = unpaidOf(lines, due, spec)
  return rest ? [...paid, debtOf(rest, spec, isBlank(days) ? periodOf(lines, spec) : Number(days))] : paid
}
