import type { CustomerName } from '../../../master/customers'
import type { GoodsItem } from '../../../master/goods'
import type { Tenant } from '../../../system/tenants'
import type { Bill, WantedLine } from '@/api/bill'
import dayjs from 'dayjs'
import { saleLine } from '../../../bills/lines'
import { APPROVED, CANCELLED, EFFECTIVE, SAVED } from '../../../bills/states'
import { rounded, sumOf } from '../../../kit/amounts'
import { idOf, sampleNumber, sampleOf } from '../../../kit/make'
import { customerNamed, customersOf, REGULAR_CUSTOMER } from '../../../master/customers'
import { goodsOf } from '../../../master/goods'
import { isPlentiful, sampleStock } from '../../../master/sampleStock'
import { warehouseNamed } from '../../../master/warehouses'
import { inCash } from './payments'
import { soldTo } from './sampleSale'

const REGULAR_BILLS = 41

/** The regular customer's bills all have it, so that its prices have a history. */
const STAPLE = '100%橙汁'

function sampleLines(billId: string, warehouseId: string, goods: GoodsItem[]): WantedLine[] {
  return goods.map((item, index): WantedLine => {
    const unitType = sampleOf(item.unitList, 'unit', billId, index).unitType
    const isReturn = index === 2 && sampleNumber(0, 5, 'return', billId) === 0
    return {
      id: idOf('line', billId, index),
      goodsId: item.id,
      warehouseId,
      unitType,
      unitQuantity: isReturn ? -1 : sampleNumber(1, unitType === 0 ? 20 : 4, 'quantity', billId, index),
      isGift: index === 3,
      discountRate: index === 0 ? sampleOf([100, 100, 98, 95], 'discount', billId) : undefined,
      returnReason: isReturn ? '临期' : undefined,
      remarks: index === 1 && sampleNumber(0, 3, 'remark', billId) === 0 ? '请放在店门口左侧的冰柜旁边' : '',
    }
  })
}

function plainSale(tenant: Tenant, customerName: CustomerName, index: number, daysAgo: number, billState: number): Bill {
  const id = idOf('sale bill', tenant.name, customerName, index)
  const customer = customerNamed(tenant, customerName)
  const { id: warehouseId } = warehouseNamed(tenant, '主仓库')
  const sold = goodsOf(tenant).rows.filter(({ isStop, isNewcomer, isMultiflavor, baseWholesalePrice }) => !isStop && !isNewcomer && !isMultiflavor && baseWholesalePrice)
  const others = Array.from({ length: sampleNumber(1, 5, 'lines', id) }, (_, line) => sampleOf(sold, 'goods', id, line))
  // Goods on a bill that isn't delivered yet must still be in stock.
  const isOpen = billState === SAVED || billState === APPROVED
  const goods = [...new Set([...sold.filter(({ name }) => name === STAPLE), ...others])]
    .filter(item => !isOpen || isPlentiful(tenant, item, warehouseId))
  const billDetail = sampleLines(id, warehouseId, goods).map((wanted) => {
    const line = saleLine(tenant, customer, wanted)
    const [batch] = sampleStock(tenant, goodsOf(tenant).find(line.goodsId), warehouseId).batches
    return { ...line, returnReason: wanted.returnReason, remarks: wanted.remarks, manufactureDate: batch?.manufactureDate }
  })
  const time = dayjs().subtract(daysAgo, 'day').startOf('day').add(sampleNumber(8 * 60, 18 * 60, 'time', id), 'minute')
  // Paid in cash, in part, or left on account.
  const share = sampleOf([1, 0.5, 0, 0], 'paid', id)
  const amount = sumOf(billDetail, ({ saleAmount }) => saleAmount)
  return soldTo(tenant, customer, billDetail, {
    id,
    billNo: `XS${time.format('YYYYMMDD')}${customer.code.slice(1)}${String(index + 1).padStart(2, '0')}`,
    billState,
    businessTime: time.format('YYYY-MM-DD HH:mm:ss'),
    createTime: time.format('YYYY-MM-DD HH:mm:ss'),
    remarks: '',
    warehouseId,
    dataSourceType: sampleOf([20, 25, 25, 26, 27], 'source', id),
  }, share && amount ? [inCash(rounded(amount * share))] : [])
}

/** The daily business: many customers, over the last three months. */
export function plainSales(tenant: Tenant): Bill[] {
  const regular = Array.from({ length: REGULAR_BILLS }, (_, index) => plainSale(tenant, REGULAR_CUSTOMER, index, 1 + Math.floor(index * 0.7), EFFECTIVE))
  const others = customersOf(tenant).rows.flatMap(({ name, isStop, isNewcomer }) => {
    const count = name === REGULAR_CUSTOMER || isStop || isNewcomer ? 0 : sampleNumber(0, 5, 'bills', name)
    return Array.from({ length: count }, (_, index) => {
      const daysAgo = sampleNumber(1, 90, 'day', name, index)
      const billState = sampleOf([EFFECTIVE, EFFECTIVE, EFFECTIVE, EFFECTIVE, EFFECTIVE, SAVED, APPROVED, CANCELLED], 'state', name, index)
      // Nobody leaves an order lying for a month.
      const isForgotten = billState === SAVED && daysAgo > 30
      return plainSale(tenant, name as CustomerName, index, daysAgo, isForgotten ? EFFECTIVE : billState)
    })
  })
  return [...regular, ...others]
}
