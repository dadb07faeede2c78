import type { Page } from '@/common/utils/request'
import { request } from '@/common/utils/request'

/** A notice that the tenant's users get. */
export interface Notice {
  id: string
  title: string
  msgTypeName: string
  publishTime: string
  /** HTML text. */
  msgContent: string
  /** In lists only: 0 for unread. */
  readStatus?: number
  readStatusChs?: string
}

export type NoticeAction = 'read' | 'unread' | 'delete'

export function getUnreadCount() {
  return request<number | null>({ url: 'sys/busi/msg/count/published' })
}

export function getList(page = 1, size = 20) {
  return request<Page<Notice>>({
    url: 'sys/busi/msg/list/page',
    method: 'POST',
    data: { data: { title: '', readStatus: [] }, page: { current: page, size } },
  })
}

export function getDetail(id: string) {
  return request<Notice>({ url: 'sys/busi/msg/detail/byid', data: { id } })
}

/** The notice that the home tab pops up, or nothing. */
export function getLatest() {
  return request<Notice | null>({ url: 'sys/busi/msg/latest/published' })
}

/** Resolves with "S_OK" when the newest notice won't pop up again. */
export function setUnNotice() {
  return request<string>({ url: 'sys/busi/msg/not/notice' })
}

export function getTopList() {
  return request<Notice[] | null>({ url: 'sys/busi/msg/dashboard/list/page' })
}

/** Resolves with "S_OK" when done. */
export function setBatchAction(action: NoticeAction, ids: string[] = []) {
  return request<string>({ url: `sys/busi/msg/${action}/batch`, method: 'POST', data: ids })
}
