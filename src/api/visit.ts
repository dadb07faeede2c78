import { request } from '@/common/utils/request'

/** How many of the user's shorthand notes are still open. */
export function getShorthandsUndo() {
  return request<number | null>({ url: 'mkt/shorthand/backlog/quantity' })
}
