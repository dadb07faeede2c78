import type { Trade } from './types'
import type { Bill, Line } from '@/api/bill'
import { cloneDeep, omit, pick, pickBy } from 'es-toolkit'
import { toRaw } from 'vue'
import { STATES } from '../core/actions'
import { isSent } from '../core/arrival'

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

const PAID = ['billPayment', 'eraseOddAmount', 'receivableAmount', 'payableAmount', 'paymentDetail'] as const

/** What a save sends of a bill: as it was entered, and how it is paid. */
export function partsOf(trade: Trade, bill: Bill): { body: object, paid: object } {
  const body = trade.body(bill)
  return { body: omit(body, PAID), paid: pick(body, PAID) }
}

const ENTERED = [
  'billDetail',
  'customerId',
  'customerName',
  'supplierId',
  'supplierName',
  'warehouseId',
  'warehouseName',
  'handledBy',
  'handledName',
  'departmentId',
  'departmentName',
  'address',
  'contacter',
  'phone',
  'expectedDeliveryDate',
  'deliveryMethod',
  'deliveryMethodName',
  'driverId',
  'driverName',
  'shippers',
  'shippersName',
  'remarks',
  'attachments',
] as const

/** What was entered on the phone, if that has changed after the bill was sent, and its answer was lost. */
export function enteredSince(trade: Trade, onPhone: Bill): Partial<Bill> | undefined {
  const bill = cloneDeep(toRaw(onPhone))
  return isSent(bill.id, partsOf(trade, bill).body) ? undefined : pickBy(pick(bill, ENTERED), value => value !== undefined)
}
