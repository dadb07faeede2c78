import type { Tenant } from '../../../system/tenants'
import type { SaleSample, SoldGoods } from './sampleSale'
import type { Bill } from '@/api/bill'
import { reversalOf } from '../../../bills/actions'
import { APPROVED, CANCELLED, EFFECTIVE, REVERSED } from '../../../bills/states'
import { idOf } from '../../../kit/make'
import { goodsOf } from '../../../master/goods'
import { isPlentiful } from '../../../master/sampleStock'
import { employeeNamed } from '../../../master/staff'
import { warehouseNamed } from '../../../master/warehouses'
import { byBank, byExpenses, collected, fromAdvance, inCash, online } from './payments'
import { sampleSale } from './sampleSale'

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

/** `count` lines: each goods in stock in small units, then, if more are needed, the same goods again in their biggest unit. */
function manyGoods(tenant: Tenant, count: number): SoldGoods[] {
  const warehouse = warehouseNamed(tenant, '主仓库')
  const sold = goodsOf(tenant).rows.filter(goods =>
    !goods.isStop && !goods.isNewcomer && !goods.isMultiflavor && goods.baseWholesalePrice && isPlentiful(tenant, goods, warehouse.id))
  return [...sold, ...sold].slice(0, count).map(({ name, unitList }, index): SoldGoods =>
    [name, 1 + index % 3, { unitType: index < sold.length ? 0 : unitList.at(-1)!.unitType }])
}

/** What a bill can be: each state, each way of paying, each source but the imported ones. */
function samples(tenant: Tenant): SaleSample[] {
  return [
    { customer: '五一广场24小时便利店', remarks: '老客户补货', goods: PLAIN },
    {
      customer: '开福区机关幼儿园及附属小学联合食堂采购部（含青竹湖校区）',
      remarks: LONG_REMARK,
      goods: [['金穗大米', 12], ['山茶花籽油', 2, BIG], ['海港婴幼儿全谷物营养强化高铁配方米粉（六个月以上适用，不含白砂糖）', 3], ['核桃湾纸皮核桃', 2.5], ['柔柔抽纸', 1, BIG]],
      fees: [['进店费', 35.5], ['陈列费', 12.25]],
      odd: 0.37,
      header: { ...delivery(tenant), attachments: ['shelf', 'carton', 'bottle'].map(picture).join(',') },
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
      header: { ...delivery(tenant), dataSourceType: 45, deliveryBillId: idOf('delivery', tenant.name) },
    },
    { customer: '大托副食', remarks: '库存不够，不能生效', goods: [['渔歌酱香白酒', 10]] },
    { customer: '天心阁茶馆', remarks: '开业赠品，不收款', state: EFFECTIVE, daysAgo: 5, goods: [['春芽乌龙茶', 2, { isGift: true }]] },
    { customer: '大学城超市二店', remarks: '买二送一', goods: [['100%橙汁', 2, BIG], ['100%橙汁', 1, { isGift: true }], ['竹影绿茶', 4]] },
    { customer: '红星批发部', remarks: '一次补齐四十五种', goods: manyGoods(tenant, 45) },
  ]
}

/** Bills that are worth a look. */
export function notableSales(tenant: Tenant): Bill[] {
  const bills = samples(tenant).map((sample, index) => sampleSale(tenant, sample, index))
  const reversals = bills.filter(({ billState }) => billState === REVERSED).map(bill =>
    reversalOf(tenant, bill, { id: idOf('reversal', bill.id), billNo: bill.billNo!.replace(/8(\d{3})$/, '9$1') }))
  return [...bills, ...reversals]
}
