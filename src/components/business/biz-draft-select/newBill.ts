import type { Bill, Line, PaymentLine } from '@/api/bill'
import { mapValues, omit, pick } from 'es-toolkit'
import { getYearMonthDate } from '@/common/utils/timer'

/** What the server gives a bill: its id and number, and how far it has come. All else of a parked bill was typed. */
const OWN = ['id', 'billId', 'billNo', 'billState', 'billStateName', 'createTime', 'tblActions'] as const

/** What a draft takes over from the bill that the server has just created for it. */
export type NewBill = Partial<Pick<ParkedBill, typeof OWN[number]>>

/** Money bills have their payments by kind, or in one list. */
export interface ParkedBill extends Bill {
  billStateName?: string
  payments?: PaymentLine[] | Record<string, unknown>
}

const unpaid = (lines: PaymentLine[]) => lines.map(line => omit(line, ['id', 'billId', 'payStatus', 'payStatusName', 'payOrderId']))

function paymentsOf(payments: ParkedBill['payments']) {
  return Array.isArray(payments) ? unpaid(payments) : payments && mapValues(payments, part => Array.isArray(part) ? unpaid(part) : part)
}

/** Gives the lines new ids, also where gifts and refused goods name the line that they belong to. */
function underIds(lines: Line[], fresh: string[]): Line[] {
  const ids = new Map(lines.map(({ id }, place) => [id, fresh[place]]))
  const moved = (id?: string) => id && (ids.get(id) ?? id)
  return lines.map((line, place) => ({
    ...line,
    id: line.id && fresh[place],
    ...line.parentId && { parentId: moved(line.parentId) },
    ...line.parentId1 && { parentId1: moved(line.parentId1) },
  }))
}

/**
 * Empties two dates of a new bill that was begun on an earlier day: a delivery date that has passed, and a business time
 * that the user hasn't chosen. The form page takes the first from the customer's record again; the server sets the second.
 */
export function withoutOldDates({ expectedDeliveryDate, businessTime, createTime }: Pick<Bill, 'expectedDeliveryDate' | 'businessTime' | 'createTime'>): Partial<Bill> {
  const isOld = (time?: string) => Boolean(time && time < getYearMonthDate())
  return {
    ...isOld(expectedDeliveryDate) && { expectedDeliveryDate: '' },
    ...isOld(businessTime) && businessTime === createTime && { businessTime: '' },
  }
}

/**
 * A parked bill as the new one that the server has just `created`. It can't keep its own id: the bill may have
 * been saved since it was parked, or be taken up twice, and would then overwrite what was saved.
 */
export function asNewBill(parked: ParkedBill, created: NewBill, lineIds: string[]): Bill {
  const { billPayment, payments } = parked
  // The desktop client parks the blank rows of its table too.
  const billDetail = parked.billDetail?.filter(({ goodsId }) => goodsId)
  return {
    // A page at a customer's door fills these in itself: the delivery for which the bill was parked may be over.
    ...omit(parked, [...OWN, 'originDataSource', 'deliveryBillId']),
    ...pick(created, OWN),
    // A business time that equals the time of creation isn't the user's choice. The two stay equal, as `withoutOldDates` goes by that.
    ...parked.businessTime && parked.businessTime === parked.createTime && { businessTime: created.createTime },
    ...withoutOldDates(parked),
    ...billDetail && { billDetail: underIds(billDetail, lineIds) },
    ...billPayment && { billPayment: unpaid(billPayment) },
    ...payments && { payments: paymentsOf(payments) },
  } as Bill
}
