import type { RecordFilter } from './lists'
import type { Note, NoteBody, NoteFilter, NoteRow } from './visitModel/notes'
import type { OwnDay, PlanBody, PlanCustomer, PlanDay, PlanFilter, PlanMonth, PlannedSalesman, VisitRoute } from './visitModel/plans'
import type { FlowFilter, FlowLine, FlowSummary } from './visitModel/salesFlow'
import type { AllVisitsFilter, PhotoGroup, RecordPage, SignBody, TodayFilter, VisitDetail, VisitList, VisitRecordFilter } from './visitModel/visits'
import type { ApiResponse, Page, PageQuery } from '@/common/utils/request'
import { request } from '@/common/utils/request'

export type * from './visitModel/notes'
export type * from './visitModel/plans'
export type * from './visitModel/salesFlow'
export type * from './visitModel/visits'

/** The caller gets the whole answer, also a refusal, which it has to show to the user itself. */
const JUDGED_BY_CALLER = { resolvesRefusal: true, isTransformResponse: true }

// Routes and plans

export function getVisitRouteList(filter: RecordFilter = {}) {
  return request<VisitRoute[] | null>({ url: '/customer/visit/route/list', method: 'POST', data: filter })
}

export function getCustomerByRoute(route: { visitId: string | number }) {
  return request<PlanCustomer[] | null>({ url: '/customer/visit/route/customer/detail', method: 'POST', data: route })
}

/** For a day: the salesmen who have a plan, with that plan. For a month: all who can get one. */
export function getVisitPlan(query: Partial<PageQuery<PlanFilter>> = {}) {
  return request<Page<PlannedSalesman>>({ url: '/mkt/customer/app/visit/search', method: 'POST', data: query })
}

/** The days of a salesman's month. */
export function getVisitDetail(month: PlanMonth) {
  return request<PlanDay[] | null>({ url: '/mkt/customer/display/visit', method: 'POST', data: month })
}

export function getMyVisitPlan(month: PlanMonth) {
  return request<PlanDay[] | null>({ url: 'mkt/customer/me/display/visit', method: 'POST', data: month })
}

export function getMyVisitCustomer(planDate: string) {
  return request<OwnDay | null>({ url: 'mkt/customer/detail', data: { planDate } })
}

export function saveVisitInfo(plan: PlanBody) {
  return request({ url: '/mkt/customer/save/visit', method: 'POST', data: plan })
}

// Visits

export function getTodayHasVisit() {
  return request<boolean | null>({ url: 'mkt/customer/today/visit' })
}

/** Answers all rows, whatever page is asked for. */
export function getTodayVisit(query: PageQuery<TodayFilter>) {
  return request<VisitList | null>({ url: 'mkt/customer/busi/today/visit/query', method: 'POST', data: query })
}

/** Answers all rows, whatever page is asked for. */
export function getAllVisit(query: PageQuery<AllVisitsFilter>) {
  return request<VisitList | null>({ url: 'mkt/customer/busi/visit/query', method: 'POST', data: query })
}

/** Whether the user may open a visit now. */
export function visitBeforeJudge() {
  return request<ApiResponse>({ url: 'mkt/customer/into/detail/before/judge', ...JUDGED_BY_CALLER })
}

export function getCustomerVisitDetail(customerId: string) {
  return request<VisitDetail | null>({ url: 'customer/visit/detail', data: { customerId } })
}

export function skipVisit(skip: { customerId: string, skipReasonName: string }) {
  return request({ url: 'mkt/record/skip/commit', method: 'POST', data: skip })
}

export function signinVisit(sign: SignBody) {
  return request<ApiResponse>({ url: 'mkt/record/signin/commit', method: 'POST', data: sign, ...JUDGED_BY_CALLER })
}

export function signoutVisit(sign: SignBody) {
  return request<ApiResponse>({ url: 'mkt/record/signout/commit', method: 'POST', data: sign, ...JUDGED_BY_CALLER })
}

export function getRecordFile(recordId: string) {
  return request<PhotoGroup[] | null>({ url: 'mkt/record/file/list', data: { recordId } })
}

export function saveRecordFile(groups: PhotoGroup[]) {
  return request({ url: 'mkt/record/file/save', method: 'POST', data: groups })
}

export function getVisitRecord(query: PageQuery<VisitRecordFilter>) {
  return request<RecordPage>({ url: '/mkt/record/list', method: 'POST', data: query })
}

export function getMyVisitRecord(query: PageQuery<VisitRecordFilter>) {
  return request<RecordPage>({ url: 'mkt/record/me/list', method: 'POST', data: query })
}

// Shorthand notes

export function getShorthands(query: PageQuery<NoteFilter>) {
  return request<Page<NoteRow>>({ url: 'mkt/shorthand/list', method: 'POST', data: query })
}

/** How many of the user's shorthand notes are still open. */
export function getShorthandsUndo() {
  return request<number | null>({ url: 'mkt/shorthand/backlog/quantity' })
}

export function getShorthandDetail(shorthandId: string) {
  return request<Note>({ url: `/mkt/shorthand/info?shorthandId=${encodeURIComponent(shorthandId)}` })
}

export function saveShorthand(note: NoteBody) {
  return request({ url: 'mkt/shorthand/save', method: 'POST', data: note })
}

/** `shorthandId` takes the `id` of the reader's `NoteRow`, not that of the note: each reader finishes a note for himself. */
export function updateShorthandStatus(change: { shorthandId: string, status: boolean }) {
  return request({ url: 'mkt/shorthand/update/status', data: change })
}

export function deleteShorthand(shorthandId: string) {
  return request({ url: 'mkt/shorthand/delete', data: { shorthandId } })
}

// What a customer has bought

export function saleGoodsDetail(query: PageQuery<FlowFilter>) {
  return request<Page<FlowLine> | null>({ url: 'report/app/sale/goods/detail', method: 'POST', data: query })
}

export function saleGoodsAggr(query: PageQuery<FlowFilter>) {
  return request<Page<FlowSummary> | null>({ url: 'report/app/sale/goods/aggr', method: 'POST', data: query })
}
