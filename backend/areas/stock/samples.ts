import type { Stored } from '../../bills/billType'
import type { WarehouseName } from '../../master/warehouses'
import type { Tenant, TenantName } from '../../system/tenants'
import type { Count } from './count'
import type { ProfitLoss } from './profitLoss'
import type { Transfer } from './transfer'
import type { WantedLine } from '@/api/bill'
import type { UnitType } from '@/api/goods'
import type { FinanceEntry } from '@/api/profitLoss'
import dayjs from 'dayjs'
import { CATS } from '../../../src/common/config/bills'
import { reversalOf } from '../../bills/actions'
import { CANCELLED, EFFECTIVE, REVERSED, SAVED } from '../../bills/states'
import { idOf } from '../../kit/make'
import { goodsOf } from '../../master/goods'
import { employeeNamed } from '../../master/staff'
import { otherCompaniesOf } from '../../master/suppliers'
import { warehouseNamed } from '../../master/warehouses'
import { COMPARED } from './count'
import { lineAtCost } from './lines'
import { BEARER, differencesBill, financeOf } from './profitLoss'
import { ON_ITS_WAY, RECEIVED, TO_BE_SENT, transferLine } from './transfer'

/** A tenant with more goods than one call can get ids for, and with transfers at changed prices. */
export const WIDE_TENANT: TenantName = '万全百货仓储'

const MORE_GOODS = 1200

function addGoods(tenant: Tenant): void {
  const { rows } = goodsOf(tenant)
  const model = rows.find(({ name }) => name === '竹影绿茶')!
  for (let number = 1; number <= MORE_GOODS; number++) {
    const unitList = model.unitList.map(unit => ({ ...unit, barcode: `${690 + unit.unitType}${String(number).padStart(10, '0')}` }))
    const name = `日用百货${number}号`
    rows.push({ ...model, id: idOf('goods', tenant.name, name), code: `B${10_000 + number}`, name, unitList, smallUnitBarcode: unitList[0].barcode })
  }
}

type Goods = [name: string, quantity: number, unitType?: UnitType][]

function wanted(tenant: Tenant, billId: string, goods: Goods): WantedLine[] {
  return goods.map(([name, unitQuantity, unitType = 0], place) =>
    ({ id: idOf('line', billId, place), goodsId: goodsOf(tenant).rows.find(item => item.name === name)!.id, unitQuantity, unitType }))
}

function headerOf(tenant: Tenant, prefix: string, remarks: string, index: number) {
  const time = dayjs().subtract(index, 'day').subtract(1, 'hour')
  const { id: handledBy, departmentId } = employeeNamed(tenant, index % 2 ? '卫东' : '赵小兵')
  const businessTime = time.format('YYYY-MM-DD HH:mm:ss')
  return {
    id: idOf(prefix, tenant.name, remarks),
    billNo: `${prefix}${time.format('YYYYMMDD')}${8001 + index}`,
    businessTime,
    createTime: businessTime,
    dataSourceType: 25,
    ...{ handledBy, departmentId, remarks },
  }
}

/** A reversed bill is followed by its reversal. */
function withReversal(tenant: Tenant, bill: Transfer | ProfitLoss): Stored[] {
  const header = { id: idOf('reversal', bill.id), billNo: bill.billNo!.replace(/8(\d{3})$/, '9$1') }
  return bill.billState === REVERSED ? [bill, reversalOf(tenant, bill, header)] : [bill]
}

const PLAIN: Goods = [['竹影绿茶', 2, 1], ['银丝挂面', 5]]
const LONG_NAME = '海港婴幼儿全谷物营养强化高铁配方米粉（六个月以上适用，不含白砂糖）'

const TRANSFERS: [remarks: string, billState: number, dispatchState: number, to: WarehouseName, goods: Goods, allocateType?: 1][] = [
  ['补车仓的货', SAVED, TO_BE_SENT, '李晓明车仓', PLAIN],
  ['在路上，带批次', EFFECTIVE, ON_ITS_WAY, '城西仓', [['晨露纯牛奶', 1, 1], ['老灶酱油', 6]]],
  ['春节备货', EFFECTIVE, RECEIVED, '高桥市场三楼临时周转仓（春节备货专用，节后撤销）', [[LONG_NAME, 1, 1], ['核桃湾纸皮核桃', 2.5], ['100%橙汁', 3, 2]]],
  ['按批发价调给分部', EFFECTIVE, RECEIVED, '城西仓', PLAIN, 1],
  ['调错仓库，已红冲', REVERSED, RECEIVED, '冷库', PLAIN],
  ['不调了', CANCELLED, TO_BE_SENT, '中转仓', PLAIN],
]

function transfers(tenant: Tenant): Stored[] {
  return TRANSFERS.flatMap(([remarks, billState, dispatchState, to, goods, allocateType = 0], index) => {
    const header = headerOf(tenant, 'DB', remarks, index)
    const billDetail = wanted(tenant, header.id, goods).map(line => transferLine(tenant, line)).map(line => allocateType
      ? { ...line, unitPrice: line.changePrice, unitAmount: line.changePriceAmount, priceSource: line.changePriceSource }
      : { ...line, referenceUnitPrice: line.samePrice, referenceUnitAmount: line.samePriceAmount, priceSource: line.samePriceSource })
    return withReversal(tenant, {
      ...header,
      ...{ billState, dispatchState, allocateType, billDetail },
      billCatId: CATS.DISPATCH.id,
      outWarehouseId: warehouseNamed(tenant, '城东仓').id,
      inWarehouseId: warehouseNamed(tenant, to).id,
    })
  })
}

const DIFFERENCES: Goods = [['竹影绿茶', 3], ['银丝挂面', -2], ['晨露纯牛奶', -6]]

/** `booked` is the state of the profit/loss bill that the count has led to, if any. */
const COUNTS: [remarks: string, billState: number, warehouse: WarehouseName, goods: Goods, booked?: number][] = [
  ['饮料区', SAVED, '主仓库', [['清泉天然水', 12, 1], ['竹影绿茶', 0], [LONG_NAME, 7]]],
  ['粮油区', SAVED, '主仓库', [['金穗大米', 40], ['散装大米', 12.5]]],
  ['全仓盘点，刚开始', SAVED, '样品间', PLAIN],
  ['抽盘，已比对', COMPARED, '城西仓', [['竹影绿茶', 200, 1], ['银丝挂面', 5], ['晨露纯牛奶', 1, 1]]],
  ['月末抽盘，盈亏待生效', COMPARED, '城西仓', DIFFERENCES.map(([name]) => [name, 20, 1]), SAVED],
  ['上周抽盘', COMPARED, '城西仓', DIFFERENCES.map(([name]) => [name, 20, 1]), EFFECTIVE],
  ['盘错仓库', CANCELLED, '冷库', PLAIN],
]

function counts(tenant: Tenant): Stored[] {
  return COUNTS.flatMap(([remarks, billState, warehouse, goods, booked], index) => {
    const header = headerOf(tenant, 'PD', remarks, index)
    const warehouseId = warehouseNamed(tenant, warehouse).id
    const linesOf = (billId: string, goods: Goods) => wanted(tenant, billId, goods).map(line => lineAtCost(tenant, { ...line, warehouseId }))
    const count: Count = { ...header, billCatId: CATS.INVENTORY.id, billState, warehouseId, isAll: warehouse === '样品间', billDetail: linesOf(header.id, goods) }
    if (booked === undefined)
      return [count]
    const { id, billNo } = headerOf(tenant, 'YK', remarks, index)
    return [count, differencesBill(count, linesOf(id, DIFFERENCES), { id, billNo, billState: booked })]
  })
}

const PROFIT_LOSSES: [remarks: string, billState: number, goods: Goods, borne?: number][] = [
  ['运输破损，物流承担一部分', SAVED, [['100%橙汁', -1, 1], ['竹影绿茶', 4]], 50],
  ['卸货摔坏，物流已认', EFFECTIVE, [['山茶花籽油', -2]], 100],
  ['多出两袋米', REVERSED, [['金穗大米', 2]]],
  ['录重了', CANCELLED, [['银丝挂面', -1]]],
]

function profitLosses(tenant: Tenant): Stored[] {
  const [{ id: otherCompanyid, name: otherCompanyName }] = otherCompaniesOf(tenant).rows
  const bearer: FinanceEntry = { financeType: BEARER, financeAmount: 0, otherCompanyid, otherCompanyName, accountingPeriodDays: 30, incomeExpenditureCode: '', otherCompanylist: [] }
  return PROFIT_LOSSES.flatMap(([remarks, billState, goods, borne], index) => {
    const header = headerOf(tenant, 'YK', remarks, index)
    const billDetail = wanted(tenant, header.id, goods).map(line => lineAtCost(tenant, line))
    return withReversal(tenant, {
      ...header,
      ...{ billState, billDetail },
      billCatId: CATS.INVENTORY_PROFIT_LOSS.id,
      warehouseId: warehouseNamed(tenant, '城东仓').id,
      gainLossFinance: financeOf(billDetail, borne ? [{ ...bearer, financeAmount: borne }] : []),
    })
  })
}

export function stockSamples(tenant: Tenant): Stored[] {
  if (tenant.name === WIDE_TENANT)
    addGoods(tenant)
  return [...transfers(tenant), ...counts(tenant), ...profitLosses(tenant)]
}
