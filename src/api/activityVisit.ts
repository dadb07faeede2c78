import type { FileRecord } from '@/common/types'
import type { ApiResponse, Finding, Page, PageQuery } from '@/common/utils/request'
import { request } from '@/common/utils/request'

export const REVISIT_STATE = { PLANNED: '10', DUE: '20', DONE: '30', MISSED: '40' } as const

interface RevisitFilter {
  /** One of `REVISIT_STATE`. */
  label: string
  keywords?: string
  customerId?: string
}

/** A revisit that a customer's agreement on a market activity demands. */
export interface Revisit {
  visitRequireId: string
  title: string
  activityBillNo: string
  signBillNo: string
  customerName: string
  brandName: string
  visitBeginDate: string
  visitEndDate: string
}

export interface RevisitRequirement {
  visitId: string
  isVisited: boolean
  /** What has to be photographed. */
  photoTypeList?: string[] | null
  /** Sample pictures, which show how to photograph it. */
  fileInfos?: FileRecord[] | null
}

export interface RevisitAttachments {
  attachmentsList?: { photoType: string, fileInfos?: FileRecord[] | null }[] | null
  remarkList?: string[] | null
}

export interface RevisitBody {
  visitId: string
  /** The ids are joined by commas. */
  attachmentList: { photoType: string, photoIds: string }[]
  ignoreError: boolean
}

/** The revisits of one customer. */
export function customerList(query: Partial<PageQuery<RevisitFilter>> = {}) {
  return request<Page<Revisit> | null>({ url: 'busi/mkt/activity/visit/customer/list/page', method: 'POST', data: query })
}

/** The revisits of the user. */
export function backlogList(query: Partial<PageQuery<RevisitFilter>> = {}) {
  return request<Page<Revisit> | null>({ url: 'busi/mkt/activity/visit/backlog/list/page', method: 'POST', data: query })
}

/** An entry of `handles` is a warning: nothing is saved yet. An answer without a result is a refusal. */
export type RevisitAnswer = ApiResponse<{ handles?: Finding[] } | null>

/** Resolves with the whole answer, a refusal included: the caller has to tell the user. */
export function visitSave(revisit: Partial<RevisitBody> = {}) {
  return request<RevisitAnswer>({
    url: 'busi/mkt/activity/visit/record/save',
    method: 'POST',
    data: revisit,
    resolvesRefusal: true,
    isTransformResponse: true,
  })
}

export function visitInfo(query: { visitRequireId?: string } = {}) {
  return request<RevisitRequirement>({ url: 'busi/mkt/activity/visit/require/info', data: query })
}

/** `id` is the `visitRequireId` of the revisit. */
export function visitAttachmentInfo(query: { id?: string } = {}) {
  return request<RevisitAttachments | null>({ url: 'busi/mkt/activity/visit/attachment/info', data: query })
}
