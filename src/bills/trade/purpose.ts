import type { Submission } from './roads'
import type { Address } from '@/composables/useListPage'

interface Opening {
  /** On the address of the settlement page. */
  query: string
  /** The page whose bill it is. */
  from: Submission['from']
}

/** What the settlement page is opened for. */
const OPENINGS = {
  /** A new bill is saved with its payments. */
  newBill: { query: 'edit=false&submit=true', from: 'add' },
  /** A bill takes effect with its payments: as it was edited, and then perhaps printed; as it is stored; or out of its list. */
  editedBill: { query: 'edit=true&submit=true&path=edit&print=false', from: 'edit' },
  printedBill: { query: 'edit=true&submit=true&path=edit&print=true', from: 'edit' },
  storedBill: { query: 'edit=true&submit=true', from: 'detail' },
  listedBill: { query: 'edit=true&submit=true&path=list', from: 'list' },
  /** Only how the bill is paid changes. */
  payments: { query: 'edit=true&submit=false', from: 'detail' },
  /** The same, and the page that asks saves them itself, whatever the state of the bill. */
  answer: { query: 'edit=true&submit=false&back=true', from: 'detail' },
} satisfies Record<string, Opening>

export type Purpose = keyof typeof OPENINGS

export const queryFor = (purpose: Purpose): string => OPENINGS[purpose].query

export const openerFor = (purpose: Purpose): Submission['from'] => OPENINGS[purpose].from

/** Flags that are left out are off, but for `edit`. */
export function purposeOf({ edit = 'true', submit, path, print, back }: Address): Purpose {
  if (submit !== 'true')
    return back === 'true' ? 'answer' : 'payments'
  if (edit !== 'true')
    return 'newBill'
  if (path === 'edit')
    return print === 'true' ? 'printedBill' : 'editedBill'
  return path === 'list' ? 'listedBill' : 'storedBill'
}
