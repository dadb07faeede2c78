import type { CustomerName } from '../../master/customers'
import type { Tenant } from '../../system/tenants'
import { belongingTo, between, idOf } from '../../kit/make'
import { containedIn, equalTo, Records } from '../../kit/records'

/** A customer's login to the online shop. */
export interface ShopUser {
  id: string
  UName: string
  Nick: string
  Phone: string
  /** "0" enabled, "1" disabled, "2" waits for review. */
  state: string
  CustomerName: string
  remark: string
  CreateTime: string
  tenantId: string
}

const names: CustomerName[] = ['好邻居便利店', '阳光超市', '学府食堂', '老街小吃', '百姓生活馆', '江边烧烤', '小周杂货铺']

export const userGroups = [
  { id: '1', name: '老客户', remark: '合作一年以上' },
  { id: '2', name: '新客户', remark: '首单九五折' },
  { id: '3', name: '学校食堂', remark: '' },
  { id: '4', name: '月结客户', remark: '每月25日对账' },
]

export const shopUsersOf = belongingTo(({ name: tenant, tenantId }: Tenant) => {
  const users = names.map((name, index): ShopUser => {
    const isReviewed = index >= 3
    return {
      id: idOf('shop user', tenant, name),
      UName: name,
      Nick: '',
      Phone: `139${between(10_000_000, 99_999_999, 'shop user', name)}`,
      state: isReviewed ? '0' : '2',
      CustomerName: isReviewed ? name : '',
      remark: '',
      CreateTime: `2024-0${index + 1}-15 10:20:00`,
      tenantId,
    }
  })
  return new Records(users, {
    filters: {
      search: containedIn('UName', 'Phone', 'CustomerName'),
      state: equalTo('state'),
      states: equalTo('state'),
    },
  })
})
