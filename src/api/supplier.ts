import type { RecordFilter } from './lists'
import type { Page, PageQuery } from '@/common/utils/request'
import { request } from '@/common/utils/request'

export interface Supplier {
  id: string
  code: string
  name: string
  isStop: boolean
  kindsId?: string
  kindsName?: string
  contacter?: string
  phone?: string
  address?: string
  /** What is owed to him. */
  arrearsAmount?: number
  /** Paid to him in advance: all of it, what bills have locked, and what is free. */
  prepaidBalance?: number
  prepaidLockAmount?: number
  prepaidAmount?: number
  /** The brands that he delivers; without any he may deliver all. */
  supplierBrandIds?: string[]
  defaultWarehouseId?: string
  defaultWarehouseName?: string
}

export interface SupplierFilter extends RecordFilter {
  kindsIds?: string[]
  /** Those who deliver one of these brands. */
  supplierBrandIds?: string[]
}

export function getList(query: PageQuery<SupplierFilter>) {
  return request<Page<Supplier>>({ url: 'supplier/listPage', method: 'POST', data: query })
}

export function getOne(query: { id: string }) {
  return request<Supplier>({ url: 'supplier/getone', method: 'POST', data: query })
}
