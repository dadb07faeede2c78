import type { CustomerName } from '../../../master/customers'
import type { WarehouseName } from '../../../master/warehouses'
import type { Tenant } from '../../../system/tenants'
import type { Way } from './payments'
import type { BatchQuantity, Bill, FeeLine, Line, WantedLine } from '@/api/bill'
import type { Customer } from '@/api/customer'
import dayjs from 'dayjs'
import { fromCustomer, withNames } from '../../../bills/headers'
import { saleLine } from '../../../bills/lines'
import { SAVED } from '../../../bills/states'
import { rounded, sumOf } from '../../../kit/amounts'
import { idOf } from '../../../kit/make'
import { customerNamed } from '../../../master/customers'
import { goodsOf } from '../../../master/goods'
import { kindNamed } from '../../../master/kinds'
import { warehouseNamed } from '../../../master/warehouses'
import { paid } from './payments'

/** A gift belongs to the line before it. */
export type SoldGoods = [name: string, quantity: number, changes?: Partial<WantedLine>]

export interface SaleSample {
  customer: CustomerName
  /** Tells what one can see in the bill, and finds it in the list. */
  remarks: string
  state?: number
  daysAgo?: number
  goods: SoldGoods[]
  warehouse?: WarehouseName
  fees?: [name: string, amount: number][]
  odd?: number
  ways?: Way[]
  header?: Partial<Bill>
}

type Header = Partial<Bill> & Pick<Bill, 'id'>

/** A bill whose lines are known. What isn't paid is on account. */
export function soldTo(tenant: Tenant, customer: Customer, billDetail: Line[], header: Header, ways: Way[] = []): Bill {
  const { billAssist = [], eraseOddAmount = 0 } = header
  const due = rounded(sumOf(billDetail, ({ saleAmount }) => saleAmount) + sumOf(billAssist, ({ costAmount }) => costAmount) - Number(eraseOddAmount))
  return withNames(tenant, {
    billCatId: 5,
    billState: SAVED,
    verifyState: 0,
    ...fromCustomer(customer),
    dataSourceType: 25,
    deliveryMethod: 0,
    expectedDeliveryDate: customer.expectedDeliveryDate,
    billPayment: paid(tenant, customer, header.id, due, ways),
    ...header,
    eraseOddAmount,
    billAssist,
    billDetail,
  })
}

function feesOf(tenant: Tenant, fees: [name: string, amount: number][] = []): FeeLine[] {
  const { code: incomeExpenditureCode, name: incomeExpenditureName } = kindNamed(tenant, 'financeIncomeExpenditure', '其他收入')
  return fees.map(([costItem, costAmount]) => ({ assistType: 3, costItem, costAmount, incomeExpenditureCode, incomeExpenditureName }))
}

/** Whoever takes goods back says of which batches they are. */
function returnedBatches(quantity: number): BatchQuantity[] {
  const half = Math.trunc(quantity / 2)
  return [[170, half], [60, quantity - half]].map(([days, quantity]) =>
    ({ manufactureDate: dayjs().subtract(days, 'day').format('YYYY-MM-DD'), quantity }))
}

function soldLine(tenant: Tenant, customer: Customer, billId: string, warehouseId: string, [name, unitQuantity, changes]: SoldGoods, place: number): Line {
  const { id: goodsId, isEnableExpiration } = goodsOf(tenant).rows.find(goods => goods.name === name)!
  const line = saleLine(tenant, customer, { id: idOf('line', billId, place), goodsId, warehouseId, unitQuantity, ...changes })
  const batches = isEnableExpiration && unitQuantity < 0 ? returnedBatches(Number(line.quantity)) : undefined
  return {
    ...line,
    parentId: changes?.isGift && place ? idOf('line', billId, place - 1) : undefined,
    returnReason: changes?.returnReason,
    manufactureDate: batches?.[0].manufactureDate,
    billManufactureDate: batches,
    sortValue: place + 1,
  }
}

/** So many minutes ago, but still today, as today's figures need these bills: soon after midnight they lie closer together. */
function earlierToday(minutes: number) {
  const now = dayjs()
  return now.subtract(minutes * Math.min(1, now.diff(now.startOf('day'), 'minute', true) / 100), 'minute')
}

/** `index` numbers the bill. */
export function sampleSale(tenant: Tenant, sample: SaleSample, index: number): Bill {
  const { customer: name, remarks, state, daysAgo = 0, goods, warehouse = '主仓库', fees, odd, ways, header } = sample
  const customer = customerNamed(tenant, name)
  const id = idOf('sale', tenant.name, remarks)
  const warehouseId = warehouseNamed(tenant, warehouse).id
  const time = daysAgo ? dayjs().subtract(daysAgo, 'day').hour(9).minute(index) : earlierToday(index)
  return soldTo(tenant, customer, goods.map((sold, place) => soldLine(tenant, customer, id, warehouseId, sold, place)), {
    id,
    billNo: `XS${time.format('YYYYMMDD')}${8001 + index}`,
    billState: state ?? SAVED,
    businessTime: time.format('YYYY-MM-DD HH:mm:ss'),
    createTime: time.format('YYYY-MM-DD HH:mm:ss'),
    remarks,
    warehouseId,
    eraseOddAmount: odd,
    billAssist: feesOf(tenant, fees),
    ...header,
  }, ways)
}
