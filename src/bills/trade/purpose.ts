import type { Submission } from './roads'
import type { Address } from '@/composables/useListPage'

interface Opening {
  /** The query in the address of the settlement page. */
  query: string
  /** The page that the bill comes from. */
  from: Submission['from']
}

/** What the settlement page is opened for. */
const OPENINGS = {
  /** A new bill is saved with its payments. */
  newBill: { query: 'edit=false&submit=true', from: 'add' },
  /** These four put a saved bill into effect with its payments: from its edit page (and perhaps print it), its detail page, or the list. */
  editedBill: { query: 'edit=true&submit=true&path=edit&print=false', from: 'edit' },
  printedBill: { query: 'edit=true&submit=true&path=edit&print=true', from: 'edit' },
  storedBill: { query: 'edit=true&submit=true', from: 'detail' },
  listedBill: { query: 'edit=true&submit=true&path=list', from: 'list' },
  /** Only how the bill is paid changes. */
  payments: { query: 'edit=true&submit=false', from: 'detail' },
  /** Like `payments`, but the page that asks always saves the payments itself, whatever the state of the bill. */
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
