import type { DateQuery } from '../../kit/dates'
import type { Book, Entry } from '../../ledger/ledger'
import type { Tenant } from '../../system/tenants'
import type { Member } from '../../system/world'
import dayjs from 'dayjs'
import { groupBy, partition } from 'es-toolkit'
import { REVERSAL } from '../../bills/states'
import { knownBill } from '../../bills/store'
import { rounded, sumOf } from '../../kit/amounts'
import { daysOf, within } from '../../kit/dates'
import { ledgerOf } from '../../ledger/ledger'
import { seesCosts } from '../../system/session'

/** Stands for the id and the name of somebody or something that a bill doesn't name. */
export const NOBODY = { id: '0', name: '未指定' }

const DATE = 'YYYY-MM-DD'

export const money = <T>(rows: T[], amountOf: (row: T) => number | string | undefined) => rounded(sumOf(rows, amountOf))
export const worthOf = (rows: { amount: number }[]) => money(rows, ({ amount }) => amount)
export const ratio = (part: number, whole: number, decimals = 2) => whole ? rounded(part / whole, decimals) : 0
export const percent = (part: number, whole: number) => ratio(part * 100, whole)

export const groupsOf = <T>(rows: T[], keyOf: (row: T) => string) => Object.values(groupBy(rows, row => `#${keyOf(row)}`))

/** The sums by name, the largest first. */
export function sumsBy<T extends { amount: number }>(rows: T[], nameOf: (row: T) => string) {
  return groupsOf(rows, nameOf)
    .map(group => ({ name: nameOf(group[0]), amount: worthOf(group) }))
    .sort((a, b) => b.amount - a.amount)
}

export function between(from: dayjs.ConfigType, to: dayjs.ConfigType): DateQuery {
  return { dateRangeKind: 99, beginTime: dayjs(from).format(DATE), endTime: dayjs(to).format(DATE) }
}

/** From the beginning of the books to the last day of a range. */
export function upToEndOf(range: DateQuery): DateQuery {
  return { dateRangeKind: 99, endTime: daysOf(range)[1] }
}

/** The period just before a range: as many months if the range is made of whole months, otherwise as many days. */
export function periodBefore(range: DateQuery): DateQuery {
  const [from, to] = daysOf(range).map(day => dayjs(day || undefined))
  const after = to.add(1, 'day')
  const unit = from.date() === 1 && after.date() === 1 ? 'month' : 'day'
  return between(from.subtract(after.diff(from, unit), unit), from.subtract(1, 'day'))
}

/** The days of a range, or its months if it is long, up to today at most. Each is what all times in it begin with, such as `2024-03`. */
export function slotsOf(range: DateQuery, wanted?: 'day' | 'month'): string[] {
  const [from, last] = daysOf(range).map(day => dayjs(day || undefined))
  const to = last.isAfter(dayjs()) ? dayjs() : last
  const unit = wanted ?? (last.diff(from, 'day') > 62 ? 'month' : 'day')
  const length = Math.max(to.startOf(unit).diff(from.startOf(unit), unit) + 1, 0)
  return Array.from({ length }, (_, index) => from.add(index, unit).format(unit === 'day' ? DATE : 'YYYY-MM'))
}

/** All entries of a book in a range of time, without those that only reserve. */
export function entriesIn(tenant: Tenant, book: Book, range: DateQuery = {}): Entry[] {
  const isInRange = within(range)
  return ledgerOf(tenant).entries(book).filter(({ holds, source }) => !holds && isInRange(source.time))
}

/** What bills have added and what they have taken, each bill by its net amount. A reversal lowers the sum that the reversed bill has raised. */
export function movesOf(tenant: Tenant, entries: Pick<Entry, 'amount' | 'source'>[]) {
  const [added, taken] = partition(groupsOf(entries, ({ source }) => source.billId), (ofBill) => {
    const isReversal = knownBill(tenant, ofBill[0].source.billId)?.billState === REVERSAL
    return isReversal ? worthOf(ofBill) < 0 : worthOf(ofBill) > 0
  })
  return { added: worthOf(added.flat()), taken: -worthOf(taken.flat()) || 0 }
}

/** Leaves out the costs, and the profits that would tell them, for a member who may not see costs. */
export function figuresFor(member: Member, figures: object) {
  return seesCosts(member) ? figures : JSON.parse(JSON.stringify(figures, (field, figure) => /cost|profit|feeMainBusi|feeTotal/i.test(field) ? undefined : figure))
}
