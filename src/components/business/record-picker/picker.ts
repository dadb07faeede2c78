import type { Ref } from 'vue'
import type { RecordFilter } from '@/api/lists'
import type { SelectorOption } from '@/components/public/pub-selector/choice'
import type { Choosable } from '@/composables/selector/params'

/** What owners say to every picker. Further attributes go to the option list and its search box. */
export interface PickerOptions<Filter = RecordFilter> {
  value?: SelectorOption[]
  /** "list" in a sheet, "filter" in place. */
  mode?: 'list' | 'filter'
  multiple?: boolean
  title?: string
  /** Chips in place of rows. */
  tilemode?: boolean
  /** Filters of the owner. Without one for `status`, only records in use are offered. */
  defaultParams?: Filter
  /** Also the records that lie outside the user's own rights. */
  hasAll?: boolean | number
  pageSize?: number | string
  /** The older way to give the size of a page. */
  defaultPage?: { size?: number | string }
}

/** With the events among the props, a picker passes on all of them at once. */
export interface PickerProps<Row, Filter = RecordFilter> extends PickerOptions<Filter> {
  'onUpdate:value'?: (chosen: Choosable[]) => void
  /** The choice was handed over. */
  'onChange'?: (records: Row[], chosen: Choosable[]) => void
  /** The sheet was opened or closed. */
  'onClose'?: (isOpen: boolean) => void
}

/** What owners can ask of every picker. Some operations have two names: owners know both. */
export interface PickerOperations<Row = Choosable> {
  /** Settles once the first records are there, or have failed to come. */
  open: () => Promise<void>
  close: () => void
  popClose: () => void
  /** Hands the choice over, and gives it back: for filter panels with a button of their own. */
  getContentChecked: () => Choosable[]
  /** The whole records of the choice. */
  getCheckData: () => Row[]
  /** Empties the choice and the search; the owner hears of it when the choice is confirmed. */
  handleClearChecked: () => void
  handleSearch: (keywords: string) => Promise<void>
  /** Both load the next records. */
  touchBottom: () => Promise<void>
  loadMore: () => Promise<void>
  /** Loads the records anew. */
  getList: () => Promise<void>
  /** The first record, for an owner that begins with one. */
  getDefaultValue: () => Promise<Choosable[]>
  /** Takes over a record that was added just now. */
  take: (added: Choosable) => void
}

/** Lets a picker that is made of another one offer what that one can do. */
export function operationsOf<Operations extends object>(picker: Ref<Operations | undefined>): Operations {
  return new Proxy({} as Operations, {
    get: (_, name) => picker.value?.[name as keyof Operations],
    has: (_, name) => Boolean(picker.value && name in picker.value),
  })
}
