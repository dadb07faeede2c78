import type { Cell } from '../kit/xlsx'
import type { Caller } from './session'

/** A document as it is printed: the same on a receipt, a sheet, a picture and a table. */
export interface Paper {
  title: string
  facts: [name: string, value: string][]
  /** The heads of the columns first. The first column holds names, the others figures and units. */
  rows: Cell[][]
}

/** Makes the papers to print. `data` tells what is wanted, such as the ids of bills. */
export type PaperSource = (caller: Caller, data: Record<string, unknown>) => Paper[]
