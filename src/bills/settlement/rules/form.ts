import type { Section, Settled, SettlementForm, SettlementSpec, Typed } from '../types'
import type { Num, PaymentLine } from '@/api/bill'
import { isEqual } from 'es-toolkit'
import { figure } from '../../lines/calculation'
import { isBlank, isGiven, totalOf } from './amounts'
import { withoutDebt } from './debt'
import { unitOf } from './offset'
import { amountText, balanceText } from './texts'

/** `paymentType` of money in an account, the same for all kinds of bills. */
const FUND = 0
/** An amount that is let off: counted, but no payment line. */
const ERASED = -1

export function emptyRow(paymentType = FUND): PaymentLine {
  return { paymentType, paymentAmount: '' }
}

/** The stored lines, each where the user can change it. A section for one line leaves further ones alone. */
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
      case 'offset': return take(section.offset.code)
      case 'erase': return [{ ...emptyRow(ERASED), paymentAmount: figure(odd) || '' }]
    }
  }

  return { parts: sections.map(rowsOf).map(rows => ({ rows, unit: unitOf(rows) })), carried }
}

/** The payment lines that the form comes to, without what stays on account. */
export function linesOf({ parts, carried }: SettlementForm): PaymentLine[] {
  const entered = parts.flatMap(({ rows }) => rows).filter(({ paymentType, paymentAmount }) => paymentType !== ERASED && isGiven(paymentAmount))
  return [
    ...entered.map(line => ({ ...line, paymentAmount: figure(line.paymentAmount) })),
    ...carried,
  ]
}

/** The odd amount that is let off in the form itself. */
export function erasedIn({ parts }: SettlementForm): number {
  return totalOf(parts.flatMap(({ rows }) => rows).filter(({ paymentType }) => paymentType === ERASED))
}

type Field = 'account' | 'amount' | 'person'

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

interface Surroundings {
  /** The amount that the bill asks for. */
  due: number
  /** Nobody is asked to mend what was stored like this. */
  stored?: PaymentLine[]
  /** What can be used in each section that draws on a balance; nothing while it isn't known. */
  balances?: Typed[]
}

/** What the form comes to, and what keeps it from being taken. */
export function settle<Out>(form: SettlementForm, sections: Section[], spec: SettlementSpec<Out>, { due, stored = [], balances = [] }: Surroundings): Settled<Out> {
  const isStored = (row: PaymentLine) => stored.some(line => isEqual(line, row))

  function flawsOf(row: PaymentLine, index: number): Flaws {
    const section = sections[index]
    switch (section.is) {
      case 'fund': return isStored(row) ? {} : fundFlaws(row, form.parts[index].rows, section)
      case 'person': return isStored(row) ? {} : personFlaws(row, section)
      case 'advance': return section.balance ? { amount: balanceText(row.paymentAmount, balances[index], section.balance) } : {}
      default: return {}
    }
  }

  const total = totalOf([...form.parts.flatMap(({ rows }) => rows), ...form.carried])
  return {
    total,
    boundText: amountText(total, due, spec),
    errors: form.parts.flatMap(({ rows }, section) => rows.flatMap((row, index) =>
      Object.entries(flawsOf(row, section)).flatMap(([field, text]) =>
        text ? { section, field: `${index}.${field}`, text } : []))),
    out: spec.out(form, sections, total),
  }
}
