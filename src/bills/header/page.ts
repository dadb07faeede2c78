import type { SettledField } from '../core/types'
import type { Bill } from '@/api/bill'
import type { Customer } from '@/api/customer'
import type { Employee } from '@/api/employee'
import type { SelectorOption } from '@/components/public/pub-selector/choice'

/** What the rows of a header need of the page that they stand on. */
export interface HeaderPage {
  bill: Bill
  customer?: Customer
  /** Fields that show their value and nothing more. */
  settled: SettledField[]
  errors: { [field in string]?: string }
  canTypeNumber: boolean
  /** Stands in place of an empty date. */
  timeHint: string
  /** Resolves once the customer is known. */
  prepare: () => Promise<void>
  setWarehouse: (chosen: SelectorOption[]) => void
  setHandler: (chosen: Partial<Employee>[]) => void
}

export interface Opener { open: () => void }

/** The current choice, as the pickers take it. Code 0 is a choice too. */
export function chosen(id: SelectorOption['id'] | undefined, name = ''): SelectorOption[] {
  return id === undefined || id === '' ? [] : [{ id, name }]
}
