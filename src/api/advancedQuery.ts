import { request } from '@/common/utils/request'

/** Settings of a query that a user keeps on the server. */
export interface AdvancedQueryScheme<Setting = unknown> {
  setupDetailId: string
  advancedQueryCode: string
  advancedQueryName: string
  advancedQueryConfigDetail: Setting
}

export function seniorSearch(advancedQueryCode: string) {
  return request<{ setupDetailId: string }[] | null>({ url: '/sys/advanced/query/list', data: { advancedQueryCode } })
}

export function seniorSearchDetail<Setting>(setupDetailId: string) {
  return request<AdvancedQueryScheme<Setting> | null>({ url: '/sys/advanced/query/detail/byid', data: { setupDetailId } })
}

/** The id for a new scheme. */
export function seniorCreate() {
  return request<string>({ url: '/sys/advanced/query/create' })
}

export function seniorSearchSave(scheme: AdvancedQueryScheme) {
  return request({ url: '/sys/advanced/query/save', method: 'POST', data: scheme })
}
