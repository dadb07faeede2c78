import type { SelectorOption } from '@/components/public/pub-selector/choice'
import type { ListState } from '@/composables/usePagedList'

/** The state of options that come from a server. "searching": those for another text are on their way. */
export type OptionsState = ListState | 'searching' | 'failed'

/** What an owner can ask of an `option-sheet` that it holds a reference to. */
export interface SheetOperations<Option = SelectorOption> {
  open: () => void
  close: () => void
  /** Hands the choice over, and gives it back. */
  confirm: () => Option[]
  /** Empties the choice; the owner hears of it when it is confirmed. */
  clear: () => void
  clearSearch: () => void
  /** Adds an option to what is chosen, as if it had been tapped. */
  choose: (option: Option) => void
  getChosen: () => Option[]
}
