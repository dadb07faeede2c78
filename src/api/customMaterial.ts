import type { ApiResponse } from '@/common/utils/request'
import { request } from '@/common/utils/request'

/** What an entry of a list must look like. A bound that is missing isn't tested. */
export interface EntrySchema {
  /** "string", "number", or another kind that only the server knows. */
  type: string
  minLength?: number
  maxLength?: number
  /** The most decimals. */
  precision?: number
  minimum?: number
  maximum?: number
}

/** One of the word lists that each tenant keeps for itself. */
export interface MaterialList {
  dictCode: string
  itemText: string
  typeSchema?: EntrySchema
}

interface MaterialEntry {
  id: string
  itemText: string
}

interface NewEntry {
  dictCode: string
  itemText: string
  itemValue?: string
}

export function getList(filter: object = {}) {
  return request<MaterialList[] | null>({ url: 'custom/material/list', method: 'POST', data: filter })
}

export function getDetail(dictCode: string) {
  return request<MaterialEntry[] | null>({ url: `custom/material/listByDictCode?dictCode=${dictCode}` })
}

export function create() {
  return request<{ id: string }>({ url: 'custom/material/create' })
}

/**
 * Begins an entry, and returns the function that saves it. A second call saves the same entry, not a new one.
 * It resolves with the whole answer, a refusal included: the caller shows the refusal beside the entry.
 */
export function newEntry() {
  let id: string | undefined

  return async (entry: NewEntry) => {
    id ??= (await create()).id
    return request<ApiResponse>({
      url: 'custom/material/save',
      method: 'POST',
      data: { ...entry, id },
      isTransformResponse: true,
      resolvesRefusal: true,
    })
  }
}
