import type { Order } from '@/common/utils/request'
import type { TreeChoice } from '@/components/business/biz-tree-select/tree'
import type { AmountRange } from '@/components/public/pub-amount-input/amount-range'
import type { SelectorOption } from '@/components/public/pub-selector/choice'
import type { Choosable } from '@/composables/selector/params'
import type { HandOver } from '@/composables/useHandOver'
import { isPresent } from '@/common/utils/validate'
import { idsOf } from '../choices'

export interface CustomerWarningFilter {
  customerAreaIdList: TreeChoice[]
  customerTypeList: SelectorOption[]
  customerLevel: SelectorOption[]
  salesmanId: SelectorOption[]
  checkInEmployeeIds: SelectorOption[]
  visitRouteIds: Choosable[]
  deliveryRouteIds: Choosable[]
  tagIds: SelectorOption[]
  notSaleDays: AmountRange
  notVisitDays: AmountRange
  /** The column, and 0 for descending or 1 for ascending. */
  pageOrders: string
}

/** The page of the counts finds the filter of the list under the same key. */
export const FILTER_PAGE: HandOver<CustomerWarningFilter | undefined, CustomerWarningFilter> = {
  page: '/pages/report/customerWarning/filter',
  key: '_reportCustomerWaringFilterData',
  event: 'reportCustomerWarningFilterBack',
}

export const sortMethods = [
  { text: '未开单天数降序', value: 'notSaleDays,0' },
  { text: '未开单天数升序', value: 'notSaleDays,1' },
  { text: '未拜访天数降序', value: 'notVisitDays,0' },
  { text: '未拜访天数升序', value: 'notVisitDays,1' },
]

export function noFilter(): CustomerWarningFilter {
  return {
    customerAreaIdList: [],
    customerTypeList: [],
    customerLevel: [],
    salesmanId: [],
    checkInEmployeeIds: [],
    visitRouteIds: [],
    deliveryRouteIds: [],
    tagIds: [],
    notSaleDays: { lowValue: '', highValue: '' },
    notVisitDays: { lowValue: '', highValue: '' },
    pageOrders: sortMethods[0].value,
  }
}

function narrowing({ notSaleDays, notVisitDays, pageOrders, ...lists }: CustomerWarningFilter) {
  return {
    ...Object.fromEntries(Object.entries(lists).map(([field, list]) => [field, idsOf(list)])),
    notSaleDaysMin: notSaleDays.lowValue,
    notSaleDaysMax: notSaleDays.highValue,
    notVisitDaysMin: notVisitDays.lowValue,
    notVisitDaysMax: notVisitDays.highValue,
  }
}

export const getReqCondition = (filter?: CustomerWarningFilter) => ({ isWarning: 1, ...filter && narrowing(filter) })

/** The order alone is no filter. */
export function hasFilter(filter?: CustomerWarningFilter): boolean {
  return Object.values(filter ? narrowing(filter) : {}).flat().some(value => isPresent(String(value ?? '')))
}

export function ordersOf(filter?: CustomerWarningFilter): Order[] {
  const [column, direction] = filter?.pageOrders.split(',') ?? []
  return column ? [{ column, asc: direction === '1' }] : []
}
