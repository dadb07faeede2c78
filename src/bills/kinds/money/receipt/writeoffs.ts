import type { Receipt, WriteoffRow } from '@/api/moneyModel'
import type { WriteoffFilter } from '@/api/receipt'
import { writeoffBill } from '@/api/receipt'
import { CATS, isMarketExpense } from '@/common/config/bills'
import { calc } from '@/common/utils/calc'
import { sumOf } from '../../../lines/sum'
import { withinOpen } from '../openBills'
import { countData } from '../sums'
import { isOfType, partyOf, payerOf, RECEIPT_TYPE } from './types'

export const GROUPS = ['receipt', 'other', 'market'] as const

export type Group = typeof GROUPS[number]

export const typeObj: Record<Group, string> = { receipt: '应收', other: '其他应收', market: '市场费用' }
export const typeMoneyObj: Record<Group, string> = { receipt: '应收金额', other: '其他应收金额', market: '市场费用冲抵' }

const OTHER_COMPANY = 3

export function groupOf(row: WriteoffRow): Group {
  if (isMarketExpense(row))
    return 'market'
  return Number(row.comegoType) === OTHER_COMPANY ? 'other' : 'receipt'
}

/** The id of the bill's entry in the accounts, where it is known: a bill may have two entries. */
export function rowKey({ recepayableId, billId }: Pick<WriteoffRow, 'recepayableId' | 'billId'>): string {
  return recepayableId || billId
}

/** Finds a bill among `rows`. One that was chosen in a customer's account may only have its `billId`, and is found by that. */
export function findIn(rows: WriteoffRow[]): (row: WriteoffRow) => WriteoffRow | undefined {
  const byKey = new Map([({ billId }: WriteoffRow) => billId, rowKey].flatMap(keyOf => rows.map(row => [keyOf(row), row])))
  return row => byKey.get(rowKey(row))
}

/** A bill as it is open now, with what was entered for it before. */
export function withEntered(row: WriteoffRow, { writeoffAmount, remarks }: WriteoffRow): WriteoffRow {
  return { ...row, writeoffAmount: withinOpen(Number(writeoffAmount), row.writeoffAbleAmount), remarks }
}

type Amount = 'writeoffAbleAmount' | 'writeoffAmount'

/** Market expenses are owed to the customer: they count against his bills. */
export function netOf(rows: WriteoffRow[], field: Amount): number {
  return sumOf(rows.map(row => groupOf(row) === 'market' ? -Number(row[field] ?? 0) : row[field]))
}

interface Tally {
  lengths: number
  total: number
  name?: string
}

/** The chosen bills by group, with their totals. */
export interface WriteoffBills {
  /** A group without rows is left out. */
  data: Partial<Record<Group, WriteoffRow[]>> & { total: WriteoffRow[] }
  /** Totals of what can be received. */
  count: Record<Group | 'total', Tally>
  /** Totals of what is received now. */
  SelectedCount: Record<Group | 'total', Tally>
}

export function handleSelect(rows: WriteoffRow[]): WriteoffBills {
  const groups = GROUPS.map(group => [group, rows.filter(row => groupOf(row) === group)] as const)

  function tallies(field: Amount, names?: Record<Group, string>) {
    const byGroup = groups.map(([group, members]) =>
      [group, { lengths: members.length, ...names && { name: names[group] }, total: countData(members, field) }])
    return { ...Object.fromEntries(byGroup), total: { lengths: rows.length, total: netOf(rows, field) } }
  }

  return {
    data: { ...Object.fromEntries(groups.filter(([, members]) => members.length)), total: rows },
    count: tallies('writeoffAbleAmount', typeMoneyObj),
    SelectedCount: tallies('writeoffAmount'),
  }
}

/** The fields of a receipt that follow from the bills that it pays. */
export function writeoffFields(rows: WriteoffRow[]): Partial<Receipt> {
  const { total, receipt, other, market } = handleSelect(rows).SelectedCount
  return {
    writeoffs: rows.map(row => ({ ...row, recepayableAmount: Number(row.writeoffAmount) })),
    receivableAmount: total.total,
    writeoffReceivableAmount: receipt.total,
    writeoffOtherReceivableAmount: other.total,
    writeoffExpensesAmount: market.total,
  }
}

function withShownAmounts(row: WriteoffRow, receipt: Partial<Receipt>): WriteoffRow {
  const isNegated = isOfType(receipt, RECEIPT_TYPE.DEBT) && groupOf(row) === 'market'
  const shown = (amount?: number) => isNegated ? calc(0).minus(amount ?? 0).toNum() : amount
  return {
    ...row,
    balanceCopy: shown(row.balance),
    lockAmountCopy: shown(row.lockAmount),
    writeoffAbleAmountCopy: shown(row.writeoffAbleAmount),
    writeoffAmountCopy: shown(row.writeoffAmount),
  }
}

/** The open bills that a receipt could pay. */
export async function getWriteOffList(receipt: Partial<Receipt>, filter: WriteoffFilter): Promise<WriteoffRow[]> {
  const rows = await writeoffBill({
    billId: receipt.billId,
    comegoType: payerOf(receipt).comegoType,
    comegoId: partyOf(receipt).id,
    isReceipt: true,
    finReceiptPaymentType: receipt.receiptType,
    isChooseOther: receipt.isChooseOther ?? false,
    billCatEnum: CATS.RECEIPT.id,
    ...filter,
    isEnableViewOtherSalemanDebt: !receipt.isVisitAdd,
  })
  return (rows ?? []).map(row => withShownAmounts(row, receipt))
}

/** Whether a customer's other receivables can be added to his debts. `isVisitAdd` also marks receipts that were begun in his account. */
export function mayChooseOther(receipt: Partial<Receipt>): boolean {
  return isOfType(receipt, RECEIPT_TYPE.DEBT) && !receipt.isVisitAdd
}
