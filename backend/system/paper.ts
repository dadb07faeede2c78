import type { Cell } from '../kit/xlsx'
import type { Caller } from './session'

/** A document as it is printed: the same on a receipt, a sheet, a picture and a table. */
export interface Paper {
  title: string
  facts: [name: string, value: string][]
  /** The heads of the columns first. The first column holds names, the others figures and units. */
  rows: Cell[][]
}

/** The papers that a request for print data with these parameters stands for. */
export type PaperSource = (caller: Caller, data: Record<string, unknown>) => Paper[]
