import { RECEIPT_PAGES } from '@/bills/kinds/money/receipt/start'
import { levelsTo } from '@/common/utils/navigation'

/** On these a receipt is entered: its own pages, and the selector of its party. */
function isEntryPage(route = ''): boolean {
  return Object.values(RECEIPT_PAGES).includes(`/${route}`) || /^pages\/components\/(?:allCustomer|supplier|otherDealingsUnits)\//.test(route)
}

/** How many pages lie between a receipt that was just saved and that route; where it isn't open, the page on which the receipt was begun. */
export function levelsAfterSave(destination: string): number {
  const below = getCurrentPages().slice(0, -1)
  return levelsTo(destination) || below.length - below.map(({ route }) => isEntryPage(route)).lastIndexOf(false)
}
