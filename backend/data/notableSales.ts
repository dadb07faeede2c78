import type { CustomerName } from './customers'
import type { Tenant } from './tenants'
import type { WarehouseName } from './warehouses'
import type { Bill, FeeLine, Line, WantedLine } from '@/api/bill'
import type { Customer } from '@/api/customer'
import dayjs from 'dayjs'
import { rounded, sumOf } from '../amounts'
import { customerNamed } from './customers'
import { goodsOf } from './goods'
import { fromCustomer, withNames } from './headers'
import { kindNamed } from './kinds'
import { saleLine } from './lines'
import { idOf } from './make'
import { reversalOf } from './reversal'
import { byBank, byExpenses, collected, fromAdvance, inCash, online, paid } from './samplePayments'
import { employeeNamed } from './staff'
import { isPlentiful } from './stock'
import { warehouseNamed } from './warehouses'

const [SAVED, EFFECTIVE, REVERSED, REVERSAL, APPROVED, CANCELLED] = [0, 3, 4, 5, 6, 10]

type SoldGoods = [name: string, quantity: number, changes?: Partial<WantedLine>]

interface Sample {
  customer: CustomerName
  /** Tells what one can see in the bill, and finds it in the list. */
  remarks: string
  state?: number
  daysAgo?: number
  goods: SoldGoods[]
  warehouse?: WarehouseName
  fees?: [name: string, amount: number][]
  odd?: number
  ways?: Parameters<typeof paid>[4]
  header?: Partial<Bill> | ((tenant: Tenant) => Partial<Bill>)
}

const picture = (name: string) => idOf('picture', name)

const PLAIN: SoldGoods[] = [['竹影绿茶', 2], ['银丝挂面', 1], ['老灶酱油', 1]]
const BIG = { unitType: 1 } as const
const LONG_REMARK = '请在早上六点半之前送到后门，从青竹湖校区东侧小路进，门卫处登记车牌；米和油放一楼库房，饮料放二楼冷藏间，纸品交给李老师签字。周五下午食堂大扫除不收货，改到周六上午。发票抬头按上次的开，随货一起给财务。临期商品不要，外箱破损的请当场换掉，差的数量下次补齐。'

function delivery(tenant: Tenant): Partial<Bill> {
  const driver = employeeNamed(tenant, '沈磊')
  const helpers = [employeeNamed(tenant, '韩梅'), employeeNamed(tenant, '秦玉')]
  return {
    driverId: driver.id,
    driverName: driver.name,
    shippers: helpers.map(({ id, name }) => ({ billId: '', shipperBy: id, shipperName: name, deliveryRate: 50 })),
    shippersName: helpers.map(({ name }) => name).join(','),
  }
}

/** Bills that show what a bill can be: each state, each way of paying, each source. */
const samples: Sample[] = [
  { customer: '五一广场24小时便利店', remarks: '老客户补货', goods: PLAIN },
  {
    customer: '开福区机关幼儿园及附属小学联合食堂采购部（含青竹湖校区）',
    remarks: LONG_REMARK,
    goods: [['金穗大米', 12], ['山茶花籽油', 2, BIG], ['海港婴幼儿全谷物营养强化高铁配方米粉（六个月以上适用，不含白砂糖）', 3], ['核桃湾纸皮核桃', 2.5], ['柔柔抽纸', 1, BIG]],
    fees: [['进店费', 35.5], ['陈列费', 12.25]],
    odd: 0.37,
    header: tenant => ({ ...delivery(tenant), attachments: ['shelf', 'carton', 'bottle'].map(picture).join(',') }),
  },
  {
    customer: '江边烧烤',
    remarks: '现金、转账、代收、预收款和市场费用都有，余款挂账',
    goods: [['麓下啤酒', 8, BIG], ['脆脆薯片', 6]],
    ways: [inCash(120.5), byBank(80), collected(50.05), fromAdvance(60), byExpenses(2)],
  },
  { customer: '高桥烟酒行', remarks: '审核后付了一半', state: APPROVED, goods: [['洞庭春浓香白酒', 2]], ways: [inCash(68)] },
  { customer: '圭塘饭馆', remarks: '线上待支付', state: APPROVED, goods: PLAIN, ways: [online(0)] },
  { customer: '香樟便利店', remarks: '线上支付中', goods: PLAIN, ways: [inCash(5), online(1)] },
  { customer: '万家利市场部', remarks: '线上已支付', state: APPROVED, goods: PLAIN, ways: [online(2)] },
  {
    customer: '四方坪超市',
    remarks: '已对单，付了一部分',
    state: EFFECTIVE,
    daysAgo: 1,
    goods: [['100%橙汁', 1, BIG], ['麦田苏打饼干', 5]],
    ways: [inCash(100)],
    header: { verifyState: 1, receipt: 'HZ0001,HZ0002' },
  },
  { customer: '麓谷食堂', remarks: '市场费用抵了一部分货款，其余转账', state: EFFECTIVE, daysAgo: 2, goods: [['金穗大米', 5]], ways: [byExpenses(2), byBank()] },
  { customer: '井湾子副食', remarks: '用了预收款', state: EFFECTIVE, daysAgo: 3, goods: PLAIN, ways: [fromAdvance(10)] },
  { customer: '伍家岭副食', remarks: '开错客户，已红冲', state: REVERSED, daysAgo: 2, goods: PLAIN, ways: [inCash()] },
  { customer: '北辰便利店', remarks: '客户取消订货', state: CANCELLED, daysAgo: 1, goods: PLAIN },
  {
    customer: '洋湖生鲜',
    remarks: '送新货，换回临期和破损的',
    goods: [
      ['晨露纯牛奶', 2, BIG],
      ['牧歌酸奶', -8, { returnReason: '临期' }],
      ['银丝挂面', -1, { returnReason: '包装破损' }],
    ],
  },
  { customer: '黑石铺超市', remarks: '全部退回，退现金', state: EFFECTIVE, daysAgo: 4, goods: [['脆脆薯片', -5, { returnReason: '滞销' }]], ways: [inCash()] },
  { customer: '省府便利店', remarks: '拜访时下单', goods: PLAIN, header: { dataSourceType: 27 } },
  { customer: '书院路粮油店', remarks: '车上现卖', goods: [['竹影绿茶', 1]], warehouse: '李晓明车仓', ways: [inCash()], header: { dataSourceType: 26 } },
  {
    customer: '侯家塘餐馆',
    remarks: '配送时加的货',
    state: APPROVED,
    goods: PLAIN,
    header: tenant => ({ ...delivery(tenant), dataSourceType: 45, deliveryBillId: idOf('delivery', tenant.name) }),
  },
  { customer: '大托副食', remarks: '库存不够，不能生效', goods: [['渔歌酱香白酒', 10]] },
  { customer: '天心阁茶馆', remarks: '开业赠品，不收款', state: EFFECTIVE, daysAgo: 5, goods: [['春芽乌龙茶', 2, { isGift: true }]] },
]

/** A line of each goods that can be sold, and again in big units until there are enough. */
function manyGoods(tenant: Tenant, count: number): SoldGoods[] {
  const warehouse = warehouseNamed(tenant, '主仓库')
  const plain = goodsOf(tenant).rows.filter(goods =>
    !goods.isStop && !goods.isMultiflavor && goods.baseWholesalePrice && isPlentiful(tenant, goods, warehouse.id))
  return [...plain, ...plain].slice(0, count).map(({ name, unitList }, index): SoldGoods =>
    [name, 1 + index % 3, { unitType: index < plain.length ? 0 : unitList.at(-1)!.unitType }])
}

/** Every second juice brings a gift along, as a line of its own that names the line it belongs to. */
const withGifts: Sample = {
  customer: '大学城超市二店',
  remarks: '买二送一',
  goods: [['100%橙汁', 2, BIG], ['100%橙汁', 1, { isGift: true }], ['竹影绿茶', 4]],
}

function feesOf(tenant: Tenant, fees: [name: string, amount: number][] = []): FeeLine[] {
  const { code: incomeExpenditureCode, name: incomeExpenditureName } = kindNamed(tenant, 'financeIncomeExpenditure', '其他收入')
  return fees.map(([costItem, costAmount]) => ({ assistType: 3, costItem, costAmount, incomeExpenditureCode, incomeExpenditureName }))
}

/** A bill whose lines are known; what isn't paid is on account. */
export function saleOf(tenant: Tenant, customer: Customer, billDetail: Line[], header: Partial<Bill> & Pick<Bill, 'id'>, ways: Parameters<typeof paid>[4] = []): Bill {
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
    eraseOddAmount,
    billAssist,
    billDetail,
    billPayment: paid(tenant, customer, header.id, due, ways),
    ...header,
  })
}

function notableSale(tenant: Tenant, sample: Sample, index: number): Bill {
  const { customer: name, remarks, state = SAVED, daysAgo = 0, goods, warehouse = '主仓库', fees, odd, ways, header } = sample
  const customer = customerNamed(tenant, name)
  const id = idOf('notable sale', tenant.name, remarks)
  const { id: warehouseId } = warehouseNamed(tenant, warehouse)
  const billDetail = goods.map(([name, unitQuantity, changes], line): Line => {
    const { id: goodsId, isEnableExpiration } = goodsOf(tenant).rows.find(goods => goods.name === name)!
    const wanted = { id: idOf('line', id, line), goodsId, warehouseId, unitQuantity, ...changes }
    const sold = { ...saleLine(tenant, customer, wanted), returnReason: changes?.returnReason, sortValue: line + 1 }
    // Whoever takes goods back says of which batches they are.
    const dates = isEnableExpiration && unitQuantity < 0 ? [dayjs().subtract(170, 'day'), dayjs().subtract(60, 'day')].map(day => day.format('YYYY-MM-DD')) : []
    const half = Math.trunc(Number(sold.quantity) / 2)
    const billManufactureDate = dates.map((manufactureDate, index) => ({ manufactureDate, quantity: index ? Number(sold.quantity) - half : half }))
    return dates.length ? { ...sold, manufactureDate: dates[0], billManufactureDate } : sold
  })
  const time = daysAgo ? dayjs().subtract(daysAgo, 'day').hour(9).minute(index) : dayjs().subtract(index, 'minute')
  const times = { businessTime: time.format('YYYY-MM-DD HH:mm:ss'), createTime: time.format('YYYY-MM-DD HH:mm:ss') }
  return saleOf(tenant, customer, billDetail, {
    id,
    billNo: `XS${time.format('YYYYMMDD')}${8001 + index}`,
    billState: state,
    ...times,
    remarks,
    warehouseId,
    eraseOddAmount: odd,
    billAssist: feesOf(tenant, fees),
    ...typeof header === 'function' ? header(tenant) : header,
  }, ways)
}

export function notableSales(tenant: Tenant): Bill[] {
  const long: Sample = { customer: '红星批发部', remarks: '一次补齐四十五种', goods: manyGoods(tenant, 45) }
  const bills = [...samples, withGifts, long].map((sample, index) => notableSale(tenant, sample, index))
  const gifts = bills.find(({ remarks }) => remarks === withGifts.remarks)!.billDetail
  gifts[1].parentId = gifts[0].id
  const reversals = bills.filter(({ billState }) => billState === REVERSED).map(bill =>
    reversalOf(tenant, bill, { id: idOf('reversal', bill.id), billNo: bill.billNo!.replace(/8(\d{3})$/, '9$1'), billState: REVERSAL }))
  return [...bills, ...reversals]
}
