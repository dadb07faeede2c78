import type { Choosable, SelectorParams } from './params'
import type { Category, CategoryTree } from '@/api/category'
import type { ListOptions, RecordFilter } from '@/api/lists'
import type { Order, Page, PageQuery } from '@/common/utils/request'

/** A column that a list can be sorted by, up and down. */
export interface SortColumn {
  column: string
  text: string
}

/** A ready-made order; without a column it is the list's own. */
export interface SortOption extends Partial<Order> {
  id: string
  name: string
}

/** An entry of the menu behind a row, which leads to a page. */
export interface RowAction<Row> {
  text: string
  color: string
  url: (row: Row) => string
}

/** All that sets one selector page apart from the others, but for the look of its rows. */
export interface SelectorList<Row extends Choosable, Filter extends RecordFilter = RecordFilter> {
  /** What the records are called in the titles. */
  noun: string
  placeholder?: string
  load: (query: PageQuery<Filter>, options: ListOptions, params: SelectorParams) => Promise<Page<Row>>
  /** Filters that every request carries. */
  fixed?: Filter
  /** Codes can be scanned into the search box, which then waits for the search key. */
  isScanned?: boolean

  categories?: {
    text: string
    placeholder?: string
    tree: CategoryTree
    filter: (chosen: Category[]) => Filter
    /** Each tick counts at once, without a button to confirm it. */
    isImmediate?: boolean
    /** Emptying the panel also ends the chosen sort order. */
    clearsOrder?: boolean
  }
  brands?: { filter: (chosen: Choosable[]) => Filter }
  sort?: SortColumn[] | SortOption[]
  /** The order that holds from the start, once the position is known. */
  nearest?: SortOption
  /** The search key leaves that order in place. */
  staysNearest?: boolean

  /** A tap on the line with the current choice does nothing. Otherwise it leaves the page with that choice. */
  isCurrentInert?: boolean

  /** The page that adds a record, and the right to do so. */
  add?: { path: string, right: string }
  actions?: RowAction<Row>[]
}
