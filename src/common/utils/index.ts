import BigNumber from 'bignumber.js'
import { debounce as debounceWith } from 'es-toolkit'
import { systemInfo } from '@/platform/system'
import { topRoute } from './navigation'
import { request } from './request'
import { storage } from './storage'
import { getDateTime, getStamp } from './timer'

export * from './navigation'
export { addPopGestureListener } from '@/platform/pop-gesture'

/** Blocks touches until `hideLoading`. */
export function loading(title = '加载中'): void {
  uni.showLoading({ title, mask: true })
}

export function hideLoading(): void {
  uni.hideLoading()
}

/** While false, a back press goes to the open overlay instead of closing the page. */
export function setCanNavigateBack(flag = true): void {
  storage.set('canGoBack', flag)
}

let lastThrottled = 0

/**
 * Runs an action now, unless another came less than `wait` milliseconds ago from anywhere in the
 * app: a double tap must not reach the page that the first tap has opened. A dropped call
 * restarts the wait.
 */
export function throttle(action: () => void, wait = 500): void {
  const now = getStamp()
  const tooSoon = now - lastThrottled < wait
  lastThrottled = now
  if (!tooSoon)
    action()
}

/** A function that runs once its calls have paused for `wait` milliseconds, with the latest arguments. */
export function debounce<Args extends unknown[]>(action: (...args: Args) => void, wait = 500) {
  return debounceWith(action, wait)
}

/** Sends a text to the back end's warning log. */
export function recordLog(title = '', text = '') {
  return request({
    url: `/anno/realm/record/log/warn?title=${encodeURIComponent(title)}`,
    method: 'POST',
    data: text,
    headers: { 'Content-Type': 'text/plain' },
  })
}

function errorText(content: unknown): string {
  if (typeof content !== 'object' || content === null)
    return String(content)
  const { stack } = content as Partial<Error>
  if (stack || content instanceof Error)
    return stack || String(content)
  try {
    return JSON.stringify(content)
  }
  catch (failure) {
    return `${content} (${failure})`
  }
}

/** Reports something unexpected to the back end. Callers needn't wait for it, and the user never sees it fail. */
export function reportLogs({ title = '日志标题(默认)', content = '' as unknown } = {}): void {
  const entry = { page: topRoute(), error: errorText(content), time: getDateTime(), os: systemInfo() }
  recordLog(title, JSON.stringify(entry)).catch(failure => console.warn('reportLogs', failure))
}

/** A new record id, issued by the server. */
export function getUUID(): Promise<string> {
  return request<string>({ url: 'kinds/create' })
}

/** Writes a query. Nothing is encoded: the caller encodes values that may hold "&", "%" or "#". */
export function toPairParams(params: Record<string, unknown>): string {
  return Object.entries(params).map(([key, value]) => `${key}=${value}`).join('&')
}

/** Adds whole numbers of any length: an id is too long for a JavaScript number. */
export function addLargeNumbers(a: string | number, b: string | number): string {
  const length = Math.max(String(a).length, String(b).length)
  return new BigNumber(a || 0).plus(b || 0).toFixed().padStart(length, '0')
}

/** One page of a list that is held on the device. */
export function getPageData<T>(list: T[] = [], page = 1, size = 10): T[] {
  return list.slice(size * (page - 1), size * page)
}
