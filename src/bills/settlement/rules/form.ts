import type { Section, Settled, SettlementForm, SettlementSpec, Typed } from '../types'
import type { Num, PaymentLine } from '@/api/bill'
import { isEqual } from 'es-toolkit'
import { calc } from '@/common/utils/calc'
import { figure } from '../../lines/calculation'
import { isBlank, isGiven, totalOf } from './amounts'
import { USUAL_PERIOD, withoutDebt } from './debt'
import { unitOf } from './offset'
import { amountText, balanceText } from './texts'

/** `paymentType` of money in an account, the same for all kinds of bills. */
const FUND = 0
/** The app's own `paymentType` for the odd amount that is let off. It counts as paid, but is never sent as a payment line. */
const ERASED = -1

export function emptyRow(paymentType = FUND): PaymentLine {
  return { paymentType, paymentAmount: '' }
}

/** The stored lines, each in the section where the user can change it. What no section has room for is carried along as it is. */
export function restore(lines: PaymentLine[], sections: Section[], spec: Pick<SettlementSpec, 'restCode'>, odd: Num = ''): SettlementForm {
  const carried = withoutDebt(lines, spec)

  function take(code: number, isSingle = false): PaymentLine[] {
    const ofType = carried.filter(({ paymentType }) => paymentType === code)
    const taken = isSingle ? ofType.slice(0, 1) : ofType
    taken.forEach(line => carried.splice(carried.indexOf(line), 1))
    return taken
  }

  const orEmpty = (rows: PaymentLine[], code: number) => rows.length ? rows : [emptyRow(code)]

  function rowsOf(section: Section): PaymentLine[] {
    switch (section.is) {
      case 'fund': return orEmpty(take(FUND), FUND)
      case 'advance':
      case 'person': return orEmpty(take(section.code, true), section.code)
      case 'offset': return take(section.offset.code).map(row => ({ ...row, offsetAmount: row.paymentAmount }))
      case 'deposit': return orEmpty(take(section.code, true), section.code).map(row => ({ ...row, accountingPeriodDays: row.accountingPeriodDays ?? USUAL_PERIOD }))
      case 'hang': return take(section.code, true)
      case 'erase': return [{ ...emptyRow(ERASED), paymentAmount: figure(odd) || '' }]
    }
  }

  return { parts: sections.map(rowsOf).map(rows => ({ rows, unit: unitOf(rows) })), carried }
}

/** All that stands in the form, also rows that are only half filled in. */
export function rowsIn({ parts, carried }: SettlementForm): PaymentLine[] {
  return [...parts.flatMap(({ rows }) => rows), ...carried]
}

/** The payment lines of the form, without what stays on account. */
export function paymentLinesOf({ parts, carried }: SettlementForm): PaymentLine[] {
  const entered = parts.flatMap(({ rows }) => rows).filter(({ paymentType, paymentAmount }) => paymentType !== ERASED && isGiven(paymentAmount))
  return [
    ...entered.map(line => ({ ...line, paymentAmount: figure(line.paymentAmount) })),
    ...carried,
  ]
}

/** The odd amount that was entered in the form. 0 if the form has no "erase" section. */
export function erasedIn({ parts }: SettlementForm): number {
  return totalOf(parts.flatMap(({ rows }) => rows).filter(({ paymentType }) => paymentType === ERASED))
}

type Field = 'account' | 'amount' | 'person' | 'days'

type Flaws = { [field in Field]?: string }

function fundFlaws(row: PaymentLine, rows: PaymentLine[], { missing, unique }: Extract<Section, { is: 'fund' }>): Flaws {
  const { fundAccountId, paymentAmount, acctAttr } = row
  if (!fundAccountId)
    return isGiven(paymentAmount) ? { account: missing } : {}
  const isTwice = unique && !acctAttr && rows.filter(other => other.fundAccountId === fundAccountId).length > 1
  return {
    account: isTwice ? '账户不能相同' : '',
    amount: isBlank(paymentAmount) ? '请输入金额' : acctAttr && figure(paymentAmount) <= 0 ? '金额必须大于0' : '',
  }
}

function personFlaws(row: PaymentLine, { fields: [id] }: Extract<Section, { is: 'person' }>): Flaws {
  const isPaid = isGiven(row.paymentAmount)
  if (isPaid === Boolean(row[id]))
    return {}
  return isPaid ? { person: '请选择业务员' } : { amount: '请输入代收金额' }
}

function depositFlaws({ paymentAmount, accountingPeriodDays: days }: PaymentLine): Flaws {
  if (days === undefined)
    return isGiven(paymentAmount) ? { days: '请输入账期' } : {}
  return Number.isInteger(days) && days >= 0 ? {} : { days: '请输入大于等于0的整数' }
}

/** What the rows of a section add to the total. */
function countedRows({ rows }: SettlementForm['parts'][number], section: Section): Pick<PaymentLine, 'paymentAmount'>[] {
  if (section.is === 'hang')
    return []
  return section.is === 'advance' && section.isSubtracted ? rows.map(row => ({ paymentAmount: -figure(row.paymentAmount) })) : rows
}

/** Adds a line for the unpaid rest, which the company then owes to the chosen dealing unit. */
function withHung(form: SettlementForm, sections: Section[], paymentAmount: number): SettlementForm {
  const parts = form.parts.map(({ rows, unit }, index) => {
    const section = sections[index]
    if (section.is !== 'hang')
      return { rows, unit }
    return { unit, rows: unit ? [{ paymentType: section.code, paymentAmount, otherCompanyId: unit.id, otherCompanyName: unit.name }] : [] }
  })
  return { ...form, parts }
}

interface Surroundings {
  /** The amount that the bill asks for. */
  due: number
  /** The payment lines as they were saved. An account's or a salesman's row isn't checked as long as it equals its saved line. */
  stored?: PaymentLine[]
  /** By section, the balance that can be used there. Undefined if the section has none, or as long as it isn't known. */
  balances?: Typed[]
}

/** Works out what the form pays and what is left to pay, and finds the errors in it. */
export function settle<Out>(form: SettlementForm, sections: Section[], spec: SettlementSpec<Out>, { due, stored = [], balances = [] }: Surroundings): Settled<Out> {
  const isStored = (row: PaymentLine) => Boolean(row.id) && stored.some(line => isEqual(line, row))

  function flawsOf(row: PaymentLine, index: number): Flaws {
    const section = sections[index]
    switch (section.is) {
      case 'fund': return isStored(row) ? {} : fundFlaws(row, form.parts[index].rows, section)
      case 'person': return isStored(row) ? {} : personFlaws(row, section)
      case 'advance': return section.balance ? { amount: balanceText(row.paymentAmount, balances[index], section.balance) } : {}
      case 'deposit': return depositFlaws(row)
      default: return {}
    }
  }

  const paid = totalOf([...form.parts.flatMap((part, index) => countedRows(part, sections[index])), ...form.carried])
  const rest = calc(due).minus(paid).to2()
  const total = sections.some(({ is }) => is === 'hang') ? due : paid
  return {
    total,
    rest,
    boundText: amountText(total, due, spec),
    errors: form.parts.flatMap(({ rows }, section) => rows.flatMap((row, index) =>
      Object.entries(flawsOf(row, section)).flatMap(([field, text]) =>
        text ? { section, field: `${index}.${field}`, text } : []))),
    out: spec.out(withHung(form, sections, rest), sections, total),
  }
}
