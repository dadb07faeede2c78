import type { TreeChoice } from '@/components/business/biz-tree-select/tree'
import type { AmountRange } from '@/components/public/pub-amount-input/amount-range'
import type { DateSelection } from '@/components/public/pub-picker-type/selection'
import type { SelectorOption } from '@/components/public/pub-selector/choice'
import type { AnsweringPage } from '@/composables/useHandOver'

/** What the filter page narrows a tab down to. A tab that hasn't got a field leaves it empty. */
export interface DealingsFilter {
  goods: SelectorOption[]
  warehouses: SelectorOption[]
  brands: SelectorOption[]
  billTypes: SelectorOption[]
  handlers: SelectorOption[]
  departments: TreeChoice[]
  /** A second date, besides the one in the filter bar. */
  date: DateSelection
  amount: AmountRange
  states: SelectorOption[]
}

export const FILTER_PAGE: AnsweringPage<{ params: { tab: string, filter: DealingsFilter } }, DealingsFilter> = {
  page: '/pages/components/customerDealings/screen',
  event: 'save',
  cleared: 'searchClear',
  isPrivate: true,
}

const EFFECTIVE = { id: 3, name: '已生效' }

export const BILL_STATES: SelectorOption[] = [
  { id: 0, name: '已保存' },
  EFFECTIVE,
  { id: 4, name: '已红冲' },
  { id: 5, name: '红冲单' },
  { id: 6, name: '已审核' },
  { id: 10, name: '已作废' },
]

export function noFilter(): DealingsFilter {
  return {
    goods: [],
    warehouses: [],
    brands: [],
    billTypes: [],
    handlers: [],
    departments: [],
    date: { type: '', range: '', customDate: [] },
    amount: { lowValue: '', highValue: '' },
    states: [],
  }
}

/** Bills that never took effect are no dealings. */
export function firstFilter(): DealingsFilter {
  return { ...noFilter(), states: [EFFECTIVE] }
}
