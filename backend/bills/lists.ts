import type { Filter } from '../kit/records'
import type { ToDo } from '../system/catalog'
import type { Caller } from '../system/session'
import type { Tenant } from '../system/tenants'
import type { BillType, StoredBill } from './billType'
import { isWithin } from '../kit/dates'
import { among, containedIn, equalTo, Records } from '../kit/records'
import { filedUnder } from '../master/kinds'
import { entriesOf } from '../system/dictionaries'
import { menuFor } from '../system/menu'
import { rightsOf } from '../system/session'
import { billTypes, typeOf } from './registry'
import { APPROVED, DRAFT, EFFECTIVE, SAVED } from './states'
import { billsOf } from './store'
import { ACTION } from './usualActions'
import { asItStands } from './view'

/** The time of a bill that `dateType` asks for; its business time if it has no such time. */
function dateOf({ businessTime, createTime, updateTime }: StoredBill, dateType: unknown): string {
  return { 15: createTime, 40: updateTime }[String(dateType)] ?? businessTime ?? ''
}

function onLines(field: 'goodsId' | 'brandId'): Filter<StoredBill> {
  return ({ billDetail }, wanted) => billDetail.some(line => among(wanted, line[field]))
}

function usualFilters(tenant: Tenant): Record<string, Filter<StoredBill>> {
  return {
    keywords: containedIn('billNo', 'customerName', 'supplierName', 'title', 'remarks'),
    dateRangeKind: (bill, _, data) => isWithin(dateOf(bill, data.dateType), data),
    minorBeginDate: (bill, from, { minorDateType }) => dateOf(bill, minorDateType).slice(0, 10) >= String(from),
    minorEndDate: (bill, to, { minorDateType }) => dateOf(bill, minorDateType).slice(0, 10) <= String(to),
    state: equalTo('billState'),
    billCatIds: equalTo('billCatId'),
    customerIds: equalTo('customerId'),
    supplierIds: equalTo('supplierId'),
    handledIds: equalTo('handledBy'),
    deptIdList: filedUnder(tenant, 'department', 'departmentId'),
    warehouseIds: equalTo('warehouseId'),
    goodsIds: onLines('goodsId'),
    brandIds: onLines('brandId'),
    billSource: equalTo('dataSourceType'),
  }
}

/** The bills that the list of a type shows, as they stand, with its filters, sorts and totals. */
export function listOf(tenant: Tenant, { cat, filters, list = {} }: BillType): Records<StoredBill> {
  const { cats = [cat.id], sorts, totals } = list
  const bills = billsOf(tenant).rows.filter(({ billCatId }) => cats.includes(billCatId))
  const listed = (bill: StoredBill) => typeOf(bill.billCatId).listed?.(bill) ?? bill
  return new Records(bills.map(bill => listed(asItStands(tenant, bill))), {
    filters: { ...usualFilters(tenant), ...filters?.(tenant) },
    sorts: {
      businessTime: ({ businessTime }) => businessTime,
      createTime: ({ createTime }) => createTime,
      billNo: ({ billNo }) => billNo,
      ...sorts,
    },
    aggregate: totals,
  })
}

/** The states that a list can be filtered by. It opens with the bills that somebody still works on, and the effective ones. */
export function statesOf(type?: BillType) {
  const usual = entriesOf('bill_state')
  const named = Object.entries(type?.stateNames ?? {}).map(([itemValue, itemText], index) =>
    ({ ...usual[0], itemValue, itemText, sortValue: usual.length + index + 1 }))
  const states = new Map([...usual, ...named].map(state => [Number(state.itemValue), state]))
  return [...states]
    .filter(([state]) => state !== DRAFT && (!type || state in type.states))
    .map(([state, entry]) => ({ ...entry, isDefault: [SAVED, APPROVED, EFFECTIVE].includes(state) || state in (type?.stateNames ?? {}) }))
}

const WAITING = { [SAVED]: '已保存未生效', [APPROVED]: '已审核未生效' }

/** Counts the bills of the to-do list by type and state. It has the types that the caller may read and finds in his menu. */
export function waitingBills({ tenant, member }: Caller): ToDo[] {
  const rights = rightsOf(member)
  const functions = menuFor(rights).flatMap(({ children }) => children).flatMap(({ children }) => children)
  const isSeen = ({ cat, actions }: BillType) => functions.some(({ name }) => name === cat.name)
    && Object.values(actions).some(({ code, right }) => code === ACTION.read && rights.includes(right))
  return billTypes()
    .filter(isSeen)
    .flatMap(({ cat, waiting = WAITING }) => Object.entries(waiting).map(([billStates, billStateName]): ToDo => ({
      billCatId: cat.id,
      billCatName: cat.name,
      billStateName,
      billStates,
      billCount: billsOf(tenant).rows.filter(({ billCatId, billState }) => billCatId === cat.id && billState === Number(billStates)).length,
    })))
    .filter(({ billCount }) => billCount)
}
