import type { Choice } from '../../choices'
import type { FlowFilter } from '@/api/visit'
import type { AmountRange } from '@/components/public/pub-amount-input/amount-range'
import type { DateItem, DateSelection } from '@/components/public/pub-picker-type/selection'
import type { HandOver } from '@/composables/useHandOver'
import { codesOf, STATES } from '@/bills/core/actions'
import { ENTERED } from '@/bills/core/sources'
import { getDictsByCode } from '@/common/utils/auth'
import { RANGE } from '@/common/utils/dateRange'
import { idsOf } from '@/common/utils/ids'
import { CUSTOM, UNLIMITED } from '@/components/public/pub-picker-type/selection'

export interface FlowChoices {
  dateRangeKind: DateSelection
  goodList: Choice[]
  brand: Choice[]
  operator: Choice[]
  depts: Choice[]
  warehouseList: Choice[]
  billSettleMode: Choice[]
  state: Choice[]
  billSource: Choice[]
  grossProfit: AmountRange
  onlyReturn: boolean
}

export const FLOW_FILTER: HandOver<FlowChoices> = {
  page: '/pages/visit/customer/salesFlow/filter',
  key: '_saleFlowFilterData',
  event: 'saleFlowFilterBack',
}

export const [LINES, SUMMARY] = [0, 1]

const { SAVED, VALID, WRITEOFF, WOBILL, CHECKED, INVALID } = STATES

/** The views of the page, in the order of `LINES` and `SUMMARY`, each with the kinds of date and the bill states to filter by. */
export const VIEWS = [
  { text: '按单品流水统计', dateKinds: ['10', '15', '20', '30', '35', '40', '66'], states: [SAVED, VALID, WRITEOFF, WOBILL, CHECKED, INVALID] },
  { text: '按商品汇总统计', dateKinds: ['10', '15', '20', '66'], states: [VALID, CHECKED] },
]

const SOURCES = Object.values(ENTERED).map(String)

/** What was created in the last 30 days. */
export const usualDate = (): DateSelection => ({ type: '15', range: RANGE.LAST_30_DAYS, customDate: [] })

export function usualChoices(): FlowChoices {
  return {
    dateRangeKind: usualDate(),
    goodList: [],
    brand: [],
    operator: [],
    depts: [],
    warehouseList: [],
    billSettleMode: [],
    state: [],
    billSource: [],
    grossProfit: { lowValue: '', highValue: '' },
    onlyReturn: false,
  }
}

function entries(code: string, isOffered: (value: string) => boolean): Choice[] {
  return (getDictsByCode(code) ?? []).map(({ itemValue, itemText }) => ({ id: String(itemValue), name: itemText })).filter(({ id }) => isOffered(id))
}

const asDates = (choices: Choice[]): DateItem[] => choices.map(({ id, name }) => ({ value: id, label: name }))

/** What the filters of a view offer, in the words of the tenant's dictionaries. */
export function optionsOf(view: number) {
  const { dateKinds, states } = VIEWS[view]
  return {
    dateKinds: asDates(entries('query_date_type', kind => dateKinds.includes(kind))),
    ranges: asDates(entries('date_query_range', range => range !== CUSTOM.value)),
    states: entries('bill_state', state => codesOf(...states).includes(Number(state))),
    sources: entries('saling_data_source_type', source => SOURCES.includes(source)),
  }
}

/** Nothing for a custom period. */
export function rangeLabel({ range }: DateSelection, ranges: DateItem[]): string | undefined {
  return [...ranges, UNLIMITED].find(({ value }) => value === range)?.label
}

const entered = (limit?: number | string | null) => limit === '' ? undefined : limit ?? undefined

export function flowQuery(view: number, choices: FlowChoices): Omit<FlowFilter, 'customerId' | 'keywords'> {
  const { type, range, customDate } = choices.dateRangeKind
  const [beginTime, endTime] = range === CUSTOM.value ? customDate : []
  const common = {
    dateType: Number(type),
    dateRangeKind: Number(range),
    beginTime,
    endTime,
    goodsIds: idsOf(choices.goodList),
    brandIds: idsOf(choices.brand),
    handledIds: idsOf(choices.operator),
    deptIdList: idsOf(choices.depts),
    warehouseIds: idsOf(choices.warehouseList),
    billSource: idsOf(choices.billSource),
  }
  const state = idsOf(choices.state)
  if (view === LINES)
    return { ...common, state, billSettleMode: idsOf(choices.billSettleMode), onlyReturn: choices.onlyReturn }
  const { lowValue, highValue } = choices.grossProfit
  return { ...common, state: state.length ? state : undefined, beginGrossProfit: entered(lowValue), endGrossProfit: entered(highValue) }
}
