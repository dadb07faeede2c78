import type { CustomerName } from '../../../master/customers'
import type { GoodsItem } from '../../../master/goods'
import type { BrandName } from '../../../master/suppliers'
import type { Tenant } from '../../../system/tenants'
import type { Way } from '../../sale/samples/payments'
import type { StoredOrder } from '../progress'
import type { Line, WantedLine } from '@/api/bill'
import dayjs from 'dayjs'
import { fromCustomer } from '../../../bills/headers'
import { APPROVED, CANCELLED, EFFECTIVE, SAVED } from '../../../bills/states'
import { rounded, sumOf } from '../../../kit/amounts'
import { idOf } from '../../../kit/make'
import { chainCustomersOf, customerNamed } from '../../../master/customers'
import { goodsOf } from '../../../master/goods'
import { brandNamed } from '../../../master/suppliers'
import { warehouseNamed } from '../../../master/warehouses'
import { byBank, inCash, online, paid } from '../../sale/samples/payments'
import { orderLine } from '../order'
import { BY_HAND, OPEN, SHIPPED } from '../progress'
import { goodsOfBrand } from '../promises'

const busiTypes = ['定品定量', '专款专用', '普通订单'] as const

/** The quantity is in the biggest unit, unless `changes` names another. A price in `changes` is a set one (指定活动价). */
type Ordered = [name: string, quantity: number, changes?: Partial<WantedLine>]

interface Sample {
  title: string
  type: (typeof busiTypes)[number]
  customer: CustomerName
  state?: number
  /** Was completed by hand. */
  isOver?: true
  source?: number
  daysAgo?: number
  /** Which goods, or how many of any. When left out: all goods of `brands`, or five of any. */
  goods?: Ordered[] | number
  /** The share of each line that has been shipped. */
  shipped?: number
  /** Limits an order of earmarked money. */
  brands?: BrandName[]
  /** The chain has ordered for its stores. */
  byChain?: true
  ways?: Way[]
}

const notable: Sample[] = [
  { title: '中秋礼盒预售', type: '定品定量', customer: '好邻居便利店' },
  { title: '夏季饮料订货', type: '普通订单', customer: '好邻居便利店', shipped: 0.5 },
  { title: '清泉专项款', type: '专款专用', customer: '阳光超市', brands: ['清泉', '山涧'] },
  { title: '开学季食堂备货', type: '普通订单', customer: '学府食堂' },
  { title: '连锁统一采购', type: '普通订单', customer: '大学城超市一店', byChain: true },
  { title: '已发完的年货订单', type: '定品定量', customer: '江边烧烤', shipped: 1 },
  { title: '连锁品牌专款', type: '专款专用', customer: '大学城超市一店', byChain: true, brands: ['竹影', '春芽'], daysAgo: 1, ways: [byBank(300)] },
  { title: '三百行的订货会订单', type: '普通订单', customer: '红星批发部', goods: 300, source: 30, daysAgo: 3 },
  {
    title: '活动价、赠品和锁库',
    type: '普通订单',
    customer: '四方坪超市',
    daysAgo: 0,
    goods: [['云朵卷纸', 1, { isLockInventory: true }], ['竹影绿茶', 20, { unitPrice: 33.33 }], ['竹影绿茶', 5, { isGift: true, unitType: 0 }], ['散装大米', 2.5]],
  },
  { title: '啤酒只剩十瓶，虾条已发完', type: '定品定量', customer: '伍家岭副食', daysAgo: 1, shipped: 5 / 6, goods: [['冰河谷啤酒', 5], ['咔滋虾条', 1, { unitType: 0 }]], ways: [inCash(100)] },
  { title: '预收了定金的订单', type: '普通订单', customer: '北辰便利店', state: SAVED, daysAgo: 0, ways: [inCash(100), byBank(50)] },
  { title: '线上待支付的订单', type: '普通订单', customer: '北辰便利店', state: SAVED, daysAgo: 1, ways: [online(1, 80)] },
  { title: '线上已支付的订单', type: '普通订单', customer: '省府便利店', daysAgo: 2, ways: [online(2, 120)] },
]

const THEMES = ['年货节', '端午粽礼', '双十一囤货', '春季订货会', '新店开业首批铺货及陈列支持（含冰柜投放与门头制作）']
const SHOPS: CustomerName[] = ['高桥烟酒行', '树木岭超市', '香樟便利店', '圭塘饭馆', '银盆岭副食', '黑石铺超市', '捞刀河批发部']
const STATES = [EFFECTIVE, SAVED, EFFECTIVE, CANCELLED, SAVED, EFFECTIVE, APPROVED, EFFECTIVE]

const plain = Array.from({ length: 45 - notable.length }, (_, index): Sample => {
  const state = STATES[index % STATES.length]
  return {
    title: `${THEMES[index % THEMES.length]}（${index + 1}）`,
    type: busiTypes[(index + 1) % busiTypes.length],
    customer: SHOPS[index % SHOPS.length],
    state,
    source: [25, 20, 30, 25, 1][index % 5],
    daysAgo: index,
    shipped: state === EFFECTIVE ? [0, 0.2, 0.5, 0.8, 0][index % 5] : 0,
    ...index % 8 === 5 && { isOver: true },
  }
})

function goodsFor(tenant: Tenant, { goods, brands = [] }: Sample, index: number): [GoodsItem, number, Partial<WantedLine>?][] {
  const { rows } = goodsOf(tenant)
  if (Array.isArray(goods))
    return goods.map(([name, ...rest]) => [rows.find(row => row.name === name)!, ...rest])
  const sold = rows.filter(({ isStop, isNewcomer, baseWholesalePrice }) => !isStop && !isNewcomer && baseWholesalePrice)
  const chosen = brands.length
    ? brands.flatMap(name => goodsOfBrand(tenant, brandNamed(tenant, name).id))
    : Array.from({ length: goods ?? 5 }, (_, place) => sold[(index * 4 + place) % sold.length])
  return chosen.map(row => [row, 10])
}

function sampleOrder(tenant: Tenant, sample: Sample, index: number): StoredOrder {
  const { title, type, state = EFFECTIVE, source = 25, daysAgo = index * 4 + 2, shipped = 0, brands = [], byChain, ways } = sample
  const id = idOf('sale order', tenant.name, title)
  const warehouseId = warehouseNamed(tenant, '主仓库').id
  const customer = customerNamed(tenant, sample.customer)
  const chain = byChain && chainCustomersOf(tenant).find(customer.chainCustomerId)
  const time = dayjs().subtract(daysAgo, 'day').format(daysAgo ? 'YYYY-MM-DD 10:00:00' : 'YYYY-MM-DD 00:00:00')

  const billDetail = goodsFor(tenant, sample, index).map(([goods, unitQuantity, changes], place): Line => {
    const wanted = { id: idOf('line', id, place), goodsId: goods.id, warehouseId, unitType: goods.unitList.at(-1)!.unitType, unitQuantity, ...changes }
    return {
      ...orderLine(tenant, wanted, customer.id),
      priceType: type === '定品定量' || changes?.unitPrice ? 1 : 0,
      isLockInventory: Boolean(changes?.isLockInventory),
      sortValue: place + 1,
    }
  })

  return {
    ...fromCustomer(customer),
    ...chain && { customerId: chain.id, customerName: chain.name },
    id,
    title,
    billNo: `DD${time.slice(0, 10).replaceAll('-', '')}${String(index + 1).padStart(4, '0')}`,
    billCatId: 1,
    billState: state,
    overStatus: sample.isOver ? BY_HAND : shipped === 1 ? SHIPPED : OPEN,
    dataSourceType: source,
    busiType: busiTypes.indexOf(type),
    scopeType: brands.length ? 1 : 0,
    isFixBrand: brands.length > 0,
    billBrand: brands.map(brand => ({ brandId: brandNamed(tenant, brand).id, brandName: brand })),
    isChainCustomers: Boolean(byChain),
    isWarehouseMulti: false,
    businessTime: time,
    createTime: time,
    warehouseId,
    shippedBefore: shipped,
    billDetail,
    billPayment: ways ? paid(tenant, customer, id, rounded(sumOf(billDetail, ({ saleAmount }) => saleAmount)), ways) : [],
  }
}

export function sampleSaleOrders(tenant: Tenant): StoredOrder[] {
  return [...notable, ...plain].map((sample, index) => sampleOrder(tenant, sample, index))
}
