import type { Button } from '../actions/button'
import type { TradeActionKind } from '../core/actions'
import type { DetailPage } from './useDetail'
import type { BillKey } from '@/api/bill'
import { act } from '../actions/button'

/** Moves a bill on, says that it has, and shows it as it is then. On the edit page that would lose what has been typed: `saving` takes it along. */
export function step(action: TradeActionKind, key?: (page: DetailPage) => Partial<BillKey>): Button<DetailPage> {
  return act<DetailPage>(action, { key, after: ({ bill, detailUrl }) => ({ done: action.text, url: detailUrl(bill.id) }) })
}
