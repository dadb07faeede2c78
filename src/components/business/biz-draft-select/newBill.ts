import type { Bill, Line, PaymentLine } from '@/api/bill'
import { mapValues, omit, pick } from 'es-toolkit'
import { getYearMonthDate } from '@/common/utils/timer'

/** What a bill is known by, and how far it has come. All else of a parked one was typed. */
const OWN = ['id', 'billId', 'billNo', 'billState', 'billStateName', 'createTime', 'tblActions'] as const

/** Of a bill that the server has just created, what a draft takes over. */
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

/** Gifts and refused goods still know the line that they belong to. */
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
 * What a new bill was given on the day on which it was begun doesn't hold for a later one, unless somebody has
 * chosen it. Its last page asks for the date of delivery anew; without a business time it takes that of its saving.
 */
export function withoutOldDates({ expectedDeliveryDate, businessTime, createTime }: Pick<Bill, 'expectedDeliveryDate' | 'businessTime' | 'createTime'>): Partial<Bill> {
  const isOld = (time?: string) => Boolean(time && time < getYearMonthDate())
  return {
    ...isOld(expectedDeliveryDate) && { expectedDeliveryDate: '' },
    ...isOld(businessTime) && businessTime === createTime && { businessTime: '' },
  }
}

/**
 * A parked bill as the new one that the server has just `created`. The copy may have been saved since
 * it was parked, or be taken up twice: under its own id it would overwrite that bill.
 */
export function asNewBill(parked: ParkedBill, created: NewBill, lineIds: string[]): Bill {
  const { billPayment, payments } = parked
  // The desktop client parks the blank rows of its table too.
  const billDetail = parked.billDetail?.filter(({ goodsId }) => goodsId)
  return {
    // The delivery at whose door it was parked may be over: a page at a door says which one it is for.
    ...omit(parked, [...OWN, 'originDataSource', 'deliveryBillId']),
    ...pick(created, OWN),
    // Nobody has chosen that one. With a time of its own, the new bill still tells so tomorrow.
    ...parked.businessTime && parked.businessTime === parked.createTime && { businessTime: created.createTime },
    ...withoutOldDates(parked),
    ...billDetail && { billDetail: underIds(billDetail, lineIds) },
    ...billPayment && { billPayment: unpaid(billPayment) },
    ...payments && { payments: paymentsOf(payments) },
  } as Bill
}
