import type { BillState } from '@/bills/core/actions'
import type { TreeChoice } from '@/components/business/biz-tree-select/tree'
import type { AmountRange } from '@/components/public/pub-amount-input/amount-range'
import type { DateSelection } from '@/components/public/pub-picker-type/selection'
import type { SelectorOption } from '@/components/public/pub-selector/choice'
import type { AnsweringPage } from '@/composables/useHandOver'
import { STATES } from '@/bills/core/actions'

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

const optionOf = ({ code, name }: BillState): SelectorOption => ({ id: code, name })

export const BILL_STATES = [STATES.SAVED, STATES.VALID, STATES.WRITEOFF, STATES.WOBILL, STATES.CHECKED, STATES.INVALID].map(optionOf)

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
export function onlyValid(): DealingsFilter {
  return { ...noFilter(), states: [optionOf(STATES.VALID)] }
}
