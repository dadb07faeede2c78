import type { Stored, StoredBill } from '../../bills/billType'
import type { Tenant } from '../../system/tenants'
import type { PaymentLine } from '@/api/bill'
import { CATS } from '../../../src/common/config/bills'
import { billsOf, knownBill } from '../../bills/store'
import { Refusal } from '../../kit/envelope'

export const WAITING = 20
export const ON_THE_ROAD = 21
export const DELIVERED = 22

export type Money = Pick<StoredBill, 'billPayment' | 'eraseOddAmount'>

/** A bill's place in a delivery. Only what the driver has said is kept here. */
export interface Stop {
  id: string
  billId: string
  /** The bill was delivered long ago, and only its money is fetched. */
  isOld?: boolean
  isNotDelivered?: boolean
  isSettled?: boolean
  /** Its money came with a correction of the bill. Another correction may still change it. */
  isPaidByCorrection?: boolean
  /** What was collected of an old bill: its own payments stay as they were. */
  collected?: { billPayment: PaymentLine[], eraseOddAmount: number }
  /** What it had been paid before the driver has settled it. */
  before?: Money
  /** It was settled together with all that its customer owed. */
  isByCustomer?: boolean
}

/** A delivery as it is stored. */
export interface Trip extends Stored {
  stops: Stop[]
  carId: string
  deliveryRouteId: string
  shipperIds: string[]
  billAmount?: number
  /** It takes the sales that are picked, until it leaves. */
  isLoading?: boolean
}

export function tripsOf(tenant: Tenant): Trip[] {
  return billsOf(tenant).rows.filter(({ billCatId }) => billCatId === CATS.DELIVERY.id) as unknown as Trip[]
}

export function tripOf(tenant: Tenant, id?: string): Trip {
  const trip = knownBill<Trip>(tenant, id)
  if (trip?.billCatId !== CATS.DELIVERY.id)
    throw new Refusal('配送单不存在')
  return trip
}

export function stopOf({ stops }: Trip, id?: string): Stop {
  const stop = stops.find(stop => stop.id === id)
  if (!stop)
    throw new Refusal('该单据不在配送单中')
  return stop
}

export function billAt(tenant: Tenant, { billId }: Stop): StoredBill {
  return billsOf(tenant).find(billId)
}
