import type { Amendment, StoredBill } from '../../bills/billType'
import type { Filter } from '../../kit/records'
import type { Posting } from '../../ledger/ledger'
import type { Tenant } from '../../system/tenants'
import type { Stop, Trip } from './trip'
import type { Line } from '@/api/bill'
import { CATS } from '../../../src/common/config/bills'
import { billType } from '../../bills/billType'
import { typeOf } from '../../bills/registry'
import { APPROVED, EFFECTIVE } from '../../bills/states'
import { book } from '../../bills/store'
import { ACTION } from '../../bills/usualActions'
import { among, equalTo } from '../../kit/records'
import { OUT, stockPostings } from '../../ledger/stock'
import { carsOf, routesOf } from '../../master/fleet'
import { employeesOf } from '../../master/staff'
import { rightsOf } from '../../system/session'
import { customerPostings } from '../sale/money'
import { allFigures, amountOf, lineOf } from './figures'
import { billAt, DELIVERED, ON_THE_ROAD, WAITING } from './trip'

const DEPART = 122
const UNFINISH = 125

const STATE_NAMES: Record<number, string> = { [WAITING]: '待出车', [ON_THE_ROAD]: '已出车', [DELIVERED]: '已配送' }

const carried = ({ stops }: Trip) => stops.filter(({ isOld }) => !isOld)

/** While a delivery is on the road, it holds its bills (`lockId`). Once it is back, those that were delivered take effect. */
function standingOf({ id, billState }: Trip, { isNotDelivered }: Stop): Partial<StoredBill> {
  if (billState === WAITING)
    return { deliveryBillId: id, lockId: undefined }
  if (billState === ON_THE_ROAD)
    return { deliveryBillId: id, lockId: id, billState: APPROVED }
  return isNotDelivered ? { deliveryBillId: undefined, lockId: undefined } : { deliveryBillId: id, lockId: undefined, billState: EFFECTIVE }
}

function follow(trip: Trip, tenant: Tenant): void {
  for (const stop of carried(trip)) {
    const bill = billAt(tenant, stop)
    const standing = standingOf(trip, stop)
    if (Object.entries(standing).some(([field, value]) => bill[field as keyof StoredBill] !== value))
      book(tenant, { ...bill, ...standing })
  }
}

/** A delivery can't set out or be taken back if the state of one of its bills has changed meanwhile: it holds them only on the road. */
function objection(trip: Trip, code: number, tenant: Tenant): string | undefined {
  if (code !== DEPART && code !== UNFINISH)
    return undefined
  const expected = (stop: Stop) => code === UNFINISH && !stop.isNotDelivered ? EFFECTIVE : APPROVED
  const changed = carried(trip).find(stop => billAt(tenant, stop).billState !== expected(stop))
  if (changed)
    return `【${billAt(tenant, changed).billNo}】的状态已改变`
  // Taking a delivery back undoes the effect of its bills, so each of them can object.
  const effective = carried(trip).map(stop => billAt(tenant, stop)).filter(({ billState }) => billState === EFFECTIVE)
  return effective.map(bill => typeOf(bill.billCatId).objection?.(bill, ACTION.inactive, tenant)).find(Boolean)
}

/** The delivery books only what it has collected of old bills. The others book their own payments. */
function postings({ stops }: Trip, tenant: Tenant): Posting[] {
  return stops.flatMap((stop) => {
    if (!stop.collected)
      return []
    const { id, billCatId, billState, customerId } = billAt(tenant, stop)
    const { billPayment, eraseOddAmount } = stop.collected
    const paid = { id, billCatId, billState, customerId, billDetail: [], billPayment, eraseOddAmount, receivableAmount: -eraseOddAmount }
    // `item` tells which bill the money pays. The debt is held while the driver is on the road, so that nobody else collects it.
    return customerPostings(tenant, paid, 1).map(posting =>
      ({ item: id, ...posting, holdsWhileOpen: posting.holdsWhileOpen || posting.book === 'receivable' }))
  })
}

function withNames(trip: Trip, tenant: Tenant) {
  const car = carsOf(tenant).find(trip.carId)
  return {
    ...trip,
    billStateName: STATE_NAMES[trip.billState],
    carLicensePlate: car.licensePlate,
    driverName: employeesOf(tenant).find(trip.driverId).name,
    deliveryRouteName: routesOf(tenant).find(trip.deliveryRouteId).name,
    shippersName: trip.shipperIds.map(id => employeesOf(tenant).find(id).name).join(','),
  }
}

function filters(tenant: Tenant): Record<string, Filter<Trip>> {
  const bills = ({ stops }: Trip) => stops.map(stop => billAt(tenant, stop))
  const onLines = (field: 'goodsId' | 'brandId'): Filter<Trip> => (trip, wanted) =>
    bills(trip).some(({ billDetail }) => billDetail.some(line => among(wanted, line[field])))
  return {
    keywords(trip, wanted) {
      const { billNo, deliveryRouteName, shippersName } = withNames(trip, tenant)
      return [billNo, deliveryRouteName, shippersName, ...bills(trip).map(({ billNo }) => billNo)].some(text => text?.includes(String(wanted)))
    },
    customerIds: (trip, wanted) => bills(trip).some(({ customerId }) => among(wanted, customerId)),
    goodsIds: onLines('goodsId'),
    brandIds: onLines('brandId'),
    carIds: equalTo('carId'),
    driverIds: equalTo('driverId'),
    shipperIds: ({ shipperIds }, wanted) => shipperIds.some(id => among(wanted, id)),
    deliveryRouteIds: equalTo('deliveryRouteId'),
    minAmount: ({ billAmount = 0 }, least) => billAmount >= Number(least),
    maxAmount: ({ billAmount = 0 }, most) => billAmount <= Number(most),
  }
}

export const deliveryBill = billType<Trip>({
  cat: CATS.DELIVERY,
  prefix: 'PS',
  calls: ['list'],
  states: { [WAITING]: 'idle', [ON_THE_ROAD]: 'holds', [DELIVERED]: 'counts' },
  stateNames: STATE_NAMES,
  waiting: {},
  actions: {
    departure: { code: DEPART, name: '出车', right: 'delivery:mine', from: [WAITING], changes: { billState: ON_THE_ROAD } },
    undeparture: { code: 123, name: '取消出车', right: 'bill:delivery:save', from: [ON_THE_ROAD], changes: { billState: WAITING } },
    finish: { code: 124, name: '配送完成', right: 'delivery:mine', from: [ON_THE_ROAD], changes: { billState: DELIVERED } },
    unfinish: { code: UNFINISH, name: '取消配送', right: 'bill:delivery:save', from: [DELIVERED], changes: { billState: ON_THE_ROAD } },
  },
  complete: withNames,
  objection,
  postings,
  follow,
  shown: (trip, tenant) => ({ ...trip, billAmount: amountOf(allFigures(tenant, trip)) }),
  detail: (trip, c) => ({ ...trip, billDetail: allFigures(c.var.tenant, trip).map(lineOf) }),
  filters,
  list: { sorts: { billAmount: ({ billAmount }) => billAmount } },
})

/** Goods that were sold without a date came from the oldest batches. The line names these, so that refused goods go back into them. */
function fromBatches(tenant: Tenant, line: Line): Line {
  if (!line.isEnableExpiration || line.manufactureDate || Number(line.quantity) <= 0)
    return line
  const billManufactureDate = stockPostings(tenant, [line], OUT).map(({ batch = '', amount }) => ({ manufactureDate: batch, quantity: -amount }))
  return billManufactureDate.every(({ manufactureDate }) => manufactureDate) ? { ...line, billManufactureDate } : line
}

/** Grants saving on the page that corrects a bill during its delivery: without this grant, the page offers no settlement. */
export const heldBills: Amendment = {
  cats: [CATS.SALE.id, CATS.SALE_RETURN.id],
  detail(bill, c) {
    if (!bill.lockId || c.req.query('isQueryGoodsAll') !== 'true' || !rightsOf(c.var.member).includes('bill:sale:save'))
      return bill
    const billDetail = bill.billDetail.map(line => fromBatches(c.var.tenant, line))
    return { ...bill, billDetail, tblActions: { ...bill.tblActions, tbView: [...bill.tblActions?.tbView ?? [], ACTION.save] } }
  },
}
