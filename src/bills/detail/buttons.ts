import type { Button } from '../actions/button'
import type { TradeActionKind } from '../core/actions'
import type { DetailPage } from './useDetail'
import type { BillKey } from '@/api/bill'
import { act } from '../actions/button'

/** A button that does the action, tells the user, and shows the bill anew. On an edit page that would lose what was typed: use `saving` there. */
export function step(action: TradeActionKind, key?: (page: DetailPage) => Partial<BillKey>): Button<DetailPage> {
  return act<DetailPage>(action, { key, after: ({ bill, detailUrl }) => ({ done: action.text, url: detailUrl(bill.id) }) })
}
