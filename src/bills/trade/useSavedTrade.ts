import type { Permissions } from '../core/permissions'
import type { Place } from './place'
import type { Purpose } from './purpose'
import type { PartyRecord, Settlement, Trade } from './types'
import type { Bill } from '@/api/bill'
import { pick } from 'es-toolkit'
import { reactive } from 'vue'
import { isAsSent } from '@/common/utils/content'
import { useHandOver } from '@/composables/useHandOver'
import { onLoad } from '@/platform/page-load'
import { useFolds } from '../actions/folds'
import { useActing } from '../actions/useActing'
import { figure } from '../lines/figure'
import { queryFor } from './purpose'
import { loadedBill } from './versions'

interface Shown {
  page: Place['page']
  /** The bill as the settlement page is to get it. */
  handedOver: () => Bill
  /** Hears what the settlement page has changed. */
  settled: (changes: Partial<Bill>) => void
  /** Only for the edit page: hears of the new bill with which it goes on. */
  begunAnew?: (next: Bill) => void
  /** Hears that an action has failed. */
  failed?: () => void
}

const SETTLED = ['eraseOddAmount', 'receivableAmount', 'billPayment'] as const

/** What the detail and the edit page of a trade bill have in common. */
export function useSavedTrade<P extends PartyRecord>(trade: Trade<P>, { page, handedOver, settled, begunAnew, failed }: Shown) {
  const place = reactive<Place>({ page, isAdd: false })
  onLoad(({ isAdd }) => place.isAdd = isAdd === 'true')

  const acting = useActing({
    act: (bills, action, ignoreError) => trade.api.doAction(bills, action, 1, ignoreError),
    read: id => trade.api.detailByid({ id }),
    tells: [trade.names.listRefresh],
    takesInput: page === 'edit',
    failed,
  })

  /** What tells two settlements apart. The amount due follows from it, a missing odd amount is 0, and debts to a supplier are no payments. */
  const paidIn = (bill: Partial<Bill>) => ({ eraseOddAmount: figure(bill.eraseOddAmount), billPayment: loadedBill(trade, bill as Bill).billPayment })

  function takeSettlement(settlement: Settlement) {
    const changes = pick(settlement, [...SETTLED])
    if (settlement.begunAnew)
      begunAnew?.(settlement.begunAnew)
    // If nothing was changed there, the bill keeps its own payments: those that come back lack what only the server knows of them.
    else if (!isAsSent(paidIn(handedOver()), paidIn(changes)))
      // `paymentDetail` belongs to the old payments: it names the bills that took the place of money.
      settled({ ...changes, paymentDetail: {} })
  }
  const toSettlement = useHandOver(trade.names.settlement, takeSettlement)

  return {
    ...acting,
    ...useFolds({ header: false, goods: true, sums: false, settlement: true, cards: true }),
    trade,
    place,
    detailUrl: (billId: string) => `${trade.names.pages.detail}?billId=${billId}&isAdd=${place.isAdd}`,
    settle: (purpose: Purpose = 'payments') => acting.way.leave(() => toSettlement(handedOver(), queryFor(purpose))),
  }
}

/** What a button sees of a page that shows a saved trade bill. */
export interface SavedTradePage<P extends PartyRecord = PartyRecord> extends ReturnType<typeof useSavedTrade<P>> {
  bill: Bill
  permissions: Permissions
}
