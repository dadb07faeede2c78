import type { Trade } from './types'
import type { Bill, Line } from '@/api/bill'
import { cloneDeep, omit } from 'es-toolkit'
import { toRaw } from 'vue'
import { getBatchId } from '@/api/common'
import { doubts } from '@/store/doubts'
import { isOpen } from '../core/leftWork'
import { addedTo, readsLike, withTyped } from '../core/typed'
import { underNewIds } from '../lines/links'

/** How a new bill is paid is settled on a page of its own, and its draft knows nothing of it. */
const PAID = ['billPayment', 'paymentDetail', 'receivableAmount', 'payableAmount'] as const

/** What the first bill has charged already. */
const CHARGED = [...PAID, 'billAssist', 'freight', 'unloadGoodsCost', 'eraseOddAmount', 'billNo'] as const

/** The stored bill, with all that was typed on the phone. */
export function withDraft({ body }: Trade, stored: Bill, typed: Bill): Bill {
  return withTyped(stored, cloneDeep(toRaw(typed)), body, PAID)
}

/** Whether a bill that can't be changed any more is the one that the phone has. */
export function isAsTyped({ body }: Trade, stored: Bill, typed: Bill): boolean {
  return readsLike(stored, omit(body(toRaw(typed)), [...PAID]))
}

/** Whether a new bill only shares its id with the stored one: it is another party's, or the user had turned back from that one and taken other goods. */
export function isNext({ party }: Trade, stored: Bill, bill: Bill): boolean {
  return party.of(stored).id !== party.of(bill).id
    || (doubts.isTurnedFrom(bill.id) && addedTo(stored, bill).length === bill.billDetail.length)
}

/** The lines for which a new bill is needed, now that the server has this one. */
export function restOf(trade: Trade, stored: Bill, typed: Bill): Line[] {
  if (isNext(trade, stored, typed))
    return typed.billDetail
  return isOpen(stored) ? [] : addedTo(stored, typed)
}

/** A new bill with these lines, and otherwise like the one that they were entered on. */
export async function anew({ api, body }: Trade, typed: Bill, lines: Line[]): Promise<Bill> {
  const billDetail = await underNewIds(cloneDeep(toRaw(lines)), getBatchId)
  return withTyped({ ...await api.create(), billDetail: [] }, { ...cloneDeep(toRaw(typed)), billDetail }, body, CHARGED)
}
