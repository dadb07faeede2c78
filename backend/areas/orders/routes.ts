import type { Context } from 'hono'
import type { Session } from '../../system/session'
import type { Tenant } from '../../system/tenants'
import type { Bill, ExhibitTaskKey, Line, MarketDelivery, MarketGoods, OrderLine, Shippable, WantedLine } from '@/api/bill'
import type { OrderTotals } from '@/api/saleOrder'
import { Hono } from 'hono'
import { CATS } from '../../../src/common/config/bills'
import { fromCustomer } from '../../bills/headers'
import { saleLine } from '../../bills/lines'
import { shownLine, withPicture } from '../../bills/lineView'
import { listOf } from '../../bills/lists'
import { typeOf } from '../../bills/registry'
import { newBill } from '../../bills/save'
import { APPROVED, EFFECTIVE, SAVED } from '../../bills/states'
import { billsOf, workedOut } from '../../bills/store'
import { shownHeader } from '../../bills/view'
import { rounded, sumOf, times } from '../../kit/amounts'
import { answer, bodyOf, Refusal } from '../../kit/envelope'
import { newId } from '../../kit/make'
import { customersOf } from '../../master/customers'
import { unitText } from '../../master/units'
import { entriesOf } from '../../system/dictionaries'
import { recordRoutes } from '../../system/recordRoutes'
import { relatedGoods } from '../sale/routes'
import { withProgress } from './progress'
import { agreementsOf, exhibitsOf, FROM_AGREEMENT, FROM_EXHIBIT, goodsOfBrand, promisedGoodsId } from './promises'

/** Bills that deliver something, or are about to. */
const OPEN_OR_DONE = [SAVED, APPROVED, EFFECTIVE]

/** How many small units of each kind of goods a display earns. */
const FOR_DISPLAY = 12

function isSameTask(a: ExhibitTaskKey, b: ExhibitTaskKey): boolean {
  return a.customerId === b.customerId && a.brandId === b.brandId && a.sendOutMonth === b.sendOutMonth
}

/** A new bill for goods that the customer needn't pay. */
function promisedBill(c: Context<Session>, customerId: string, source: Partial<Bill>, wanted: WantedLine[]): Bill {
  const customer = customersOf(c.var.tenant).find(customerId)
  const bill = newBill(c, CATS.SALE)
  const billDetail = wanted.map((line): Line => ({
    ...shownLine(c, saleLine(c.var.tenant, customer, { ...line, warehouseId: bill.warehouseId, saleSpecialCode: '4' }), customer),
    dataSourceId: line.dataSourceId,
  }))
  return shownHeader(c, workedOut(c.var.tenant, { ...bill, ...fromCustomer(customer), ...source, billDetail }))
}

function billsFrom(tenant: Tenant, sourceId: string) {
  return billsOf(tenant).rows.filter(({ dataSourceId, billState }) => dataSourceId === sourceId && OPEN_OR_DONE.includes(billState))
}

/** What only orders have. */
export const orderRoutes = new Hono<Session>()
  .post('/bill/sale/order/appAggr', async (c) => {
    const found = listOf(c.var.tenant, typeOf(CATS.SALE_ORDER.id)).filter(await bodyOf(c))
    const billStateAggr = entriesOf('bill_state').flatMap(({ itemValue, itemText }) => {
      const orders = found.filter(({ billState }) => billState === Number(itemValue))
      const billStateAmount = rounded(sumOf(orders, ({ unitAmount }) => unitAmount))
      return orders.length ? { billState: Number(itemValue), billStateName: itemText, billStateCount: orders.length, billStateAmount } : []
    })
    return answer(c, { billStateAggr } satisfies OrderTotals)
  })
  .post('/bill/sale/order/associated/goods/auto/complete', relatedGoods)

/** What sale bills are made from: orders, and goods promised for displays and market activities. */
export const saleImports = new Hono<Session>()
  .post('/bill/sale/order/refresh/shippable', async (c) => {
    const { busiOrderGoodsIds } = await bodyOf<{ busiOrderGoodsIds: string[] }>(c)
    const orders = billsOf(c.var.tenant).rows.filter(({ billCatId }) => billCatId === CATS.SALE_ORDER.id)
    const lines = orders.flatMap((order): OrderLine[] => withProgress(order, c.var.tenant).billDetail)
    return answer(c, lines.filter(({ id, quantityLimit }) => busiOrderGoodsIds.includes(id) && quantityLimit !== undefined).map(({ id, shippableQuantity = 0, shippableQuantityUnit = '' }): Shippable =>
      ({ id, shippableQuantity, shippableQuantityUnit })))
  })
  // A task that has been paid out leaves the list.
  .route('/', recordRoutes(c => exhibitsOf(c.var.tenant), { list: '/sale/periodic/exhibit/task/listpage' }, c => task =>
    billsFrom(c.var.tenant, task.id).length ? undefined : task))
  .post('/sale/periodic/exhibit/sendout/to/salebill', async (c) => {
    const wanted = await bodyOf<ExhibitTaskKey>(c)
    const task = exhibitsOf(c.var.tenant).rows.find(task => isSameTask(task, wanted))
    if (!task)
      throw new Refusal('陈列任务不存在或已清除')
    const lines = goodsOfBrand(c.var.tenant, task.brandId).map((goods): WantedLine =>
      ({ id: newId(), goodsId: goods.id, unitType: 0, unitQuantity: FOR_DISPLAY }))
    return answer(c, promisedBill(c, task.customerId, { dataSourceType: FROM_EXHIBIT, dataSourceId: task.id }, lines))
  })
  .post('/sale/periodic/exhibit/clean', async (c) => {
    const unwanted = await bodyOf<ExhibitTaskKey[]>(c)
    const exhibits = exhibitsOf(c.var.tenant)
    for (const task of [...exhibits.rows]) {
      if (!unwanted.length || unwanted.some(one => isSameTask(one, task)))
        exhibits.remove(task.id)
    }
    return answer(c)
  })
  .route('/', recordRoutes(c => agreementsOf(c.var.tenant), { list: '/busi/mkt/activity/sign/cash/list/page' }))
  .get('/busi/mkt/activity/sign/goods/detail', (c) => {
    const { id, brandId, brandName, promised, isInCases } = agreementsOf(c.var.tenant).find(c.req.query('id'))
    const taken = billsFrom(c.var.tenant, id).flatMap(({ billDetail }) => billDetail)
    return answer(c, goodsOfBrand(c.var.tenant, brandId).map((goods, index): MarketGoods => {
      const unit = goods.unitList.at(isInCases ? -1 : 0)!
      const left = rounded(promised - sumOf(taken.filter(({ goodsId }) => goodsId === goods.id), ({ quantity }) => quantity), 3)
      return {
        id: promisedGoodsId(id, goods.id),
        goodsId: goods.id,
        goodsName: goods.name,
        goodsCode: goods.code,
        barcode: unit.barcode,
        goodsSpecs: goods.goodsSpecs,
        brandId,
        brandName,
        goodsKindsId: goods.goodsKindsId,
        iconPath: withPicture(c, goods).iconPath,
        unitList: goods.unitList,
        unitType: unit.unitType,
        unitName: unit.unitName,
        unitConvert: unit.convertRelation,
        unitPrice: times(4, goods.baseWholesalePrice, unit.convertRelation),
        isPackingRation: goods.isPackingRation,
        // Rounded down: the app rounds up on its way back to small units.
        alterGoodsNum: Math.floor(rounded(left * 1000 / unit.convertRelation, 3)) / 1000,
        alterGoodsUnitAssist: unitText(left, goods.unitList),
        remark: '',
        sortValue: index + 1,
      }
    }))
  })
  .post('/busi/mkt/activity/sign/cash/sale/query', async (c) => {
    const { id, goodsList } = await bodyOf<MarketDelivery>(c)
    const { customerId, signBillNo } = agreementsOf(c.var.tenant).find(id)
    const lines = goodsList.map(({ id: dataSourceId, goodsId, unitType, unitPrice, unitQuantity }): WantedLine =>
      ({ id: newId(), dataSourceId, goodsId, unitType, unitPrice, unitQuantity }))
    const { billDetail, ...bill } = promisedBill(c, customerId, { dataSourceType: FROM_AGREEMENT, dataSourceId: id, signBillNo }, lines)
    return answer(c, { ...bill, goodsBillDetail: billDetail.map(line => ({ ...line, priceSource: '市场活动协议带入' })) })
  })
