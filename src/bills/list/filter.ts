import type { BillCat } from '@/common/config/bills'
import type { Order } from '@/common/utils/request'
import type { AmountRange } from '@/components/public/pub-amount-input/amount-range'
import type { DateItem, DateSelection } from '@/components/public/pub-picker-type/selection'
import type { SelectorOption } from '@/components/public/pub-selector/choice'
import type { HandOver } from '@/composables/useHandOver'
import { mapValues, pickBy } from 'es-toolkit'
import { getBillCatById } from '@/common/config/bills'
import { readJson } from '@/common/utils/json'
import { complete, CUSTOM } from '@/components/public/pub-picker-type/selection'
import { dateRangeList } from '../core/category'

type Party = 'customerIds' | 'supplierIds' | 'otherCompanyIds' | 'comegoTypes'
type Person = 'handledIds' | 'handledBys' | 'handler' | 'salerIds' | 'driverIds' | 'shipperIds' | 'deptIdList' | 'departmentIds'
type Thing = 'goodsIds' | 'brandIds' | 'warehouseIds' | 'outWarehouseIds' | 'inWarehouseIds' | 'carIds' | 'deliveryRouteIds' | 'incomeExpenditureCode'
type Type = 'billCatIds' | 'billTypes' | 'billSource' | 'dataSourceType' | 'busiType' | 'receiptTypes' | 'allocateTypeList' | 'isAll' | 'compareType' | 'isSaleBooking'
type State = 'state' | 'dispatchState' | 'pickingStates' | 'deliveryStates' | 'verifyStates' | 'overStatus' | 'billLabels'
type Payment = 'paymentTypes' | 'receiptPaymentTypes' | 'billSettleMode' | 'billPayStates' | 'isEraseOdd'

/** What can be chosen, by the names under which requests carry the ids. */
export type ChoiceName = Party | Person | Thing | Type | State | Payment

/** A group of choices in a full filter, from a dictionary or a list. */
export interface ChoiceRow {
  field: ChoiceName
  title: string
  dictCode?: string
  dictData?: SelectorOption[]
  /** Ids are numbers, not texts. */
  idNumber?: boolean
  /** Ids of entries to leave out. */
  excludes?: SelectorOption['id'][]
  multiple?: boolean
}

/** What a list of bills is narrowed down to. */
export interface BillFilter {
  keywords: string
  date: DateSelection
  amount: AmountRange
  chosen: Partial<Record<ChoiceName, SelectorOption[]>>
  /** What is switched on, by its name in the request. */
  switches: { onlyReturn?: boolean }
  orders: Order[]
}

export interface BillState extends SelectorOption {
  isDefault?: boolean | number
}

/** A list tells the page of its full filter what it has chosen, and what there is to choose from. */
export interface FilterHandOver {
  filter: BillFilter
  dateKinds: DateItem[]
  states: BillState[]
}

export type FilterPage = HandOver<FilterHandOver, BillFilter>

const CREATION_DATE = '15'

export function datesIn(range: string, customDate: string[] = [], type = CREATION_DATE): DateSelection {
  return complete({ type, range, customDate }, [], dateRangeList)
}

/** All bills of a period. */
export function noFilter(range: string, dateType?: string): BillFilter {
  return { keywords: '', date: datesIn(range, [], dateType), amount: { lowValue: '', highValue: '' }, chosen: {}, switches: {}, orders: [] }
}

/** How other pages open a list: all of it is text. */
export interface ListAddress {
  /** "true": the list only starts a bill, of `billCatId` or of its own category. */
  add?: string
  billCatId?: string
  /** Codes, joined by commas. */
  state?: string
  /** JSON of entries with an `id`. */
  billCatIds?: string
  dateRangeKind?: string
  beginTime?: string
  endTime?: string
}

/** The filter that an address asks for, but for the states, which only the server can name. */
export function filterOf({ billCatIds, dateRangeKind, beginTime, endTime }: ListAddress, range: string, dateType?: string): BillFilter {
  const cats = readJson<{ id: number | string }[]>(billCatIds) ?? []
  return {
    ...noFilter(range),
    date: beginTime && endTime ? datesIn(CUSTOM.value, [beginTime, endTime], dateType) : datesIn(dateRangeKind || range, [], dateType),
    chosen: { billCatIds: cats.flatMap(({ id }) => catOption(getBillCatById(id))) },
  }
}

/** The states that an address asks for, or the usual ones when it only names the list. Until the server names them, their codes will do. */
export function statesOf({ state, billCatIds, dateRangeKind, beginTime }: ListAddress, states: BillState[]): BillState[] {
  if (!state && !billCatIds && !dateRangeKind && !beginTime)
    return states.filter(({ isDefault }) => isDefault)
  const codes = state ? state.split(',') : []
  return states.length ? states.filter(({ id }) => codes.includes(String(id))) : codes.map(id => ({ id, name: '' }))
}

/** The server wants the categories of a filter as texts. */
export function catOption(cat?: BillCat): SelectorOption[] {
  return cat ? [{ id: String(cat.id), name: cat.name }] : []
}

/** By their names in the request, the ids of all that is chosen. */
export function idsOf(chosen: BillFilter['chosen']) {
  return mapValues(pickBy(chosen as Record<string, SelectorOption[] | undefined>, options => Boolean(options?.length)), options => options?.map(({ id }) => id))
}

/** The filter as the server takes it: only what narrows the list down, but always the states. */
export function questionOf({ keywords, date, amount, chosen, switches }: BillFilter) {
  const [beginTime, endTime] = date.customDate
  return {
    dateType: date.type,
    dateRangeKind: date.range,
    state: [],
    ...pickBy({ keywords, beginTime, endTime, beginBillAmount: Number(amount.lowValue), ...switches }, Boolean),
    // Up to 0 are the returns; from 0 on, all that a list is about.
    ...amount.highValue !== '' && { endBillAmount: Number(amount.highValue) },
    ...idsOf(chosen),
  }
}

/** The same of purchases and transfers, where "from 0 on" is a limit too: it leaves out what goes back. */
export function signedQuestionOf(filter: BillFilter) {
  const { lowValue } = filter.amount
  return { ...questionOf(filter), ...lowValue !== '' && { beginBillAmount: Number(lowValue) } }
}
