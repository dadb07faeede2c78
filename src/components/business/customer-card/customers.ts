import type { Customer } from '@/api/customer'
import { navigateTo } from '@/common/utils/navigation'
import { hasPermission } from '@/common/utils/permission'

/** The settings that all lists of customer cards share. With `strictMode`, the page that a card opens offers no changes. */
export function customerCards(strictMode: boolean) {
  return {
    placeholder: '编号/名称/联系人/电话',
    size: 10,
    rowHeight: 132,
    sample: { name: '客户名称', code: 'K1001', contacter: '联系人' },
    open: ({ id }: Customer) => hasPermission('bsd:customer:query') && navigateTo(`/pages/customer/info/info?id=${id}&strictMode=${strictMode}`),
  }
}
