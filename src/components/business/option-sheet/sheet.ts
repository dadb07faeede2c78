import type { SelectorOption } from '@/components/public/pub-selector/choice'
import type { ListState } from '@/composables/usePagedList'

/** The state of options that come from a server. "searching": new ones are being loaded, in place of those shown. */
export type OptionsState = ListState | 'searching' | 'failed'

/** What a component can call on its `option-sheet`. */
export interface SheetOperations<Option = SelectorOption> {
  open: () => void
  close: () => void
  /** Confirms the choice, as the sheet's button does, and returns it. */
  confirm: () => Option[]
  /** Empties the choice; `value` changes only when that is confirmed. */
  clear: () => void
  clearSearch: () => void
  /** Adds an option to what is chosen, as if it had been tapped. */
  choose: (option: Option) => void
  getChosen: () => Option[]
}
