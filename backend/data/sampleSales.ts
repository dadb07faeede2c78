import type { CustomerName } from './customers'
import type { GoodsItem } from './goods'
import type { Tenant } from './tenants'
import type { Bill, PaymentLine, WantedLine } from '@/api/bill'
import dayjs from 'dayjs'
import { rounded, sumOf } from '../amounts'
import { APPROVED, SAVED } from './billStates'
import { customerNamed, customersOf, REGULAR_CUSTOMER } from './customers'
import { fundAccountNamed } from './funds'
import { goodsOf } from './goods'
import { fromCustomer } from './headers'
import { saleLine } from './lines'
import { between, idOf, pick } from './make'
import { isPlentiful, stockOf } from './stock'
import { warehouseNamed } from './warehouses'

const REGULAR_BILLS = 41

/** The regular customer's bills all have it, so that its prices have a history. */
const STAPLE = '100%橙汁'

function sampleLines(billId: string, warehouseId: string, goods: GoodsItem[]): WantedLine[] {
  return goods.map((item, index): WantedLine => {
    const unitType = pick(item.unitList, 'unit', billId, index).unitType
    const isReturn = index === 2 && between(0, 5, 'return', billId) === 0
    return {
      id: idOf('line', billId, index),
      goodsId: item.id,
      warehouseId,
      unitType,
      unitQuantity: isReturn ? -1 : between(1, unitType === 0 ? 20 : 4, 'quantity', billId, index),
      isGift: index === 3,
      discountRate: index === 0 ? pick([100, 100, 98, 95], 'discount', billId) : undefined,
      returnReason: isReturn ? '临期' : undefined,
      remarks: index === 1 && between(0, 3, 'remark', billId) === 0 ? '请放在店门口左侧的冰柜旁边' : '',
    }
  })
}

/** Paid in cash, in part, or left on account. */
function samplePayments(tenant: Tenant, billId: string, amount: number): PaymentLine[] {
  const cash = fundAccountNamed(tenant, '总部现金')
  const paid = rounded(amount * pick([1, 0.5, 0, 0], 'paid', billId))
  const inCash = { paymentType: 0, paymentAmount: paid, fundAccountId: cash.id, fundAccountName: cash.name }
  const onAccount = { paymentType: 2, paymentAmount: rounded(amount - paid), accountingPeriodDays: 30 }
  return [inCash, onAccount]
    .filter(({ paymentAmount }) => paymentAmount)
    .map((payment, index) => ({ ...payment, id: idOf('payment', billId, index), billId }))
}

function saleBill(tenant: Tenant, customerName: CustomerName, index: number, daysAgo: number, billState: number): Bill {
  const id = idOf('sale bill', tenant.name, customerName, index)
  const customer = customerNamed(tenant, customerName)
  const warehouse = warehouseNamed(tenant, '主仓库')
  const sold = goodsOf(tenant).rows.filter(({ isStop, isMultiflavor, baseWholesalePrice }) => !isStop && !isMultiflavor && baseWholesalePrice)
  const others = Array.from({ length: between(1, 5, 'lines', id) }, (_, line) => pick(sold, 'goods', id, line))
  // What isn't delivered yet must still be there.
  const isOpen = billState === SAVED || billState === APPROVED
  const goods = [...new Set([...sold.filter(({ name }) => name === STAPLE), ...others])]
    .filter(item => !isOpen || isPlentiful(tenant, item, warehouse.id))
  const billDetail = sampleLines(id, warehouse.id, goods).map((wanted) => {
    const line = saleLine(tenant, customer, wanted)
    const [batch] = stockOf(tenant, line.goodsId, warehouse.id).batches
    return { ...line, returnReason: wanted.returnReason, remarks: wanted.remarks, manufactureDate: batch?.manufactureDate }
  })
  const time = dayjs().subtract(daysAgo, 'day').startOf('day').add(between(8 * 60, 18 * 60, 'time', id), 'minute')
  return {
    id,
    billNo: `XS${time.format('YYYYMMDD')}${customer.code.slice(1)}${String(index + 1).padStart(2, '0')}`,
    billCatId: 5,
    billState,
    verifyState: 0,
    businessTime: time.format('YYYY-MM-DD HH:mm:ss'),
    createTime: time.format('YYYY-MM-DD HH:mm:ss'),
    remarks: '',
    ...fromCustomer(customer),
    warehouseId: warehouse.id,
    warehouseName: warehouse.name,
    dataSourceType: pick([20, 25, 25, 26, 27], 'source', id),
    deliveryMethod: 0,
    eraseOddAmount: 0,
    billDetail,
    billAssist: [],
    billPayment: samplePayments(tenant, id, rounded(sumOf(billDetail, ({ saleAmount }) => saleAmount))),
  }
}

export function sampleSales(tenant: Tenant): Bill[] {
  const regular = Array.from({ length: REGULAR_BILLS }, (_, index) => saleBill(tenant, REGULAR_CUSTOMER, index, 1 + Math.floor(index * 0.7), 3))
  const others = customersOf(tenant).rows.flatMap(({ name, isStop }) => {
    const count = name === REGULAR_CUSTOMER || isStop ? 0 : between(0, 5, 'bills', name)
    return Array.from({ length: count }, (_, index) =>
      saleBill(tenant, name as CustomerName, index, between(1, 80, 'day', name, index), pick([3, 3, 3, 3, 3, 0, 6, 10], 'state', name, index)))
  })
  return [...regular, ...others]
}
