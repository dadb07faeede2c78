import type { ListOptions, RecordFilter } from './lists'
import type { Page, PageQuery } from '@/common/utils/request'
import { request } from '@/common/utils/request'
import { withAll } from './lists'

export interface Brand {
  id: string
  code: string
  name: string
  isStop: boolean
}

export function getBrandList(query: PageQuery<RecordFilter>, options: ListOptions = {}) {
  return request<Page<Brand>>({ url: withAll('goods/brand/listPage', options), method: 'POST', data: query })
}
