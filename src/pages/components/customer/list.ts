import type { Customer, CustomerFilter } from '@/api/customer'
import type { SelectorList, SortOption } from '@/composables/selector/list'
import { getList } from '@/api/customer'
import { idsOf } from '@/common/utils/ids'

export const NEAREST: SortOption = { id: '1', name: '按距离（默认）', column: 'is_distance, distance', asc: true }
export const BY_CODE: SortOption[] = [
  { id: '2', name: '按编号升序', column: 'code', asc: true },
  { id: '3', name: '按编号降序', column: 'code', asc: false },
]
export const UNSORTED: SortOption = { id: '默认', name: '按列表顺序' }

export const customers: SelectorList<Customer, CustomerFilter> = {
  noun: '客户',
  load: getList,
  categories: {
    text: '片区',
    tree: 'customerArea',
    filter: areas => ({ customerAreaIds: idsOf(areas) }),
    isImmediate: true,
  },
  sort: [
    NEAREST,
    ...BY_CODE,
    { id: '4', name: '按分类升序', column: 'customerAreaName', asc: true },
    { id: '5', name: '按分类降序', column: 'customerAreaName', asc: false },
    UNSORTED,
  ],
  nearest: NEAREST,
  add: { path: '/pages/customer/edit/edit', right: 'bsd:customer:new' },
  actions: [{ text: '详情', color: 'var(--accent)', url: ({ id }) => `/pages/customer/info/info?id=${id}` }],
}
