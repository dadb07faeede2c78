import type { PageType } from '../constants'
import type { Status } from '../status'
import type { BarButton, ButtonKey } from './rules'
import type { DeliveryKey, DeliveryRow } from '@/api/delivery'
import type { Bar } from '@/bills/actions/button'
import { computed } from 'vue'
import { deliveryDeparture, deliveryFinish, deliveryUndeparture, deliveryUnfinish } from '@/api/delivery'
import { getPageOperPerm, GRANT_KEYS } from '@/bills/core/permissions'
import { getBusiSetup } from '@/common/utils/auth'
import { navigateTo } from '@/common/utils/navigation'
import { hasPermission } from '@/common/utils/permission'
import { doubts } from '@/store/doubts'
import { DELIVERED, ON_THE_ROAD, WAITING } from '../constants'
import { backToInfo, eventsOf, hasState } from '../status'
import { barOf } from './rules'

/** What a page knows of its delivery. */
type Shown = Pick<DeliveryRow, 'id'> & Partial<DeliveryRow>

export type OwnButtons = Partial<Record<ButtonKey, () => unknown>>

/** The bar at the bottom of a delivery's page. `own` is what the buttons do that only this page has. */
export function useBar(pageType: PageType, delivery: () => Shown | undefined, status: Status, own: OwnButtons = {}) {
  const isSinglePayment = Boolean(getBusiSetup()?.isOpenDeliverySinglePayment)

  const bar = computed<Bar<BarButton>>(() => {
    const shown = delivery()
    if (!shown)
      return { sub: [] }
    const may = getPageOperPerm(shown.tblActions, GRANT_KEYS.view)
    return barOf({ pageType, billState: shown.billState, may, isSinglePayment, maySettle: hasPermission('bill:delivery:save') })
  })

  function usualButtons({ id, billId = id, billNo = '' }: Shown, text: string): OwnButtons {
    const open = (page: string, query = '') => () => navigateTo(`/pages/delivery/${page}?id=${id}${query}`)
    const isSummedUp = pageType === 'statistics'
    const change = (send: (keys: DeliveryKey[]) => Promise<unknown>, state: number) => () => status.changeStatus({
      text,
      subject: `配送单${billNo}`,
      record: billId,
      send: () => send([{ billId, billNo }]),
      landed: hasState(billId, state),
      done: () => isSummedUp && status.leave(backToInfo),
      tells: eventsOf(...pageType === 'payBill' || pageType === 'settlement' ? [pageType] : [], 'info', 'myList'),
    })
    return {
      outCar: change(deliveryDeparture, ON_THE_ROAD),
      cancelCar: change(deliveryUndeparture, WAITING),
      // Where drivers collect money, the sums are looked over before a delivery is finished.
      finish: isSinglePayment && !isSummedUp ? open('statistics/statistics') : change(deliveryFinish, DELIVERED),
      cancel: change(deliveryUnfinish, ON_THE_ROAD),
      payBill: open('payBill/payBill'),
      reconciliation: open('reconciliation/reconciliation'),
      batchSettlement: open('settlement/settlement'),
      returnList: open('statistics/return-list', isSummedUp ? '' : `&billNo=${encodeURIComponent(billNo)}`),
      accountList: open('statistics/statistics', '&type=1'),
    }
  }

  async function tap({ key, text }: BarButton) {
    const shown = delivery()
    // If an earlier 配送完成 got no answer, the delivery may be finished already. The step itself finds that out, so the status isn't checked here.
    const isChecked = pageType === 'info' || (key === 'finish' && doubts.has(shown?.id ?? ''))
    if (shown && (isChecked || await status.isOnTheRoad(shown.id)))
      await { ...usualButtons(shown, text), ...own }[key]?.()
  }

  return { bar, tap }
}
