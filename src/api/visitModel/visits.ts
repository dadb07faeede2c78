import type { Page } from '@/common/utils/request'

type Degrees = string | number

interface VisitSearch {
  keyword: string
  /** Where the user stands; empty while that isn't known. */
  employeeLongitude: Degrees
  employeeLatitude: Degrees
}

export interface TodayFilter extends VisitSearch {
  isVisit: boolean | null
  isSkip: true | null
}

/** Ids of what was chosen; an empty list sets no limit. */
export interface CustomerTraits {
  customerType: string[]
  customerLevel: string[]
  visitRouteIds: string[]
  customerAreaIds: string[]
  /** 1: on a visit route, 0: on none. */
  flatCable: number[]
}

export interface AllVisitsFilter extends VisitSearch, CustomerTraits {
  /** False while the filter is in use. */
  searchType: boolean
}

export interface VisitRow {
  id: string
  customerId: string
  customerName: string
  customerAddress?: string
  customerLongitude?: Degrees | null
  customerLatitude?: Degrees | null
  /** How far it is from the user, in words. */
  apartName?: string
  lastVisitDateName?: string
  isSignOut?: boolean
  isSkip?: boolean
  isStop?: boolean
}

export interface VisitCounts {
  /** Where the user has signed in, and not yet out. */
  customerId?: string
  customerName?: string
  visitTotalNums?: number
  haveVisitNums?: number
  skipNums?: number
}

export interface VisitList {
  records: VisitRow[]
  aggregate?: VisitCounts
}

export interface VisitState {
  isCheckIn?: boolean
  isSignOut?: boolean
  isSkip?: boolean
}

export interface VisitDetail extends VisitState {
  /** Id of today's visit record, once there is one. */
  id?: string
  customerId: string
  customerName: string
  contacter?: string
  phone?: string
  address?: string
  /** JSON text of the storefront's picture. */
  iconPath?: string
  customerLevel?: string
  customerType?: string
  isStop?: boolean
  /** Photos may be taken. */
  isClick?: boolean
  lastRecordDateText?: string
  lastEmployeeName?: string
  /** Amount of the last bill. */
  unitAmount?: number
  lastBillingDateText?: string
  receivableAmount?: number
  receivableCount?: number
  advanceReceiptsAmount?: number
  marketAmount?: number
  /** What the customer owes once his advance payments and market expenses are set off. */
  deferredReceivablesAmount?: number
  shorthandCount?: number | string
}

export interface SignBody {
  customerId: string
  longitude: Degrees
  latitude: Degrees
  addressDetail?: string
  /** Id of the visit record; only needed to sign out. */
  recordId?: string
}

export interface PhotoGroup {
  id?: string
  recordId: string
  customerId: string
  /** What the photos show: 741100 the display, 741110 competing goods, 741999 anything else. */
  matCode: number
  /** File ids, joined by commas. */
  attachments?: string | null
  remarks?: string | null
}

export interface VisitRecordFilter {
  beginTime?: string
  endTime?: string
  employeeIds?: string[]
  customerIds?: string[]
  /** 1: with a bill, 0: without. */
  billingSituation?: number[]
  /** 1: visited, 0: skipped. */
  visitType?: number[]
}

export interface VisitRecord {
  recordId: string
  employeeName: string
  employeeIconPath?: string
  customerName: string
  customerIconPath?: string
  createTimeName?: string
  /** How long the stay was, in words. */
  totalTimeName?: string
  isSkip?: boolean
  skipReasonName?: string
  isBilling?: boolean
  isPlan?: boolean
  recordFileList?: PhotoGroup[] | null
}

export interface RecordTotals {
  totalVisitCustomerNums?: number
  totalTimeName?: string | number
  /** In seconds. */
  totalTime?: number
}

export interface RecordPage extends Page<VisitRecord> {
  aggregate?: RecordTotals
}
