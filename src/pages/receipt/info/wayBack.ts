import { RECEIPT_PAGES } from '@/bills/kinds/money/receipt/start'
import { levelsTo } from '@/common/utils/navigation'

/** Whether a receipt is entered on that page: one of its own pages, or the selector of its party. */
function isEntryPage(route = ''): boolean {
  return Object.values(RECEIPT_PAGES).includes(`/${route}`) || /^pages\/components\/(?:allCustomer|supplier|otherDealingsUnits)\//.test(route)
}

/** How many pages to go back from a receipt that was just saved: to that route or, if it isn't open, to the page from which the receipt was begun. */
export function levelsAfterSave(destination: string): number {
  const below = getCurrentPages().slice(0, -1)
  return levelsTo(destination) || below.length - below.map(({ route }) => isEntryPage(route)).lastIndexOf(false)
}
