import type { PartyRecord, Trade } from '../trade/types'
import type { Bill } from '@/api/bill'
import type { SelectorPage, SelectorParams } from '@/composables/selector/params'
import type { useMask } from '@/composables/useMask'
import { useSelection } from '@/composables/selector/useSelection'

/** How a saved bill goes to another customer or supplier. */
export interface PartyChange<P extends PartyRecord> {
  selector: SelectorPage
  params: SelectorParams
  /** The bill as it is with that party. */
  moveTo: (bill: Bill, party: P) => Promise<Bill>
}

interface Edited extends Pick<ReturnType<typeof useMask>, 'attempt'> {
  bill: () => Bill
  take: (bill: Bill) => void
}

/** Header and lines change together, or not at all. */
export function usePartyChange<P extends PartyRecord>(trade: Trade<P>, { selector, params, moveTo }: PartyChange<P>, { bill, take, attempt }: Edited) {
  const current = () => trade.party.of(bill())

  const select = useSelection<P>(selector, trade.names.keys.partyChange, async ([party]) => {
    // As long as the page has no bill, this can only be an old choice that was made for another one.
    if (!party || !bill().id || party.id === current().id)
      return
    // A party that the user has only just created comes with its name alone.
    const whole = await attempt(async () => ({ ...await trade.party.load(party.id), ...party }))
    const moved = whole && await attempt(() => moveTo(bill(), whole))
    if (moved)
      take(moved)
  })

  return () => select({ list: [current()], ...params })
}
