import type { TradeActionKind } from '../../core/actions'
import type { Workplace } from './inProgress'
import type { StockBill, StockLine } from '@/api/stockModel'
import type { Write } from '@/composables/useWrite'
import { arrivalOf } from '../../core/arrival'
import { tellOvertaken } from '../../core/overtaken'
import { countOf, readsLike } from '../../core/typed'
import { restOf } from './begin'

export interface Sending<B> {
  /** As it is sent. */
  bill: B
  action: Pick<TradeActionKind, 'code'>
  /** Leads to the bill as it is stored. */
  show: () => void
  /** Of the page where it is entered: goes on there with a new bill that holds these lines. */
  beginAnew?: (lines: StockLine[]) => Promise<boolean>
}

/** How a stock bill that is sent whole tells what has become of it. */
export function sendingOf<B extends StockBill>(place: Workplace<B>, { bill, action, show, beginAnew }: Sending<B>): Pick<Write<unknown, B>, 'record' | 'repeats' | 'landed' | 'closing' | 'stored' | 'tells'> {
  return {
    record: bill.id,
    ...arrivalOf<B>({
      bill,
      action: action.code,
      read: () => place.read(bill.id),
      isNext: stored => restOf(place, stored, bill).length > 0,
      isAsSent: stored => readsLike(place.body(stored), place.body(bill)),
      overtaken(stored, asShown) {
        const rest = beginAnew ? restOf(place, stored, bill) : []
        return tellOvertaken({ cat: place.cat, stored, asShown, added: countOf(rest), goOn: () => beginAnew!(rest), show })
      },
    }),
    tells: [place.news],
  }
}
