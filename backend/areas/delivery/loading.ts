import type { Amendment, StoredBill } from '../../bills/billType'
import type { Tenant } from '../../system/tenants'
import type { Task } from './tasks'
import type { Trip } from './trip'
import { CATS } from '../../../src/common/config/bills'
import { newNumber } from '../../bills/save'
import { APPROVED } from '../../bills/states'
import { billsOf, book } from '../../bills/store'
import { now } from '../../kit/dates'
import { newId } from '../../kit/make'
import { carsOf, routesOf } from '../../master/fleet'
import { setupOf } from '../../system/setup'
import { PICKED, updateTasks } from './tasks'
import { tripsOf, WAITING } from './trip'

// Deliveries are planned at a desk, never in the app. This stands in for that desk: what is picked leaves with the first car.

const BROUGHT_BY_US = 0

const loadingTrips = (tenant: Tenant) => tripsOf(tenant).filter(({ isLoading, billState }) => isLoading && billState === WAITING)

function newTrip(tenant: Tenant): Trip {
  const [{ id: carId, driverId = '' }] = carsOf(tenant).rows
  return {
    id: newId(),
    billNo: newNumber(tenant, CATS.DELIVERY.id),
    billCatId: CATS.DELIVERY.id,
    billState: WAITING,
    businessTime: now(),
    createTime: now(),
    remarks: '拣完即送',
    isLoading: true,
    stops: [],
    carId,
    deliveryRouteId: routesOf(tenant).rows[0].id,
    driverId,
    shipperIds: [driverId],
  }
}

function isReady(tenant: Tenant, { id, billState, deliveryBillId, deliveryMethod }: StoredBill): boolean {
  const isPicked = updateTasks(tenant).rows.every(({ saleIds, pickingTaskStatus }) => !saleIds.includes(id) || pickingTaskStatus === PICKED)
  return isPicked && billState === APPROVED && !deliveryBillId && Number(deliveryMethod ?? BROUGHT_BY_US) === BROUGHT_BY_US
}

export function load(tenant: Tenant, { saleIds }: Task): void {
  const ready = saleIds.filter(id => isReady(tenant, billsOf(tenant).find(id)))
  if (!ready.length || !setupOf(tenant).isOpenDelivery)
    return
  const [trip = newTrip(tenant)] = loadingTrips(tenant)
  book(tenant, { ...trip, stops: [...trip.stops, ...ready.map(billId => ({ id: newId(), billId }))] })
}

/** Takes a sale off the car, as long as the car hasn't left. If it was the last sale, the delivery is deleted. */
export function unload(tenant: Tenant, saleId: string): void {
  const trip = loadingTrips(tenant).find(({ stops }) => stops.some(({ billId }) => billId === saleId))
  if (!trip)
    return
  const { stops } = book(tenant, { ...trip, stops: trip.stops.filter(({ billId }) => billId !== saleId) })
  if (!stops.length)
    billsOf(tenant).remove(trip.id)
  book(tenant, { ...billsOf(tenant).find(saleId), deliveryBillId: undefined })
  // Drops the task of a sale whose approval was undone. It has to go now: once approved again, the sale must be picked anew.
  updateTasks(tenant)
}

/** A sale that isn't approved any more comes off the car: with it the delivery couldn't set out. */
export const loadedSales: Amendment = {
  cats: [CATS.SALE.id],
  follow({ id, billState, deliveryBillId }, tenant) {
    if (deliveryBillId && billState !== APPROVED)
      unload(tenant, id)
  },
}
