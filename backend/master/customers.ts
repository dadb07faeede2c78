import type { Tenant } from '../system/tenants'
import type { KindName } from './kinds'
import type { EmployeeName } from './staff'
import type { ChainCustomer } from '@/api/chainCustomer'
import type { Customer } from '@/api/customer'
import dayjs from 'dayjs'
import { belongingTo, idOf, sampleNumber, sampleOf } from '../kit/make'
import { among, containedIn, equalTo, Records } from '../kit/records'
import { added } from '../system/catalog'
import { routesOf } from './fleet'
import { filedUnder, kindNamed } from './kinds'
import { priceTypeNamed } from './priceTypes'
import { employeeNamed } from './staff'
import { otherCompaniesOf, supplierNamed } from './suppliers'
import { warehouseNamed } from './warehouses'

const shops = {
  芙蓉片区: ['好邻居便利店', '阳光超市', '学府食堂', '老街小吃', '百姓生活馆', '江边烧烤', '小周杂货铺', '五一广场24小时便利店', '蓉园酒家'],
  雨花片区: ['雨花农贸市场12号', '高桥烟酒行', '树木岭超市', '香樟便利店', '圭塘饭馆', '东塘水果店', '井湾子副食', '万家利市场部', '红星批发部'],
  岳麓片区: ['麓山南路奶茶铺', '大学城超市一店', '大学城超市二店', '桃子湖餐厅', '观沙岭便利店', '银盆岭副食', '溁湾镇烟酒', '麓谷食堂', '洋湖生鲜'],
  天心片区: ['南门口小卖部', '书院路粮油店', '坡子街小吃', '黑石铺超市', '省府便利店', '天心阁茶馆', '大托副食', '侯家塘餐馆', '新姚路水果行'],
  开福片区: ['四方坪超市', '伍家岭副食', '湘春路面馆', '捞刀河批发部', '浏阳河酒家', '北辰便利店', '月湖公园小卖部', '洪山桥食堂', '开福区机关幼儿园及附属小学联合食堂采购部（含青竹湖校区）'],
} as const satisfies Partial<Record<KindName<'customerArea'>, readonly string[]>>

export type CustomerName = (typeof shops)[keyof typeof shops][number]

/** Has so many bills, prices and open items that every list about him scrolls. */
export const REGULAR_CUSTOMER: CustomerName = '好邻居便利店'

/** A young chain, whose stores have bought nothing yet. */
const YOUNG_CHAIN = 'A&B 100%优选连锁'
const youngStores = Array.from({ length: 25 }, (_, index) => `望城优选${index + 1}号店` as CustomerName)

/** Chains and their stores. Most have none yet. */
const chains: Record<string, CustomerName[]> = {
  大学城超市连锁: ['大学城超市一店', '大学城超市二店'],
  北辰便利连锁: ['北辰便利店', '省府便利店', '香樟便利店'],
  麓谷餐饮集团: ['麓谷食堂'],
  ...Object.fromEntries([
    '湘江百货',
    '楚味餐饮',
    '星城药房',
    '晨光早餐',
    '四季果业',
    '华容道火锅',
    '江南茶饮',
    '小康生鲜',
    '汇通超市',
    '南国粮行',
    '欣欣幼教',
    '新桥连锁旅馆',
    '洞庭鱼馆',
    '天天见便利',
    '望城社区食堂',
    '长株潭高速服务区餐饮管理有限公司',
    '巷子深酒行',
    '白鹭校园超市',
  ].map(name => [name, []])),
  [YOUNG_CHAIN]: youngStores,
}

/** The middle of the town, in GCJ-02. */
const TOWN = { latitude: 28.1941, longitude: 112.9823 }

/** Special data of some customers, for trying out the app's rules. */
const special: { [name in CustomerName]?: Partial<Customer> } = {
  好邻居便利店: { isOffer: true, debtLimit: 50000, overrunRule: 1 },
  阳光超市: { discountRate: 95, priceOrderKind: 1 },
  学府食堂: { isOffer: true, isOnlyOfferGoods: true, settlementMethod: 2, accountingPeriodDays: undefined, reconciliationDate: '25', paymentDate: '31' },
  老街小吃: { address: '', latitude: null, longitude: null },
  百姓生活馆: { address: '', customerAddresss: [{ id: idOf('address', '百姓生活馆'), address: '芙蓉路66号后门', contacter: '小李', phone: '13700000066' }] },
  江边烧烤: { contacter: '', phone: '' },
  小周杂货铺: { salesmanId: '', salesmanName: '', salesmanDeptId: '', salesmanDeptName: '' },
  高桥烟酒行: {
    customerContacters: Array.from({ length: 11 }, (_, index) =>
      ({ id: idOf('contact', index), name: `店员${index + 1}`, post: index ? '采购' : '老板', phone1: `0731-8500${1000 + index}` })),
  },
  东塘水果店: { isStop: true },
  南门口小卖部: { latitude: null, longitude: null },
  天心阁茶馆: { latitude: String(TOWN.latitude), longitude: String(TOWN.longitude) },
  月湖公园小卖部: { isStop: true },
}

const salesmen: EmployeeName[] = ['李晓明', '李晓明', '李晓明', '周强', '吴桂兰', '冯雪']

const MADE = { createName: '王建国', createTime: '2024-03-01 09:00:00' }

function coordinatesOf(name: string) {
  const away = (axis: string) => sampleNumber(-60_000, 60_000, 'place', axis, name) / 1_000_000
  return { latitude: (TOWN.latitude + away('latitude')).toFixed(6), longitude: (TOWN.longitude + away('longitude')).toFixed(6) }
}

interface CustomerItem extends Customer {
  /** No sample bill has him. */
  isNewcomer?: boolean
}

function customer(tenant: Tenant, name: CustomerName, areaName: KindName<'customerArea'>, index: number): CustomerItem {
  const salesman = employeeNamed(tenant, sampleOf(salesmen, 'salesman', name))
  const priceType = priceTypeNamed(areaName === '开福片区' ? '餐饮价' : '批发价')
  const chain = Object.keys(chains).find(chain => chains[chain].includes(name))
  const warehouse = index % 4 === 1 ? warehouseNamed(tenant, sampleOf(['城东仓', '城西仓'] as const, 'warehouse', name)) : undefined
  const advance = index % 5 === 0 ? sampleNumber(1, 12, 'advance', name) * 100 : 0
  return {
    id: idOf('customer', tenant.name, name),
    code: `K${1001 + index}`,
    name,
    isStop: false,
    customerAreaId: kindNamed(tenant, 'customerArea', areaName).id,
    customerAreaName: areaName,
    customerType: sampleOf(['便利店', '超市', '餐饮'], 'type', name),
    customerLevel: sampleOf(['A', 'B', 'C'], 'level', name),
    contacter: sampleOf(['王老板', '李姐', '刘经理', '小陈', '老张'], 'contact', name),
    phone: `138${sampleNumber(10_000_000, 99_999_999, 'customer', name)}`,
    address: `长沙市${areaName.replace('片', '')}${sampleOf(['解放', '劳动', '人民', '韶山'], 'road', name)}路${sampleNumber(1, 480, 'number', name)}号`,
    ...chain === YOUNG_CHAIN ? { isNewcomer: true } : coordinatesOf(name),
    iconPath: '',
    customerAddresss: [],
    commonAdvanceReceiptsBalance: advance,
    commonAdvanceReceiptsLock: 0,
    commonAdvanceReceiptsAmount: advance,
    salesmanId: salesman.id,
    salesmanName: salesman.name,
    salesmanDeptId: salesman.departmentId,
    salesmanDeptName: salesman.departmentName,
    defaultWarehouseId: warehouse?.id,
    defaultWarehouseName: warehouse?.name,
    ...otherSides(tenant, name),
    isChainStore: Boolean(chain),
    chainCustomerId: chain && chainId(tenant, chain),
    chainCustomerName: chain,
    isOffer: false,
    isOnlyOfferGoods: false,
    priceOrderKind: 0,
    applySupplyPrice: priceType.id,
    applySupplyPriceName: priceType.name,
    discountRate: 100,
    deliveryMethod: 0,
    deliveryMethodChs: '送货',
    expectedDeliveryDate: dayjs().add(1, 'day').format('YYYY-MM-DD'),
    expectedDeliveryDateType: 4,
    settlementMethod: 1,
    accountingPeriodDays: 30,
    isManageInvoices: false,
    customerContacters: [],
    ...MADE,
    ...special[name],
  }
}

const carriers: { [name in CustomerName]?: string } = { 捞刀河批发部: '顺路物流', 红星批发部: '高桥装卸队' }

/** The supplier and the other company that a customer is too: a wholesaler may also sell to us, or carry goods. */
function otherSides(tenant: Tenant, name: CustomerName): Partial<Customer> {
  const supplier = name === '红星批发部' ? supplierNamed(tenant, '水乡商贸') : undefined
  const company = otherCompaniesOf(tenant).rows.find(company => company.name === carriers[name])
  return {
    isSupplier: Boolean(supplier),
    supplierId: supplier?.id,
    supplierName: supplier?.name,
    isOtherCompany: Boolean(company),
    otherCompanyId: company?.id,
    otherCompanyName: company?.name,
  }
}

function chainId(tenant: Tenant, name: string): string {
  return idOf('chain', tenant.name, name)
}

interface Placed { latitude?: number | string | null, longitude?: number | string | null, distance?: number }

/** Adds the distance in metres, as the crow flies, if the record has a place and the query tells the caller's. */
export function withDistance<R extends Placed>(record: R, { latitude, longitude }: Record<string, unknown>): R {
  if (!record.latitude || !latitude)
    return record
  const radians = (degrees: unknown) => Number(degrees) * Math.PI / 180
  const [from, to] = [radians(latitude), radians(record.latitude)]
  const east = radians(record.longitude) - radians(longitude)
  const angle = Math.sin((to - from) / 2) ** 2 + Math.cos(from) * Math.cos(to) * Math.sin(east / 2) ** 2
  return { ...record, distance: Math.round(2 * 6_371_000 * Math.asin(Math.sqrt(angle))) }
}

/** Records without a distance come last. */
const byDistance = { 'is_distance, distance': ({ distance }: Placed) => distance ?? Number.MAX_SAFE_INTEGER }

const LABELS: Record<string, keyof Customer> = { 1: 'isSupplier', 2: 'isOffer', 3: 'isChainStore' }
const CHOICES = ['customerType', 'customerLevel', 'salesmanId', 'applySupplyPrice', 'deliveryMethod', 'expectedDeliveryDateType', 'settlementMethod', 'priceOrderKind'] as const

export const customersOf = belongingTo((tenant: Tenant) => {
  const rows = Object.entries({ ...shops, 望城片区: youngStores }).flatMap(([area, names]) => names.map(name => ({ name, area: area as keyof typeof shops })))
  return new Records(rows.map(({ name, area }, index) => customer(tenant, name, area, index)), {
    addsLast: true,
    filters: {
      keywords: containedIn('name', 'code', 'phone', 'contacter', 'address'),
      ids: equalTo('id'),
      status: equalTo('isStop'),
      customerAreaIds: filedUnder(tenant, 'customerArea', 'customerAreaId'),
      chainCustomerId: equalTo('chainCustomerId'),
      excludeChain: ({ isChainStore }, isWanted) => !(isWanted && isChainStore),
      ...Object.fromEntries(CHOICES.map(field => [field, equalTo<Customer>(field)])),
      isManageInvoices: ({ isManageInvoices }, wanted) => among(wanted, isManageInvoices ? 1 : 0),
      customerLabels: (customer, wanted) => [wanted].flat().some(label => customer[LABELS[String(label)]]),
      arrearsAmountBegin: ({ arrearsAmount = 0 }, least) => arrearsAmount >= Number(least),
      arrearsAmountEnd: ({ arrearsAmount = 0 }, most) => arrearsAmount <= Number(most),
      // A route serves the district that it is named after.
      deliveryRouteIds: ({ customerAreaName }, wanted) =>
        routesOf(tenant).rows.some(({ id, name }) => among(wanted, id) && customerAreaName.startsWith(name.slice(0, 2))),
      ...Object.fromEntries(added('customerFilters').flatMap(Object.entries).map(([name, idsFor]) =>
        [name, ({ id }: Customer, wanted: unknown) => idsFor(tenant, [wanted].flat().map(String)).includes(id)])),
    },
    sorts: {
      ...byDistance,
      code: ({ code }) => code,
      name: ({ name }) => name,
      customerAreaName: ({ customerAreaName }) => customerAreaName,
    },
  })
})

export function customerNamed(tenant: Tenant, name: CustomerName): Customer {
  return customersOf(tenant).rows.find(customer => customer.name === name)!
}

export const chainCustomersOf = belongingTo((tenant: Tenant) => new Records(
  Object.keys(chains).map((name, index): ChainCustomer => ({
    id: chainId(tenant, name),
    code: `L${101 + index}`,
    name,
    isStop: name === '新桥连锁旅馆',
    contacter: '采购部',
    phone: `139${sampleNumber(10_000_000, 99_999_999, 'chain', name)}`,
    address: index % 5 ? `长沙市岳麓大道${index * 8 + 1}号` : '',
    ...coordinatesOf(name),
    chainStoreNo: 0,
    settlementMethod: 0,
    ...MADE,
  })),
  {
    addsLast: true,
    filters: { keywords: containedIn('name', 'code', 'phone', 'contacter'), status: equalTo('isStop') },
    sorts: { ...byDistance, code: ({ code }) => code, name: ({ name }) => name },
  },
))

export function storesOf(tenant: Tenant, chainId: string): Customer[] {
  return customersOf(tenant).rows.filter(({ chainCustomerId }) => chainCustomerId === chainId)
}
