import type { Bill } from './bill'
import { request } from '@/common/utils/request'

/** A bill in progress that waits on the server. */
export interface BillDraft {
  cacheKey: string
  createTime: string
}

// `baseUrl` is where the requests of the bill's kind begin, with or without a leading slash.

export function cacheSave(baseUrl: string, bill: Partial<Bill> = {}) {
  return request({ url: `${baseUrl}/cache/save`, method: 'POST', data: bill })
}

export function getCacheList(baseUrl: string) {
  return request<BillDraft[] | null>({ url: `${baseUrl}/cache/list` })
}

export function cacheGetbycachekey(baseUrl: string, query: { cacheKey: string }) {
  return request<Bill>({ url: `${baseUrl}/cache/getbycachekey`, data: query })
}

/** Deletes one draft. */
export function cacheBycachekey(baseUrl: string, query: { cacheKey: string }) {
  return request({ url: `${baseUrl}/cache/delete/bycachekey`, data: query })
}

/** Deletes all drafts of this kind of bill. */
export function cacheClean(baseUrl: string) {
  return request({ url: `${baseUrl}/cache/clean` })
}
