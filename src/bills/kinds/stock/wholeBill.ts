import type { TradeActionKind } from '../../core/actions'
import type { Workplace } from './inProgress'
import type { StockBill, StockLine } from '@/api/stockModel'
import type { Write } from '@/composables/useWrite'
import { arrivalOf } from '../../core/arrival'
import { tellOvertaken } from '../../core/overtaken'
import { countOf } from '../../trade/anew'
import { isNew } from './inProgress'

export interface SentWhole<B> {
  /** As it is sent. */
  bill: B
  action: Pick<TradeActionKind, 'code'>
  /** Leads to the bill as it is stored. */
  show: () => void
  /** Of the page where it is entered: goes on there with a new bill that holds these lines. */
  beginAnew?: (lines: StockLine[]) => Promise<boolean>
}

/** How a stock bill that is sent whole tells what has become of it. */
export function wholeBill<B extends StockBill>(place: Workplace<B>, { bill, action, show, beginAnew }: SentWhole<B>): Pick<Write<unknown, B>, 'record' | 'landed' | 'whole' | 'tells'> {
  return {
    record: bill.id,
    ...arrivalOf<B>({
      bill,
      body: place.body(bill),
      action: action.code,
      read: () => place.read(bill.id),
      isOther: stored => isNew(bill) && place.isAnother(stored, bill),
      overtaken(stored, asShown) {
        const added = beginAnew ? place.added(stored, bill) : []
        return tellOvertaken({ cat: place.cat, stored, asShown, added: countOf(added), goOn: () => beginAnew!(added), show })
      },
    }),
    tells: [place.news],
  }
}
