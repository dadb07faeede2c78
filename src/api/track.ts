import { request } from '@/common/utils/request'

export { locationReport } from '@/common/utils/locationReport'

export const TRACK_KIND = { MOVEMENT: 0, VISITS: 1 } as const

export interface TrackQuery {
  /** As 2024-03-05. */
  date: string
  employeeId: string
  /** One of `TRACK_KIND`. */
  trackKind: number
}

export interface TrackPoint {
  id: string
  longitude: string | number
  latitude: string | number
  time: string
  /** The place and, behind a comma, a remark. */
  address?: string | null
}

/** An employee's track of one day, from the first point to the last. */
export function getStaffListWithMap(query: Partial<TrackQuery> = {}) {
  return request<TrackPoint[] | null>({ url: '/mkt/track/list', method: 'POST', data: query })
}
