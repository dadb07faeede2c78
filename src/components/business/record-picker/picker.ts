import type { Ref } from 'vue'
import type { RecordFilter } from '@/api/lists'
import type { SelectorOption } from '@/components/public/pub-selector/choice'
import type { Choosable } from '@/composables/selector/params'

/** The props that all pickers share. Further attributes go to the option list and its search box. */
export interface PickerOptions<Filter = RecordFilter> {
  value?: SelectorOption[]
  /** "list" in a sheet, "filter" in place. */
  mode?: 'list' | 'filter'
  multiple?: boolean
  title?: string
  /** Chips in place of rows. */
  tilemode?: boolean
  /** Filters for every request. Unless they hold a `status`, only records in use are offered. */
  defaultParams?: Filter
  /** Also offers records that the user's own rights don't cover. */
  hasAll?: boolean | number
  pageSize?: number | string
  /** The older way to give the size of a page. */
  defaultPage?: { size?: number | string }
}

/** The events are declared as props too, so that a picker passes everything on to `record-picker` with one `v-bind`. */
export interface PickerProps<Row, Filter = RecordFilter> extends PickerOptions<Filter> {
  'onUpdate:value'?: (chosen: Choosable[]) => void
  /** A choice was made, and confirmed where that is needed. */
  'onChange'?: (records: Row[], chosen: Choosable[]) => void
  /** The sheet was opened or closed. */
  'onClose'?: (isOpen: boolean) => void
}

/** What a component can call on every picker. Some operations have two names, and either may be used. */
export interface PickerOperations<Row = Choosable> {
  /** Settles once the first records are there, or have failed to come. */
  open: () => Promise<void>
  close: () => void
  popClose: () => void
  /** Confirms the choice and returns it: for filter panels with a button of their own. */
  getContentChecked: () => Choosable[]
  /** The chosen records with all their fields. */
  getCheckData: () => Row[]
  /** Empties the choice and the search; `value` changes only when that is confirmed. */
  handleClearChecked: () => void
  handleSearch: (keywords: string) => Promise<void>
  /** Both load the next records. */
  touchBottom: () => Promise<void>
  loadMore: () => Promise<void>
  /** Loads the records anew. */
  getList: () => Promise<void>
  /** The first record, for a page that starts with one chosen. */
  getDefaultValue: () => Promise<Choosable[]>
  /** Chooses a record that the user has just added. */
  take: (added: Choosable) => void
}

/** For a picker that is built on another one: gives it the operations of the inner picker. */
export function operationsOf<Operations extends object>(picker: Ref<Operations | undefined>): Operations {
  return new Proxy({} as Operations, {
    get: (_, name) => picker.value?.[name as keyof Operations],
    has: (_, name) => Boolean(picker.value && name in picker.value),
  })
}
