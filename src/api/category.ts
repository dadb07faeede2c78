import type { ListOptions } from './lists'
import { request } from '@/common/utils/request'
import { withAll } from './lists'

export type CategoryTree
  = | 'customerArea'
    | 'department'
    | 'goodsKinds'
    | 'financeIncomeExpenditure'
    | 'supplierKinds'
    | 'otherCompanyKinds'

export interface Category {
  id: string
  code: string
  name: string
  /** The names from the root down, each behind a "/" but the first. */
  fullName: string
  parentId?: string
  /** 1 at the root. */
  treeLevel: number
  /** The ids from the root down, each behind a "/". */
  fullPath: string
  /** 1 for a category without children. */
  isExtremity: number
  /** Can't be chosen. */
  readOnly?: boolean
  /** Brands of the goods in it, when the query asked for them. */
  relationBrands?: string[]
  children?: Category[]
}

export interface CategoryQuery {
  billCat: CategoryTree
  /** 1: goods categories come with their brands. */
  relationBrand?: number
}

export function getTreeList(query: CategoryQuery, options: ListOptions = {}) {
  return request<Category[] | null>({ url: withAll('kinds/list', options), data: query })
}
