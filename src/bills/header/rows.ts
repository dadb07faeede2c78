import type { Bill } from '@/api/bill'
import type { SelectorOption } from '@/components/public/pub-selector/choice'

export type Handler = Pick<Bill, 'handledBy' | 'handledName' | 'departmentId' | 'departmentName'>

/** What is wrong with a header, by the field's name. */
export type HeaderErrors = { [field in string]?: string }

/** The current choice, as the pickers take it. Code 0 is a choice too. */
export function chosen(id: SelectorOption['id'] | undefined, name = ''): SelectorOption[] {
  return id === undefined || id === '' ? [] : [{ id, name }]
}
