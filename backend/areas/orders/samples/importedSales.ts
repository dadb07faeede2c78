import type { CustomerName } from '../../../master/customers'
import type { Tenant } from '../../../system/tenants'
import type { Bill, Line, OrderLine } from '@/api/bill'
import dayjs from 'dayjs'
import { saleLine } from '../../../bills/lines'
import { APPROVED, EFFECTIVE, SAVED } from '../../../bills/states'
import { idOf } from '../../../kit/make'
import { customerNamed } from '../../../master/customers'
import { warehouseNamed } from '../../../master/warehouses'
import { soldTo } from '../../sale/samples/sampleSale'
import { agreementsOf, exhibitsOf, FROM_AGREEMENT, FROM_EXHIBIT, goodsOfBrand, promisedGoodsId } from '../promises'

/** The `dataSourceType` of a sale, by the `busiType` of the order that it delivers. */
const sources = [28, 29, 31]
const FOR_DISPLAY = '4'

const deliveries: [order: string, state: number][] = [
  ['中秋礼盒预售', SAVED],
  ['夏季饮料订货', SAVED],
  ['夏季饮料订货', APPROVED],
  ['清泉专项款', SAVED],
  ['开学季食堂备货', EFFECTIVE],
]

function headerOf(tenant: Tenant, id: string, billNo: string, daysAgo: number): Partial<Bill> & Pick<Bill, 'id'> {
  const time = dayjs().subtract(daysAgo, 'day').startOf('day').format('YYYY-MM-DD HH:mm:ss')
  return { id, billNo, businessTime: time, createTime: time, warehouseId: warehouseNamed(tenant, '主仓库').id }
}

/** Ships a little of the first goods of an order, at its prices. */
function delivered(tenant: Tenant, order: Bill, state: number, index: number): Bill {
  const customer = customerNamed(tenant, order.customerName as CustomerName)
  const id = idOf('delivery of an order', order.id, index)
  const billDetail = order.billDetail.filter(({ saleAmount }) => Number(saleAmount)).slice(0, 2).map((line: OrderLine, place): Line => {
    const { goodsId, warehouseId, unitType, unitPrice, priceType } = line
    const wanted = { id: idOf('line', id, place), goodsId, warehouseId, unitType, unitPrice, unitQuantity: 1 + place }
    return { ...saleLine(tenant, customer, wanted), priceSource: '订单引入', priceType, busiOrderGoodsId: line.id }
  })
  return soldTo(tenant, customer, billDetail, {
    ...headerOf(tenant, id, `XS${dayjs().format('YYYYMMDD')}${7001 + index}`, 0),
    billState: state,
    remarks: `${order.title}发货`,
    dataSourceType: sources[Number(order.busiType)],
    busiType: order.busiType,
    saleBookingId: order.id,
    dataSourceId: order.id,
    originalOrderNo: order.billNo,
  })
}

/** Goods that a customer gets for nothing, because of what he does for their brand. */
function promised(tenant: Tenant, source: { id: string, customerId: string, brandId: string }, header: Partial<Bill>, index: number): Bill {
  const customer = customerNamed(tenant, header.customerName as CustomerName)
  const id = idOf('promised sale', source.id)
  const known = headerOf(tenant, id, `XS${dayjs().format('YYYYMMDD')}${7101 + index}`, 0)
  const billDetail = goodsOfBrand(tenant, source.brandId).map((goods, place) => {
    const wanted = { id: idOf('line', id, place), goodsId: goods.id, warehouseId: known.warehouseId, unitQuantity: 3, saleSpecialCode: FOR_DISPLAY }
    return { ...saleLine(tenant, customer, wanted), dataSourceId: promisedGoodsId(source.id, goods.id) }
  })
  return soldTo(tenant, customer, billDetail, { ...known, ...header, dataSourceId: source.id })
}

/** Bills that were made from orders, from displays and from market activities. */
export function importedSales(tenant: Tenant, orders: Bill[]): Bill[] {
  const exhibit = exhibitsOf(tenant).rows[0]
  const agreement = agreementsOf(tenant).rows[2]
  return [
    ...deliveries.map(([title, state], index) => delivered(tenant, orders.find(order => order.title === title)!, state, index)),
    promised(tenant, exhibit, { customerName: exhibit.customerName, remarks: '定期陈列兑付', dataSourceType: FROM_EXHIBIT }, 0),
    promised(tenant, agreement, { customerName: agreement.customerName, remarks: '堆头活动兑付', dataSourceType: FROM_AGREEMENT, signBillNo: agreement.signBillNo }, 1),
  ]
}
