import { RANGE } from '@/common/utils/dateRange'

/** An option of the date filter: a kind of date, such as the business date, or a period. */
export interface DateItem {
  value: string
  label: string
}

/** By which date a list is filtered, and to which period. */
export interface DateSelection {
  /** The chosen date kind, such as the business date. */
  type: string
  range: string
  /** First and last day of a custom period, as 2024-03-05. */
  customDate: string[]
  selectedDateTypeItem?: Partial<DateItem>
  selectedDateRangeItem?: Partial<DateItem>
}

export const BUSINESS_DATE: DateItem = { value: '10', label: '业务日期' }

export const UNLIMITED: DateItem = { value: RANGE.UNLIMITED, label: '不限' }
export const CUSTOM: DateItem = { value: RANGE.CUSTOM, label: '自定义' }

/** The page's own ranges, with or without "不限" and "自定义", which every list can offer. */
export function offerRanges(ranges: DateItem[], offers: { unlimited: boolean, custom: boolean }): DateItem[] {
  const common = [{ item: UNLIMITED, offered: offers.unlimited }, { item: CUSTOM, offered: offers.custom }]
  return common.reduce((list, { item, offered }) => {
    const isListed = list.some(({ value }) => value === item.value)
    if (offered)
      return isListed ? list : [...list, item]
    return list.filter(({ value }) => value !== item.value)
  }, ranges)
}

/** The item with that code: from the list or, where the list lacks it, the one that came with the selection. */
function itemOf(code: string, items: DateItem[], known?: Partial<DateItem>): Partial<DateItem> {
  return items.find(({ value }) => value === code) ?? (known?.value === code ? known : {})
}

/** A selection with the items of its codes, as far as they are known. */
export function complete(selection: Partial<DateSelection>, kinds: DateItem[], ranges: DateItem[]): Required<DateSelection> {
  const { type = '', range = '', customDate = [] } = selection
  const isCustom = range === CUSTOM.value
  return {
    type,
    range,
    customDate: isCustom ? customDate : [],
    selectedDateTypeItem: itemOf(type, kinds, selection.selectedDateTypeItem),
    selectedDateRangeItem: isCustom ? CUSTOM : itemOf(range, ranges, selection.selectedDateRangeItem),
  }
}

/** The days between two taps on a calendar, in whichever order they came; one tap is one day. */
export function periodOf(first: string, second: string): string[] {
  return [first, second || first].sort()
}

/** Without the year if it is the current one, else with its last two digits. */
const dayText = (day: string) => day.startsWith(`${new Date().getFullYear()}-`) ? day.slice(5) : day.slice(2)

/** An invisible character at which no line breaks. */
const GLUE = '\u2060'

/** What a filter bar calls the chosen period: its name, or its first and last day. A line breaks only between the two. */
export function periodName({ range, customDate, selectedDateRangeItem }: DateSelection, ranges: DateItem[] = []): string {
  if (range === CUSTOM.value && customDate.length)
    return customDate.map(dayText).join(`${GLUE}至`).replace(/-/g, `-${GLUE}`)
  return itemOf(range, [...ranges, UNLIMITED], selectedDateRangeItem).label ?? '日期'
}
