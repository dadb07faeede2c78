import type { StoredBill } from '../../bills/billType'
import type { Filter } from '../../kit/records'
import type { Tenant } from '../../system/tenants'
import type { SoldLine } from '../sale/soldLines'
import type { CategoryTree } from '@/api/category'
import { pick, uniq } from 'es-toolkit'
import { EFFECTIVE, REVERSAL, REVERSED } from '../../bills/states'
import { sumOf } from '../../kit/amounts'
import { among, equalTo, Records } from '../../kit/records'
import { customersOf } from '../../master/customers'
import { goodsOf } from '../../master/goods'
import { filedUnder } from '../../master/kinds'
import { employeesOf } from '../../master/staff'
import { warehousesOf } from '../../master/warehouses'
import { directionOf, soldLines } from '../sale/soldLines'
import { money, NOBODY, worthOf } from './figures'

const COUNTING = [EFFECTIVE, REVERSED, REVERSAL]

/** Whether a line counts among the returns. A line of a reversal has the opposite sign, and counts on the side of the reversed bill. */
export function comesBack({ billState }: StoredBill, quantity: number): boolean {
  return billState === REVERSAL ? quantity > 0 : quantity < 0
}

/** A sold line with all that reports group and filter it by. */
function saleOf(tenant: Tenant, { id, bill, line, amount, quantity, unitQuantity, warehouseId }: SoldLine) {
  const goods = goodsOf(tenant).find(line.goodsId)
  const customer = customersOf(tenant).find(bill.customerId)
  const employee = employeesOf(tenant).rows.find(({ id }) => id === bill.handledBy)
  const warehouse = warehousesOf(tenant).rows.find(({ id }) => id === warehouseId)
  const isReturn = comesBack(bill, quantity)
  const signed = (figure: unknown) => directionOf(bill) * Number(figure || 0)
  return {
    ...{ id, bill, line, goods, customer, employee, warehouse, isReturn, amount, quantity, unitQuantity },
    time: bill.businessTime ?? '',
    bigQuantity: quantity / (goods.unitList.find(({ unitType }) => unitType === 1)?.convertRelation ?? 1),
    cost: signed(line.costAmount),
    subsidy: signed(line.subsidyAmount),
    employeeId: employee?.id ?? NOBODY.id,
    departmentId: bill.departmentId || employee?.departmentId || NOBODY.id,
    warehouseId: warehouse?.id ?? NOBODY.id,
    brandId: goods.brandId || NOBODY.id,
    goodsKindsId: goods.goodsKindsId,
    saleSpecialCode: line.saleSpecialCode || NOBODY.id,
    supplierId: line.supplierId,
    returnReason: isReturn ? line.returnReason || NOBODY.name : undefined,
    ...pick(customer, ['customerAreaId', 'customerType', 'customerLevel']),
  }
}

export type Sale = ReturnType<typeof saleOf>

const OWN = 'own:'

/** An id for the filters that stands for one kind of a tree, without the kinds below it. */
export const onlyOwn = (kind: string) => OWN + kind

/** Filter: the sale is of one of the wanted kinds or of a kind below them. An id made by `onlyOwn` leaves out those below. */
function ofKinds(tenant: Tenant, tree: CategoryTree, field: 'departmentId' | 'customerAreaId' | 'goodsKindsId'): Filter<Sale> {
  const isUnder = filedUnder<Sale>(tenant, tree, field)
  return (sale, wanted, data) => among(wanted, onlyOwn(String(sale[field]))) || isUnder(sale, wanted, data)
}

function filtersOf(tenant: Tenant): Record<string, Filter<Sale>> {
  const sides = (sales: string, returns: string): Record<string, Filter<Sale>> => ({
    [sales]: ({ isReturn }, isWanted, data) => !isWanted || !isReturn || Boolean(data[returns]),
    [returns]: ({ isReturn }, isWanted, data) => !isWanted || isReturn || Boolean(data[sales]),
  })
  const inDepartment = ofKinds(tenant, 'department', 'departmentId')
  return {
    ...sides('sales_statistics', 'return_statistics'),
    ...sides('sale', 'saleReturn'),
    onlyReturn: ({ isReturn }, isWanted) => !isWanted || isReturn,
    onlyHasSubsidyGoods: ({ subsidy }, isWanted) => !isWanted || subsidy !== 0,
    handledIds: equalTo('employeeId'),
    warehouseIds: equalTo('warehouseId'),
    brandIds: equalTo('brandId'),
    supplierIds: equalTo('supplierId'),
    saleSpecialCodes: equalTo('saleSpecialCode'),
    saleSpecialIds: equalTo('saleSpecialCode'),
    rejectedReasons: equalTo('returnReason'),
    customerTypes: equalTo('customerType'),
    customerLevels: equalTo('customerLevel'),
    deptIdList: (sale, wanted, data) => among(wanted, sale.departmentId) || inDepartment(sale, wanted, data),
    customerAreaIds: ofKinds(tenant, 'customerArea', 'customerAreaId'),
    goodsKindsIds: ofKinds(tenant, 'goodsKinds', 'goodsKindsId'),
  }
}

/** The lines that a report's condition asks for. Without `states`, those of the bills that count. */
export function salesOf(tenant: Tenant, asked: object): Sale[] {
  const condition: Record<string, unknown> = { ...asked }
  const states = [condition.states ?? []].flat()
  const lines = soldLines(tenant, {
    ...pick(condition, ['dateType', 'dateRangeKind', 'beginTime', 'endTime', 'customerIds', 'goodsIds']),
    billSource: condition.dataSourceTypes,
    state: states.length ? states : COUNTING,
  })
  return new Records(lines.map(line => saleOf(tenant, line)), { filters: filtersOf(tenant) }).filter(condition)
}

export const costOfSales = (sales: Sale[]) => money(sales, ({ cost }) => cost)

/** Before subsidies. */
export const profitOf = (sales: Sale[]) => money([worthOf(sales), -costOfSales(sales)], amount => amount)

/** A reversal takes its bill out of the count again. */
export function billCount(lines: { bill: StoredBill }[]): number {
  return sumOf(uniq(lines.map(({ bill }) => bill)), ({ billState }) => billState === REVERSAL ? -1 : 1)
}
