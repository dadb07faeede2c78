import { request } from '@/common/utils/request'

export { getUUID as create } from '@/common/utils/index'

/** A category below `parentId`, which takes over the records of `sourceId`. */
export interface NewCategory {
  id: string
  name: string
  addType: number
  parentId: string
  sortValue: string
  sourceId: string
  sourceName: string
  billCat: string
}

/** Whether records are filed under the category itself. */
export function checkHasMaterial(id = '', billCat = 'goodsKinds') {
  return request<boolean>({ url: 'kinds/has/material', method: 'POST', data: { id, billCat } })
}

export function save(category: NewCategory) {
  return request({ url: 'kinds/save', method: 'POST', data: category })
}
