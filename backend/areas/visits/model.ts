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

/** A salesman's visit to a customer, or the record that he skipped this customer. */
export interface Visit {
  id: string
  employeeId: string
  customerId: string
  startTime: string
  /** Missing while he is there. */
  endTime?: string
  /** Why the salesman skipped the customer; missing if he was there. */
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
  /** Whether the writer is done with the note; for a colleague, his entry in `atUsers` says so. */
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
  /** Whether sample pictures show the user how to take the photos. */
  hasModel: boolean
  /** The day on which the revisit was made; missing until then. */
  visitDate?: string
  photos: { photoType: string, photoIds: string }[]
  remarkList: string[]
}
