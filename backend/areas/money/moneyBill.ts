import type { Action, Check, Stored } from '../../bills/billType'
import type { Place, Posting } from '../../ledger/ledger'
import type { Tenant } from '../../system/tenants'
import type { Num, PaymentLine } from '@/api/bill'
import type { MoneyBill } from '@/api/moneyModel'
import { omit } from 'es-toolkit'
import { withNames } from '../../bills/headers'
import { APPROVED, CANCELLED, DRAFT, EFFECTIVE, REVERSAL, REVERSED, SAVED, USUAL_STATES } from '../../bills/states'
import { ACTION, usualActions } from '../../bills/usualActions'
import { rounded, sumOf } from '../../kit/amounts'
import { now } from '../../kit/dates'
import { Refusal } from '../../kit/envelope'
import { ledgerOf, totalOf } from '../../ledger/ledger'
import { fundAccountsOf } from '../../master/funds'
import { employeesOf } from '../../master/staff'
import { dictText } from '../../system/dictionaries'

/** A stored money bill: it has the fields of the app's type `B`, and those of every stored bill. */
export type Kept<B extends MoneyBill> = Omit<Stored, keyof B> & Omit<B, keyof Stored> & Pick<Stored, keyof Stored & keyof B>

type AnyMoneyBill = Kept<MoneyBill>

/** Money bills aren't approved, except for fees: those have states of their own for it. */
export const MONEY_STATES = omit(USUAL_STATES, [APPROVED])

const CALL_IN = 34

/** `rights` is how the rights of the type begin. `effect` lets a bill take effect, and takes that back. */
export function moneyActions<B extends Stored>(rights: string, effect = `${rights}:save`) {
  const usual = usualActions<B>(rights, effect)
  return {
    new: { ...usual.new, screens: ['tbList', 'tbView', 'tbEdit'] },
    copy: { ...usual.copy, from: [SAVED, EFFECTIVE, REVERSED, CANCELLED], screens: ['tbView'] },
    save: { ...usual.save, from: [DRAFT, SAVED] },
    park: { ...usual.park, screens: ['tbAdd'] },
    callIn: { ...usual.park, code: CALL_IN, name: '调入', screens: ['tbAdd'] },
    cancel: { ...usual.cancel, screens: ['tbListRow', 'tbView'] },
    active: { ...usual.active, right: effect },
    inactive: { ...usual.inactive, screens: ['tbView'] },
    red: { ...usual.red, screens: ['tbView'] },
    read: usual.read,
  } satisfies Record<string, Action<B>>
}

/** The server numbers a bill when it is saved, and dates it when it takes effect. */
export const unnumbered = () => ({ billNo: '', businessTime: '', warehouseId: undefined })

export function withHeader<B extends AnyMoneyBill>(tenant: Tenant, bill: B, stateNames: Record<number, string> = {}): B {
  const { billState, businessTime, dataSourceType } = bill
  return {
    ...withNames(tenant, bill),
    businessTime: businessTime || (billState === EFFECTIVE ? now() : ''),
    billStateName: stateNames[billState] ?? dictText('bill_state', billState),
    dataSourceTypeName: dictText('saling_data_source_type', dataSourceType),
  }
}

/** Until it has a business time, a list finds a bill by the day of its making. */
export const dated = <B extends Stored>(bill: B): B => ({ ...bill, businessTime: bill.businessTime || bill.createTime })

/** A reversal has none of the history of its bill. */
export const NO_TRAIL = { updateName: undefined, updateTime: undefined, redName: undefined, redTime: undefined }

export const opposite = (amount?: Num) => 0 - Number(amount || 0)

export function reversedLines<Line extends { paymentAmount?: Num }>(lines?: Line[]): Line[] | undefined {
  return lines?.map(line => ({ ...line, paymentAmount: opposite(line.paymentAmount) }))
}

export function intoAccounts(lines: PaymentLine[] = [], direction: 1 | -1 = 1): Posting[] {
  return lines.map(({ fundAccountId = '', paymentAmount }) => ({ book: 'fund', of: fundAccountId, amount: Number(paymentAmount || 0) * direction }))
}

/** Takes an amount from a place in the ledger. While the bill is only saved, the amount is reserved, so that no other bill uses it. */
export function usedUp(place: Place, amount?: Num): Posting {
  return { ...place, amount: opposite(amount), holdsWhileOpen: true }
}

export function requireSum(paid: number, due: number, word: string): void {
  if (paid !== due)
    throw new Refusal(`结算金额合计${paid}与${word}${due}不一致`)
}

const NAMES: Partial<Record<Place['book'], string>> = { advance: '预收款', prepaid: '预付款' }

function requireUsable(tenant: Tenant, billId: string, posting: Posting, wanted: number): void {
  const ledger = ledgerOf(tenant)
  const { free } = ledger.read(posting, billId)
  const name = NAMES[posting.book]
  if (name && wanted > 0 && wanted > free)
    throw new Refusal(`${name}可用余额不足`)
  if (!name && (Math.sign(wanted) !== Math.sign(free) || Math.abs(wanted) > Math.abs(free)))
    throw new Refusal(`【${ledger.entries(posting)[0]?.source.billNo ?? '未知单据'}】的可用余额为${free}，不能使用${wanted}`)
}

/** Looks at what a bill would post: the accounts and employees exist, and it uses no more than there is. */
export function checkPostings<B extends Stored>(postingsOf: (bill: B, tenant: Tenant) => Posting[]): Check<B> {
  return (bill, { tenant }) => {
    const postings = postingsOf(bill, tenant).filter(({ amount }) => amount)
    for (const posting of postings) {
      const { book, of, item, holdsWhileOpen } = posting
      if (book === 'fund' && !fundAccountsOf(tenant).rows.some(({ id, isStop }) => id === of && !isStop))
        throw new Refusal('请选择可用的资金账户')
      if (book === 'collected' && !employeesOf(tenant).rows.some(({ id }) => id === of))
        throw new Refusal('请选择代收人')
      if (!of)
        throw new Refusal('请选择往来单位')
      if (holdsWhileOpen)
        requireUsable(tenant, bill.id, posting, -totalOf(postings.filter(other => other.book === book && other.of === of && other.item === item)))
    }
  }
}

export const takesBillBack = (code: number) => code === ACTION.inactive || code === ACTION.reverse

/** A bill can't be taken back once another bill has used what it left open with a party. */
export function usedByOthers({ id, billNo }: Stored, code: number, tenant: Tenant): string | undefined {
  const ledger = ledgerOf(tenant)
  const isUsed = (place: Place) => totalOf(ledger.entries(place).filter(({ source }) => source.billId !== id)) !== 0
  return takesBillBack(code) && ledger.madeBy(id).some(entry => entry.item === id && isUsed(entry)) ? `【${billNo}】已被其他单据核销，请先处理该单据` : undefined
}

/** The two filters that bound an amount, as `<name>Begin` and `<name>End`. */
export function amountFilters<B>(name: string, amountOf: (bill: B) => Num | undefined) {
  return {
    [`${name}Begin`]: (bill: B, least: unknown) => Number(amountOf(bill)) >= Number(least),
    [`${name}End`]: (bill: B, most: unknown) => Number(amountOf(bill)) <= Number(most),
  }
}

/** Voided bills and those that cancel out count for nothing in the sum under a list. */
export function sumUnder<B extends Stored>(found: B[], amountOf: (bill: B) => Num | undefined): number {
  return rounded(sumOf(found.filter(({ billState }) => ![CANCELLED, REVERSED, REVERSAL].includes(billState)), amountOf))
}

export function offsetDetails(tenant: Tenant, lines?: Partial<PaymentLine>[]) {
  return lines?.map(({ recepayableId = '', paymentAmount }) =>
    ({ recepayableId, billNo: ledgerOf(tenant).madeBy(recepayableId)[0]?.source.billNo, offsetAmount: paymentAmount }))
}
