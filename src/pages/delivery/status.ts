import { deliveryGetStateById } from '@/api/delivery'
import { escapeHtml } from '@/common/utils/html'
import { goBack, levelsTo } from '@/common/utils/navigation'
import { askUser, showModal } from '@/common/utils/plugin'
import { useMask } from '@/composables/useMask'
import { useWayOut } from '@/composables/useWayOut'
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

/** Lets the pages of a delivery load again: those that are named, or all of them. */
export function getRefreshAll(pages = Object.keys(REFRESH_EVENTS) as Refreshed[]): void {
  pages.forEach(page => uni.$emit(REFRESH_EVENTS[page]))
}

/** Closes all pages above the delivery's own, and tells whether that is below. */
export function backToInfo(): boolean {
  const levels = levelsTo(INFO_PAGE)
  if (levels)
    goBack(levels)
  return levels > 0
}

interface StatusChange {
  /** Of the button; also begins "…中" and "…成功". */
  text: string
  /** What the question names: a kind of bill and a number. */
  subject: string
  send: () => Promise<unknown>
}

/** The steps that all buttons of a delivery's pages are made of. One at a time is taken. */
export function useStatus() {
  const { isBusy, attempt, succeeds } = useMask()
  const { isClosed } = useWayOut()

  /** False also for a second tap, and for a page that has been closed meanwhile. */
  async function isOnTheRoad(id: string): Promise<boolean> {
    return !isBusy.value && Boolean(await attempt(() => getStateById(id))) && !isClosed()
  }

  /** Tells whether the server has agreed. */
  async function send(request: () => Promise<unknown>, done: string, busy?: string): Promise<boolean> {
    if (isBusy.value || !await succeeds(request, busy))
      return false
    uni.showToast({ title: done, icon: 'success' })
    return true
  }

  async function changeStatus({ text, subject, send: request }: StatusChange): Promise<boolean> {
    return await askUser({ content: `${escapeHtml(subject)}，确定${text}吗？` }) && send(request, `${text}成功`, `${text}中`)
  }

  return { isOnTheRoad, send, changeStatus, attempt }
}

export type Status = ReturnType<typeof useStatus>
