import type { Stored, StoredBill } from '../../../bills/billType'
import type { CustomerName } from '../../../master/customers'
import type { EmployeeName } from '../../../master/staff'
import type { Tenant } from '../../../system/tenants'
import type { SaleSample } from '../../sale/samples/sampleSale'
import type { Stop, Trip } from '../trip'
import type { Line } from '@/api/bill'
import dayjs from 'dayjs'
import { CATS } from '../../../../src/common/config/bills'
import { saleLine } from '../../../bills/lines'
import { APPROVED, EFFECTIVE } from '../../../bills/states'
import { workedOut } from '../../../bills/store'
import { idOf, sampleNumber, sampleOf } from '../../../kit/make'
import { customersOf } from '../../../master/customers'
import { carsOf, routesOf } from '../../../master/fleet'
import { employeeNamed } from '../../../master/staff'
import { prepaidOrder, sampleReturn } from '../../returns/samples'
import { byBank, collected, inCash, paid } from '../../sale/samples/payments'
import { sampleSale } from '../../sale/samples/sampleSale'
import { DELIVERED, ON_THE_ROAD, WAITING } from '../trip'

const BIG = { unitType: 1 } as const

interface Door extends Omit<SaleSample, 'remarks'> {
  is?: 'return' | 'old' | 'prepaid' | 'notDelivered'
  /** How many small units of the first line were refused. */
  refused?: number
}

interface TripSample {
  remarks: string
  state: number
  daysAgo: number
  route: string
  /** The first one drives. */
  crew: EmployeeName[]
  doors: Door[]
}

/** One of each kind of bill that a driver meets. */
const MIXED: Door[] = [
  { customer: '香樟便利店', goods: [['春芽乌龙茶', 2, BIG], ['老灶酱油', 7], ['银丝挂面', 3]] },
  { customer: '圭塘饭馆', goods: [['山茶花籽油', 1, BIG], ['盐滩食用盐', 9]] },
  { customer: '东塘水果店', goods: [['麦田苏打饼干', 13]] },
  { customer: '香樟便利店', is: 'old', goods: [['醋坛陈醋', 2, BIG]] },
  { customer: '井湾子副食', is: 'return', goods: [['老灶酱油', 4]] },
  { customer: '井湾子副食', goods: [['晨露纯牛奶', 16], ['脆脆薯片', 10], ['净白洗衣液', 2]] },
  { customer: '江边烧烤', goods: [['麓下啤酒', 3, BIG]] },
]

/** The bills of a delivery as they stand in the evening: some are settled, one was not delivered. */
const SETTLED: Door[] = [
  { customer: '桃子湖餐厅', goods: [['金穗大米', 4], ['老灶酱油', 5]], ways: [inCash(100), byBank()] },
  { customer: '观沙岭便利店', goods: [['春芽乌龙茶', 20], ['柔柔抽纸', 12]], refused: 5, odd: 0.8, ways: [inCash()] },
  { customer: '银盆岭副食', goods: [['醋坛陈醋', 1, BIG], ['银丝挂面', -2, { returnReason: '包装破损' }]], ways: [collected(20)] },
  { customer: '麓谷食堂', is: 'notDelivered', goods: [['稻香湾香米', 2, BIG]] },
  { customer: '溁湾镇烟酒', is: 'return', goods: [['麓下啤酒', 6]], ways: [inCash()] },
  { customer: '溁湾镇烟酒', is: 'prepaid', goods: [['洞庭春浓香白酒', 1, BIG]] },
  { customer: '观沙岭便利店', is: 'old', goods: [['云朵卷纸', 30]] },
  { customer: '开福区机关幼儿园及附属小学联合食堂采购部（含青竹湖校区）', goods: [['咔滋虾条', 10, { saleSpecialCode: '4' }]], header: { dataSourceType: 55 } },
  ...MIXED.slice(5),
]

const SHOPS: CustomerName[] = ['南门口小卖部', '书院路粮油店', '坡子街小吃', '黑石铺超市', '新姚路水果行', '湘春路面馆', '捞刀河批发部', '月湖公园小卖部']
const STAPLES = ['春芽乌龙茶', '麓下啤酒', '咔滋虾条', '盐滩食用盐', '柔柔抽纸']

function plainDoors(count: number, name: string): Door[] {
  return Array.from({ length: count }, (_, index) =>
    ({ customer: sampleOf(SHOPS, name, index), goods: [[sampleOf(STAPLES, 'goods', name, index), sampleNumber(1, 9, 'quantity', name, index)]] }))
}

const TRIPS: TripSample[] = [
  { remarks: '上午十点前送到', state: WAITING, daysAgo: 1, route: '雨花早班线', crew: ['沈磊', '王建国'], doors: MIXED },
  { remarks: '', state: WAITING, daysAgo: 1, route: '天心午班线', crew: ['沈磊', '李晓明'], doors: plainDoors(3, 'noon') },
  { remarks: '已送过半，还剩两家', state: ON_THE_ROAD, daysAgo: 1, route: '岳麓早班线', crew: ['沈磊', '王建国'], doors: SETTLED },
  { remarks: '整车散单，按客户对账', state: ON_THE_ROAD, daysAgo: 2, route: '开福午班线', crew: ['杨帆', '王建国'], doors: MIXED },
  { remarks: '临时加的一趟', state: ON_THE_ROAD, daysAgo: 2, route: '芙蓉午班线', crew: ['杨帆', '王建国'], doors: MIXED.slice(0, 4) },
  { remarks: '傍晚补送', state: ON_THE_ROAD, daysAgo: 2, route: '望城午班线', crew: ['朱军', '王建国'], doors: MIXED.slice(0, 4) },
  { remarks: '已交账', state: DELIVERED, daysAgo: 6, route: '岳麓周末线', crew: ['沈磊', '王建国', '李晓明'], doors: SETTLED },
  { remarks: '节前铺货，两百单', state: ON_THE_ROAD, daysAgo: 45, route: '星沙周末线', crew: ['沈磊', '王建国'], doors: plainDoors(200, 'festival') },
]

/** The first line of dated goods comes out of two batches; the others have none. */
function withBatches(lines: Line[]): Line[] {
  const first = lines.find(({ isEnableExpiration }) => isEnableExpiration)
  const [older, newer] = [170, 60].map(days => dayjs().subtract(days, 'day').format('YYYY-MM-DD'))
  return lines.map(line => line === first
    ? { ...line, manufactureDate: older, billManufactureDate: [{ manufactureDate: older, quantity: 10 }, { manufactureDate: newer, quantity: Number(line.quantity) - 10 }] }
    : line)
}

function withRefusal(tenant: Tenant, sale: StoredBill, { refused, ways = [] }: Door): StoredBill {
  if (!refused)
    return sale
  const customer = customersOf(tenant).find(sale.customerId)
  const [source, ...others] = sale.billDetail
  const { goodsId, warehouseId } = source
  const line = saleLine(tenant, customer, { id: idOf('refused', source.id), goodsId, warehouseId, unitQuantity: -refused })
  const bill = workedOut(tenant, { ...sale, billDetail: [source, { ...line, isReturn: true, parentId1: source.id, returnReason: '拒收' }, ...others] })
  return { ...bill, billPayment: paid(tenant, customer, bill.id, bill.receivableAmount ?? 0, ways) }
}

/** The bill of a door. If the goods were paid with an order, that order comes first. */
function billsFor(tenant: Tenant, door: Door, { route, daysAgo }: TripSample, place: number, serial: string): StoredBill[] {
  const { is, customer, goods, ways, odd } = door
  const time = dayjs().subtract(is === 'old' ? daysAgo + 50 : daysAgo + 1, 'day').hour(7).startOf('hour').add(place, 'minute')
  const at = time.format('YYYY-MM-DD HH:mm:ss')
  const header = { ...door.header, billNo: `XS${time.format('YYYYMMDD')}${serial}`, businessTime: at, createTime: at }
  const sample = { customer, goods, ways, odd, header, remarks: `${route}第${place + 1}站`, state: is === 'old' ? EFFECTIVE : APPROVED }
  if (is === 'return')
    return [sampleReturn(tenant, sample, place)]
  const sale = sampleSale(tenant, sample, place)
  if (is === 'prepaid')
    return Object.values(prepaidOrder(tenant, { ...sale, billPayment: [] }, `${route}订货会`))
  return [withRefusal(tenant, { ...sale, billDetail: withBatches(sale.billDetail) }, door)]
}

/** Deliveries in each state, each after the bills that it carries. */
export function* sampleTrips(tenant: Tenant): Generator<Stored> {
  for (const [index, sample] of TRIPS.entries()) {
    const { remarks, state, daysAgo, route, crew, doors } = sample
    const id = idOf('delivery', tenant.name, route)
    const stops: Stop[] = []
    for (const [place, door] of doors.entries()) {
      const bills = billsFor(tenant, door, sample, place, `5${index}${String(place + 1).padStart(3, '0')}`)
      yield* bills
      stops.push({
        id: idOf('stop', id, place),
        billId: bills.at(-1)!.id,
        isOld: door.is === 'old',
        isNotDelivered: door.is === 'notDelivered',
        isSettled: Boolean(door.ways),
      })
    }
    const time = dayjs().subtract(daysAgo, 'day').hour(8).startOf('hour').subtract(index, 'minute')
    const shipperIds = crew.map(name => employeeNamed(tenant, name).id)
    yield {
      id,
      billNo: `PS${time.format('YYYYMMDD')}000${index + 1}`,
      billCatId: CATS.DELIVERY.id,
      billState: state,
      businessTime: time.format('YYYY-MM-DD HH:mm:ss'),
      createTime: time.format('YYYY-MM-DD HH:mm:ss'),
      remarks,
      stops,
      carId: carsOf(tenant).rows[index].id,
      deliveryRouteId: routesOf(tenant).rows.find(({ name }) => name === route)!.id,
      driverId: shipperIds[0],
      shipperIds,
    } satisfies Trip as Stored
  }
}
