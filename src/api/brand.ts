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

export interface NewBrand {
  id: string
  name: string
  supplierIds: string[]
  isIntellReplenish: boolean
  replenishDays: string
  stockDays: string
  /** JSON text of its picture. */
  iconPath: string
}

export function create() {
  return request<{ id?: string } | null>({ url: 'goods/brand/create' })
}

export function save(brand: NewBrand) {
  return request({ url: 'goods/brand/save', method: 'POST', data: brand })
}
