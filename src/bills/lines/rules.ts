import type { LinePolicy } from './policy'
import type { PricedUnit } from './price'
import type { Bill, Line, Num } from '@/api/bill'
import { isPresent } from '@/common/utils/validate'
import { figure } from './figure'
import { sumOf } from './sum'

/** What kind of line it is: an ordinary one, a gift … */
export interface LineType {
  code: string | number
  name: string
  /** What choosing it writes into a line. */
  fields: Partial<Line>
}

export interface LineTypes {
  /** Title of the picker. */
  title: string
  list: () => Promise<LineType[]>
  of: (line: Line) => Omit<LineType, 'fields'>
  /** The code of ordinary lines. When the bill gets another party, these stay as the server has completed them. */
  usual?: string
  /** Fields that only lines of some types have. The editor restores them when the user goes back to such a type. */
  belongings: readonly (keyof Line)[]
  /** What a line of that type needs besides `fields`. The server may have to be asked for it. */
  complete?: (line: Line, type: LineType) => Promise<Partial<Line>>
  /** What makes a line a gift. Left out on bills whose lines get no gifts. */
  gift?: Partial<Line>
}

/** Why goods come back. */
export interface ReasonRule {
  dictCode: string
  isNeeded: (line: Line) => boolean
  /** The reason that a line has until the user chooses another. */
  usual: (line: Line) => string
}

interface Mark {
  text: string
  color: string
}

/** What marks a line on its card. */
export interface LineMarks {
  /** In the card's corner. */
  badges: Mark[]
  /** Beside its name, unless it is an ordinary line. */
  type?: Mark
  /** On its picture: it was taken from another bill. */
  source?: string
  /** Outlined, behind its name. */
  tags?: Mark[]
  /** Neither new goods nor figures below zero stand out. */
  isPlain?: boolean
}

/** All that a bill type decides about its goods lines, on whichever page. */
export interface LineRules extends LinePolicy {
  /** What the line adds to the bill. */
  amountOf: (line: Line) => Num | undefined
  /** Whether the goods come into the warehouse: their production dates are typed, required, and kept if the warehouse changes. */
  comesIn: (line: Line) => boolean
  /** The lines have no production dates: like those of an order, they don't move any goods yet. */
  isBatchless?: boolean
  reason?: ReasonRule
  types: LineTypes
  /** What a new line starts with. */
  fresh?: (bill: Bill) => Partial<Line>
  /** What else changes in a line that is put into another unit. */
  inUnit?: (unit: PricedUnit) => Partial<Line>
  /** The line that opens for a tapped one: with its gift, or alone. */
  forEditor: (lines: Line[], tapped: Line) => Line
  /** The bill's lines after an edit, where it changes other lines too. When left out, `withEdited` gives them. */
  fromEditor?: (lines: Line[], opened: Line, edited: Line[]) => Line[]
  look: {
    /** The marks in front of the unit counts: for lines with a quantity above zero, and for those below. */
    count: Mark
    negativeCount: Mark
    marks: (line: Line) => LineMarks
    /** What the amount after the discount is called, if not "开单金额". */
    unitAmount?: string
  }
}

export function needsReason(line: Line, { reason }: Pick<LineRules, 'reason'>): boolean {
  return reason?.isNeeded(line) ?? false
}

/** The reason that a new line starts with. */
export function usualReason(line: Line, { reason }: Pick<LineRules, 'reason'>): string {
  return reason?.isNeeded(line) ? reason.usual(line) : ''
}

/** Leaves only date and quantity in a line's batches, as they are entered: the server adds ids and a split of its own. */
export function withEnteredBatches<L extends Pick<Line, 'billManufactureDate'>>(line: L): L {
  const { billManufactureDate: batches } = line
  return batches ? { ...line, billManufactureDate: batches.map(({ manufactureDate, quantity }) => ({ manufactureDate, quantity })) } : line
}

/** The line's production date, or the first of several. A stored line may have them only in its batches. */
export function dateOf({ manufactureDate, billManufactureDate }: Line): string {
  return manufactureDate || (billManufactureDate?.[0]?.manufactureDate ?? '')
}

/** Whether a line's batches don't add up to its quantity, which has changed since they were chosen. */
export function hasOtherBatches({ quantity, billManufactureDate }: Line): boolean {
  const batches = billManufactureDate ?? []
  return batches.some(batch => batch.quantity) && sumOf(batches.map(batch => batch.quantity)) !== figure(quantity)
}

/** Goods that come in need their dates, and whatever batches a line has must make up its quantity. */
export function lacksBatches(line: Line, { comesIn }: Pick<LineRules, 'comesIn'>): boolean {
  return Boolean(line.isEnableExpiration) && ((comesIn(line) && !dateOf(line)) || hasOtherBatches(line))
}

export function hasDiscount({ discountRate }: Line): boolean {
  return isPresent(discountRate) && Number(discountRate) !== 100
}

/** Makes a line one of that type. A failure leaves it as it was. */
export async function applyType(line: Line, type: LineType, { types, finish }: Pick<LineRules, 'types' | 'finish'>): Promise<void> {
  Object.assign(line, type.fields, await types.complete?.(line, type))
  finish(line)
}
