import type { RecordFilter } from './lists'
import type { Page, PageQuery } from '@/common/utils/request'
import { request } from '@/common/utils/request'

/** A company that is neither customer nor supplier, such as a carrier. */
export interface OtherCompany {
  id: string
  code: string
  name: string
  isStop: boolean
  kindId?: string
  kindName?: string
  contacter?: string
  phone?: string
  address?: string
  arrearsAmount?: number
  /** Id of the supplier who brought this company in. */
  importRelationId?: string
}

export interface OtherCompanyFilter extends RecordFilter {
  kindsIds?: string[]
}

export function getList(query: PageQuery<OtherCompanyFilter>) {
  return request<Page<OtherCompany>>({ url: 'other/company/listPage', method: 'POST', data: query })
}
