import type { Trade } from './types'
import type { Bill, Line } from '@/api/bill'
import { cloneDeep, pick } from 'es-toolkit'
import { toRaw } from 'vue'
import { fingerprint } from '@/common/utils/fingerprint'
import { STATES } from '../core/actions'

interface Lined<L> { billDetail?: L[] }

/** The lines that the server hasn't got. */
export function addedTo<L extends { id: string }>(stored: Lined<L>, { billDetail = [] }: Lined<L>): L[] {
  const storedIds = new Set(stored.billDetail?.map(({ id }) => id))
  return billDetail.filter(({ id }) => !storedIds.has(id))
}

/** Under that id the server has lines of which none is on this bill any more: it is another one. */
export function isAnother<L extends { id: string }>(stored: Lined<L>, bill: Lined<L>): boolean {
  return Boolean(stored.billDetail?.length) && addedTo(stored, bill).length === bill.billDetail?.length
}

export const countOf = (lines: unknown[]) => lines.length ? `${lines.length}种商品` : ''

/** A new bill with these lines, and otherwise like the one that they were entered on. */
export async function anew({ api }: Trade, bill: Bill, billDetail: Line[]): Promise<Bill> {
  if (Number(bill.billState) !== STATES.DRAFT.code)
    return { ...await api.copy({ billId: bill.id, billNo: bill.billNo }), billDetail }
  return { ...bill, ...pick(await api.create(), ['id', 'billNo']), eraseOddAmount: 0, billPayment: [], billDetail }
}

const TYPED = ['goodsId', 'unitType', 'unitQuantity', 'unitAmount', 'isGift', 'returnReason', 'remarks'] as const

const typedIn = ({ billDetail = [], remarks }: Bill) => fingerprint([billDetail.map(line => pick(line, TYPED)), remarks])

/** What was typed on the phone after this very bill had been sent, and its answer was lost; nothing when the server has it all. */
export function typedSince(stored: Bill, onPhone: Bill): Partial<Bill> | undefined {
  return typedIn(stored) === typedIn(onPhone) ? undefined : cloneDeep(pick(toRaw(onPhone), ['billDetail', 'remarks']))
}
