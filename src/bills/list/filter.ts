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

/** What a list can be filtered by, under the names of the request's fields for the chosen ids. */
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

/** The parameters with which other pages open a list. All are text, since they are part of an address. */
export interface ListAddress {
  /** "true": instead of the list a new bill opens, of the category `billCatId` or else of the list's own. */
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

/** The states that an address asks for, or the usual ones if it sets no filter. Their names are missing until the server has sent them. */
export function statesOf({ state, billCatIds, dateRangeKind, beginTime }: ListAddress, states: BillState[]): BillState[] {
  if (!state && !billCatIds && !dateRangeKind && !beginTime)
    return states.filter(({ isDefault }) => isDefault)
  const codes = state ? state.split(',') : []
  return states.length ? states.filter(({ id }) => codes.includes(String(id))) : codes.map(id => ({ id, name: '' }))
}

/** The server wants the ids of the categories as text. */
export function catOption(cat?: BillCat): SelectorOption[] {
  return cat ? [{ id: String(cat.id), name: cat.name }] : []
}

/** The ids of all that is chosen, under the names that the request has for them. */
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
    // An upper limit of 0 is sent: it finds the returns. A lower limit of 0 isn't: it counts as none.
    ...amount.highValue !== '' && { endBillAmount: Number(amount.highValue) },
    ...idsOf(chosen),
  }
}

/** The same for purchases and transfers, where a lower limit of 0 counts too: it leaves out what goes back. */
export function signedQuestionOf(filter: BillFilter) {
  const { lowValue } = filter.amount
  return { ...questionOf(filter), ...lowValue !== '' && { beginBillAmount: Number(lowValue) } }
}
