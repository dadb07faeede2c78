import { xorBy } from 'es-toolkit'

/** An option of a list. Ids are compared exactly: the number 12 is not the text "12". */
export interface SelectorOption {
  id: string | number | boolean
  name: string
}

/** What a component can call on its `pub-selector`. */
export interface SelectorOperations<Option = SelectorOption> {
  /** Reports the choice once more, and gives it back. */
  handleEmitCheked: () => Option[]
  getContentChecked: () => Option[]
  handleClearChecked: () => void
  /** `clear` and `confirm` do the same: they search for a text without delay, or reset the search if there is none. */
  clear: (text?: string) => void
  confirm: (text?: string) => void
}

/** The choice after a tap: the option alone, or added to the others, or taken out of them. */
export function choose<Option extends Pick<SelectorOption, 'id'>>(
  chosen: Option[],
  tapped: Option,
  multiple: boolean,
): Option[] {
  return multiple ? xorBy(chosen, [tapped], ({ id }) => id) : [tapped]
}
