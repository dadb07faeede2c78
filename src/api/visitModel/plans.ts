export interface VisitRoute {
  visitId: string
  name: string
  customerCnt?: number
}

/** What a plan gives a salesman on a day: 0 rest, 1 a route, 2 customers picked by hand. */
export type DayKind = 0 | 1 | 2

export type PlanFilter = { flag: true, planDate: string } | { flag: false, year: string, month: string }

export interface PlannedSalesman {
  employeeId: string
  employeeName: string
  phone?: string
  /** JSON text of his photo. */
  iconPath?: string
  visitRouteType?: DayKind
  visitRouteName?: string
}

export interface PlanMonth {
  year: string
  /** Two digits. */
  month: string
  employeeId: string
}

export interface PlanCustomer {
  /** The row's own id. A customer who was just picked in the selector has his customer id here, and no `customerId`. */
  id: string
  customerId?: string
  code?: string
  name: string
  address?: string
  customerType?: string
  customerLevel?: string
  isStop?: boolean
}

export interface PlanDay {
  /** The day, as 2024-03-05. */
  dateId: string
  dateName: string
  weekName?: string
  /** Missing on a day without a plan. */
  visitRouteType?: DayKind | null
  /** Id of the route; 0 for rest and 2 for customers picked by hand. */
  visitRouteId?: string | number | null
  visitRouteName?: string
  visitNums?: number
  isEdit: boolean
  detailList?: PlanCustomer[] | null
  /** Set once the user has changed the day's route or customers. */
  customerIds?: string[] | null
}

export interface SavedDay extends Pick<PlanDay, 'dateName' | 'weekName' | 'visitRouteType' | 'visitRouteId' | 'visitRouteName'> {
  planDate: string
  customerIds: string[]
}

export interface PlanBody {
  planYear: string
  planMonth: string
  employeeId: string
  planDayList: SavedDay[]
}

export interface OwnDay {
  custDetailList?: PlanCustomer[]
  restList?: string[]
}
