import type { Revisit } from '@/api/activityVisit'
import type { TrackPoint } from '@/api/track'
import type { DayKind, Mention, NoteType, PhotoGroup } from '@/api/visit'

export interface Route {
  id: string
  name: string
  isStop: boolean
  customerIds: string[]
}

export const REST = 0
export const ROUTE = 1
export const CUSTOM = 2

/** What one salesman is to do on one day. */
export interface PlannedDay {
  employeeId: string
  date: string
  kind: DayKind
  routeId?: string
  customerIds: string[]
}

/** A salesman was at a customer's, or has passed him by. */
export interface Visit {
  id: string
  employeeId: string
  customerId: string
  startTime: string
  /** Missing while he is there. */
  endTime?: string
  /** Only when he has passed by. */
  skipReason?: string
  isPlan: boolean
  /** Where he has signed in. */
  place?: { latitude: string | number, longitude: string | number }
  photos: PhotoGroup[]
}

export interface ReportedPosition extends TrackPoint {
  employeeId: string
  date: string
}

export interface StoredNote {
  id: string
  shorthandType: NoteType
  title: string
  remarks: string
  createBy: string
  createName: string
  createTime: string
  /** Whether its writer is done with it; `atUsers` tells that of the others. */
  isDone: boolean
  atUsers: Mention[]
  atCustomerIds: string[]
  fileIds: string[]
}

export interface StoredRevisit extends Revisit {
  /** The same as `visitRequireId`. */
  id: string
  visitId: string
  customerId: string
  photoTypeList: string[]
  /** Pictures show how the photos are to be taken. */
  hasModel: boolean
  /** Once it is done. */
  visitDate?: string
  photos: { photoType: string, photoIds: string }[]
  remarkList: string[]
}
