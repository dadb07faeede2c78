import type { StoredBill } from '../../bills/billType'
import type { Tenant } from '../../system/tenants'
import type { SaleSample } from '../sale/samples/sampleSale'
import type { Bill, Line } from '@/api/bill'
import dayjs from 'dayjs'
import { pick } from 'es-toolkit'
import { CATS } from '../../../src/common/config/bills'
import { reversalOf } from '../../bills/actions'
import { fromCustomer } from '../../bills/headers'
import { saleLine } from '../../bills/lines'
import { APPROVED, CANCELLED, EFFECTIVE, REVERSED } from '../../bills/states'
import { billsOf, workedOut } from '../../bills/store'
import { idOf } from '../../kit/make'
import { customerNamed, customersOf } from '../../master/customers'
import { byBank, fromAdvance, inCash, paid } from '../sale/samples/payments'
import { sampleSale } from '../sale/samples/sampleSale'

const BIG = { unitType: 1 } as const
const FROM_FIXED_ORDER = 28
const FROM_PREPAID_SALE = '70'
const FROM_SALE = '71'

/** Where the numbers of these samples begin, behind those of the sales. */
const FIRST = 300

const SHOP = '四方坪超市'

const SOLD = {
  partly: { customer: SHOP, remarks: '已退过一部分', goods: [['竹影绿茶', 10], ['老灶酱油', 6], ['牧歌酸奶', 16]] },
  wholly: { customer: SHOP, remarks: '已经全部退完', goods: [['醋坛陈醋', 4]] },
  withGift: { customer: SHOP, remarks: '带赠品，可整单退', goods: [['麓下啤酒', 2, BIG], ['麓下啤酒', 6, { isGift: true }], ['银丝挂面', 5]] },
  broken: { customer: SHOP, remarks: '一箱还剩五瓶可退', goods: [['冰河谷啤酒', 1, BIG]] },
  fromCar: { customer: SHOP, remarks: '从车仓出的货', warehouse: '李晓明车仓', goods: [['竹影绿茶', 3]] },
} satisfies Record<string, SaleSample>

/** An order that was paid before delivery, and the sale that has shipped all of it. Type and state come from an order that exists already. */
export function prepaidOrder(tenant: Tenant, sale: Bill, title: string): { order: StoredBill, sale: Bill } {
  const model = billsOf(tenant).rows.find(({ billCatId, billState, busiType }) =>
    billCatId === CATS.SALE_ORDER.id && billState === EFFECTIVE && Number(busiType) === 0)!
  const customer = customersOf(tenant).find(sale.customerId)
  const id = idOf('sale order', sale.id)
  const billDetail = sale.billDetail.map(line =>
    ({ ...line, id: idOf('line', id, line.id), priceType: 1 as const, receivedAmount: Number(line.saleAmount), quantityLimit: Number(line.quantity) }))
  const order = {
    ...pick(model, ['billCatId', 'billState', 'busiType', 'busiTypeName', 'scopeType']),
    ...pick(sale, ['businessTime', 'createTime', 'warehouseId', 'warehouseName']),
    ...fromCustomer(customer),
    id,
    billNo: sale.billNo!.replace('XS', 'DD'),
    title,
    billDetail,
    billPayment: paid(tenant, customer, id, Number(billDetail[0].saleAmount), [byBank()]),
  }
  return {
    order,
    sale: {
      ...sale,
      ...pick(order, ['busiType', 'busiTypeName']),
      dataSourceType: FROM_FIXED_ORDER,
      dataSourceId: id,
      saleBookingId: id,
      originalOrderNo: order.billNo,
      billDetail: sale.billDetail.map((line, place) => ({ ...line, priceSource: '订单引入', busiOrderGoodsId: billDetail[place].id })),
    },
  }
}

interface ReturnSample extends Omit<SaleSample, 'goods'> {
  goods?: SaleSample['goods']
  /** What is returned: `quantity` small units of the first line of `sale`. */
  of?: [sale: Bill, quantity: number]
}

function returnedLine(tenant: Tenant, [sale, unitQuantity]: [Bill, number], id: string): Line {
  const [{ id: busiOrderGoodsId, goodsId, warehouseId, priceSource }] = sale.billDetail
  const line = saleLine(tenant, customersOf(tenant).find(sale.customerId), { id, goodsId, warehouseId, unitType: 0, unitQuantity })
  return { ...line, priceSource, busiOrderGoodsId, billRelationId: sale.id, billRelationNo: sale.billNo }
}

function withReasonAndDate(line: Line): Line {
  const manufactureDate = dayjs().subtract(165, 'day').format('YYYY-MM-DD')
  return line.isEnableExpiration
    ? { ...line, returnReason: '临期', manufactureDate, billManufactureDate: [{ manufactureDate, quantity: Number(line.quantity) }] }
    : { ...line, returnReason: line.returnReason ?? '滞销' }
}

export function sampleReturn(tenant: Tenant, { of, goods = [], ways = [], ...sample }: ReturnSample, index: number): StoredBill {
  const like = sampleSale(tenant, { ...sample, goods }, FIRST + index)
  const lines = of ? [returnedLine(tenant, of, idOf('line', like.id))] : like.billDetail
  const bill = workedOut(tenant, {
    ...like,
    ...of && { dataSourceType: FROM_SALE },
    ...of?.[0].saleBookingId && { dataSourceType: FROM_PREPAID_SALE, ...pick(of[0], ['busiType', 'busiTypeName', 'saleBookingId', 'originalOrderNo']) },
    billCatId: CATS.SALE_RETURN.id,
    billCatName: CATS.SALE_RETURN.name,
    billNo: like.billNo!.replace('XS', 'XT'),
    billDetail: lines.map(withReasonAndDate),
  })
  return { ...bill, billPayment: paid(tenant, customerNamed(tenant, sample.customer), bill.id, bill.receivableAmount ?? 0, ways) }
}

/** Sales to take back, and returns in each state, of each source and paid in each way. */
export function* returnSamples(tenant: Tenant): Generator<StoredBill> {
  const sales = Object.values<SaleSample>(SOLD).map((sample, index) =>
    sampleSale(tenant, { ...sample, state: EFFECTIVE, daysAgo: 35 + index }, FIRST - 10 + index))
  const [partly, wholly, , broken] = sales
  const shipped = sampleSale(tenant, { customer: '北辰便利店', remarks: '端午订货会发货', state: EFFECTIVE, daysAgo: 40, goods: [['洞庭春浓香白酒', 1, BIG]] }, FIRST - 1)
  const prepaid = prepaidOrder(tenant, shipped, '端午订货会')
  yield* [prepaid.order, prepaid.sale, ...sales]

  const samples: ReturnSample[] = [
    { customer: SHOP, remarks: '卖不动，退四瓶抵欠款', state: EFFECTIVE, daysAgo: 2, of: [partly, 4] },
    { customer: SHOP, remarks: '整单退回，退了现款', state: EFFECTIVE, daysAgo: 3, of: [wholly, 4], ways: [inCash()] },
    { customer: SHOP, remarks: '一箱里退了七瓶', state: EFFECTIVE, daysAgo: 9, of: [broken, 7] },
    { customer: '北辰便利店', remarks: '订货会的货退回订单', of: [prepaid.sale, 2] },
    { customer: '洋湖生鲜', remarks: '临期奶和破损的面', goods: [['晨露纯牛奶', 10], ['银丝挂面', 2, { returnReason: '包装破损' }]], odd: 0.6 },
    { customer: '高桥烟酒行', remarks: '退款一部分走银行', state: APPROVED, goods: [['冰河谷啤酒', 2, BIG]], fees: [['进店费', 5]], ways: [byBank(30)] },
    { customer: '大托副食', remarks: '退款留作下次货款', state: EFFECTIVE, daysAgo: 1, goods: [['金穗大米', 1]], ways: [fromAdvance(20)] },
    { customer: '天心阁茶馆', remarks: '上门取货的费用比货还多', goods: [['盐滩食用盐', 2]], fees: [['陈列费', 20]] },
    { customer: '伍家岭副食', remarks: '退错了货', state: REVERSED, daysAgo: 4, goods: [['老灶酱油', 3]], ways: [inCash()] },
    { customer: '省府便利店', remarks: '客户又不退了', state: CANCELLED, daysAgo: 1, goods: [['竹影绿茶', 5]] },
    { customer: '侯家塘餐馆', remarks: '司机顺路带回的', state: APPROVED, goods: [['醋坛陈醋', 2]], header: { dataSourceType: 45, deliveryBillId: idOf('delivery', tenant.name) } },
  ]
  for (const [index, sample] of samples.entries()) {
    const bill = sampleReturn(tenant, sample, index)
    yield bill
    if (bill.billState === REVERSED)
      yield reversalOf(tenant, bill, { id: idOf('reversal', bill.id), billNo: bill.billNo!.replace(/8(\d{3})$/, '9$1') })
  }
}
