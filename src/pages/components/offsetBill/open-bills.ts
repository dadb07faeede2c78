import type { OffsetRow } from '@/api/offsetBill'
import type { UsedBill } from '@/bills/settlement/rules/offset'
import { omit } from 'es-toolkit'
import { sumOf } from '@/bills/lines/sum'

/** An open bill of a party, and how much of its balance is used now. */
export interface OpenBill extends Omit<OffsetRow, 'offsetAmount'> {
  /** As typed; empty or zero when the bill isn't used. */
  offsetAmount?: number | string
  /** How much of it is used, according to the server. `offsetAbleAmount` may not include that. */
  givenAmount?: number
  disabled: boolean
}

/** What can be used of a bill. */
export function usableOf({ offsetAbleAmount, givenAmount = 0 }: OpenBill): number {
  return Math.abs(givenAmount) > Math.abs(offsetAbleAmount) ? givenAmount : offsetAbleAmount
}

/** What the page hands back to the settlement, which passes the `checkList` in again when it next opens the page. */
interface Offset {
  amount: number
  checkList: UsedBill[]
}

/** A lone minus that is being typed is no amount yet. */
function amountOf({ offsetAmount }: Pick<UsedBill, 'offsetAmount'>): number {
  return Number(offsetAmount) || 0
}

export function isUsed(bill: Pick<UsedBill, 'offsetAmount'>): boolean {
  return amountOf(bill) !== 0
}

/** The server's list of bills, each with the amount chosen earlier, or else the server's. A used bill without a balance can still be unticked. */
export function openBills(listed: OffsetRow[], chosen: UsedBill[] = [], isReadOnly = false): OpenBill[] {
  const amounts = new Map(chosen.map(({ recepayableId, offsetAmount }) => [recepayableId, offsetAmount]))
  return listed.map((row) => {
    const offsetAmount = amounts.get(row.recepayableId) ?? (row.offsetAmount || '')
    return {
      ...row,
      businessTime: row.businessTime.split(' ')[0],
      offsetAmount,
      givenAmount: row.offsetAmount,
      disabled: isReadOnly || (row.offsetAbleAmount === 0 && !row.offsetAmount && !isUsed({ offsetAmount })),
    }
  })
}

/** Why a bill can't pay as much as was chosen earlier: others have used it since. Until the server has listed it, nobody can tell. */
export function shortage(bill: OpenBill | UsedBill): string {
  if (!('offsetAbleAmount' in bill))
    return ''
  const usable = usableOf(bill)
  if (!isUsed(bill) || (Math.abs(amountOf(bill)) <= Math.abs(usable) && amountOf(bill) * usable > 0))
    return ''
  return usable ? `可冲抵余额只剩${usable}，请修改金额` : '余额已被其他单据用完，请取消选择'
}

/** Uses the whole balance, or nothing of it. */
export function use(bill: OpenBill, isWanted = !isUsed(bill)): void {
  if (!bill.disabled)
    bill.offsetAmount = isWanted ? usableOf(bill) : ''
}

/** Whether all bills that can be chosen are used, or some. */
export function allUsed(bills: OpenBill[]): boolean | 'half' {
  const free = bills.filter(({ disabled }) => !disabled)
  const used = free.filter(isUsed)
  return used.length > 0 && (used.length === free.length || 'half')
}

export function balanceOf(bills: OpenBill[]): number {
  return sumOf(bills.map(({ offsetAbleAmount }) => offsetAbleAmount))
}

export function offsetOf(bills: UsedBill[]): Offset {
  return {
    amount: sumOf(bills.map(amountOf)),
    checkList: bills.filter(isUsed).map(bill => omit(bill as OpenBill, ['givenAmount', 'disabled'])),
  }
}

export interface AmountFilter {
  id: string
  name: string
  passes: (bill: OpenBill) => boolean
}

const isOpen = ({ offsetAbleAmount }: OpenBill) => offsetAbleAmount > 0

export const AMOUNT_FILTERS: AmountFilter[] = [
  { id: '', name: '默认', passes: () => true },
  { id: '1', name: '本次冲抵金额不为空', passes: isUsed },
  { id: '2', name: '可冲抵余额不为0', passes: isOpen },
  { id: '3', name: '本次冲抵不为空+可冲抵余额不为0', passes: bill => isUsed(bill) && isOpen(bill) },
]
