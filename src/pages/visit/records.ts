import type { Choice } from './choices'
import type { VisitRecordFilter } from '@/api/visit'
import type { HandOver } from '@/composables/useHandOver'
import { idsOf } from '@/common/utils/ids'

/** What the two lists of visit records are narrowed down by. */
export interface RecordChoices {
  /** First and last day, or nothing. */
  date: string[]
  /** Only in the manager's list. */
  employee?: Choice[]
  customer: Choice[]
  billingSituation: Choice<number>[]
  visitType: Choice<number>[]
}

export type RecordFilterPage = HandOver<RecordChoices | undefined, RecordChoices>

export const STAFF_RECORD_FILTER: RecordFilterPage = {
  page: '/pages/visit/saleManager/busiVisitRecord/screen',
  key: 'CacheVisitListQuery',
  event: 'visitFilterBack',
  cleared: 'searchClear',
}

export const OWN_RECORD_FILTER: RecordFilterPage = {
  page: '/pages/visit/mine/recordFilter',
  key: 'myVisitRecordFilter',
  event: 'myVisitRecordFilterBack',
}

export function recordQuery({ date: [beginTime, endTime], employee, customer, billingSituation, visitType }: RecordChoices): VisitRecordFilter {
  return {
    beginTime,
    endTime,
    employeeIds: employee && idsOf(employee),
    customerIds: idsOf(customer),
    billingSituation: idsOf(billingSituation),
    visitType: idsOf(visitType),
  }
}

export interface Measure {
  figure: number | string
  unit?: string
}

/** Hours and minutes; seconds only for less than a minute. */
export function durationOf(seconds?: number | null): Measure[] {
  const total = Number(seconds) || 0
  const [hours, minutes] = [Math.floor(total / 3600), Math.floor(total / 60) % 60]
  if (!hours && !minutes)
    return [{ figure: total, unit: '秒' }]
  return [...hours ? [{ figure: hours, unit: '小时' }] : [], { figure: minutes, unit: '分钟' }]
}
