import type { ChainCustomer, ChainCustomerFilter } from '@/api/chainCustomer'
import type { SelectorList } from '@/composables/selector/list'
import { getList } from '@/api/chainCustomer'
import { BY_CODE, NEAREST, UNSORTED } from '../customer/list'

export const chainCustomers: SelectorList<ChainCustomer, ChainCustomerFilter> = {
  noun: '连锁客户',
  load: getList,
  sort: [NEAREST, ...BY_CODE, UNSORTED],
  nearest: NEAREST,
  add: { path: '/pages/chainCustomers/edit/edit', right: 'bsd:chain:customer:new' },
  actions: [
    {
      text: '门店',
      color: 'var(--warning)',
      url: ({ id, name }) => `/pages/chainCustomers/list/storeList/list?id=${id}&name=${encodeURIComponent(name)}`,
    },
    { text: '详情', color: 'var(--accent)', url: ({ id }) => `/pages/chainCustomers/info/info?id=${id}` },
  ],
}
