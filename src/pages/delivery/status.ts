import type { Delivery, DeliveryLine } from '@/api/delivery'
import type { Write } from '@/composables/write'
import { deliveryGetStateById, getByid } from '@/api/delivery'
import { escapeHtml } from '@/common/utils/html'
import { goBack, levelsTo } from '@/common/utils/navigation'
import { announce } from '@/common/utils/news'
import { askUser, showModal } from '@/common/utils/plugin'
import { useWayOut } from '@/composables/useWayOut'
import { useWrite } from '@/composables/useWrite'
import { storedAs } from '@/composables/write'
import { INFO_PAGE, ON_THE_ROAD, REFRESH_EVENTS } from './constants'

type Refreshed = keyof typeof REFRESH_EVENTS

export function tell(content: string): void {
  showModal({ title: '提示', content, showCancel: false, confirmText: '知道了' })
}

/** Whether the delivery is still on the road; another phone may have finished it. The user is told if not. */
export async function getStateById(billId: string): Promise<boolean> {
  const isOnTheRoad = Number(await deliveryGetStateById(billId)) === ON_THE_ROAD
  if (!isOnTheRoad)
    tell('配送单状态发生改变，无法进行该项操作，请回到配送单详情页面刷新后再操作')
  return isOnTheRoad
}

/** The events that let these pages of a delivery load again. */
export const eventsOf = (...pages: Refreshed[]) => pages.map(page => REFRESH_EVENTS[page])

/** Lets the pages of a delivery load again: those that are named, or all. */
export function getRefreshAll(pages = Object.keys(REFRESH_EVENTS) as Refreshed[]): void {
  eventsOf(...pages).forEach(event => announce(event))
}

/** Goes back to the delivery's own page. Answers false if that isn't open. */
export function backToInfo(): boolean {
  const levels = levelsTo(INFO_PAGE)
  if (levels)
    goBack(levels)
  return levels > 0
}

/** The `landed` of a step: finds out whether the delivery has reached this state. */
export function hasState(billId: string, state: number) {
  return storedAs(() => deliveryGetStateById(billId), current => Number(current) === state)
}

/** The `landed` of a step: finds out whether one of the delivery's bills has changed as it should. */
export function hasLine({ id }: Pick<Delivery, 'id'>, lineId: string, isSo: (line: DeliveryLine) => unknown) {
  return storedAs(async () => (await getByid({ id }))?.billDetail?.find(line => line.saleReconcileBillDetailId === lineId), isSo)
}

interface Step extends Omit<Write<unknown>, 'send' | 'done'> {
  send: () => Promise<unknown>
  /** Shown to the user when the step is done. */
  success: string
  done?: () => void
}

interface StatusChange extends Omit<Step, 'success' | 'title'> {
  /** The button's text. The messages are made of it: "确定…吗？", "…中", "…成功". */
  text: string
  /** The bill that the user is asked about, by its kind and number. */
  subject: string
}

/** The steps that the buttons on all pages of a delivery share. Only one runs at a time. */
export function useStatus() {
  const { isBusy, attempt, write } = useWrite()
  const { isClosed, leave } = useWayOut()

  /** False also for a second tap, and for a page that has been closed meanwhile. */
  async function isOnTheRoad(id: string): Promise<boolean> {
    return !isBusy.value && Boolean(await attempt(() => getStateById(id))) && !isClosed()
  }

  function take({ success, done, ...step }: Step) {
    return write({
      ...step,
      done() {
        uni.showToast({ title: success, icon: 'success' })
        done?.()
      },
    })
  }

  async function changeStatus({ text, subject, ...step }: StatusChange) {
    if (await askUser({ content: `${escapeHtml(subject)}，确定${text}吗？` }))
      await take({ ...step, success: `${text}成功`, title: `${text}中` })
  }

  return { isOnTheRoad, take, changeStatus, attempt, leave }
}

export type Status = ReturnType<typeof useStatus>
