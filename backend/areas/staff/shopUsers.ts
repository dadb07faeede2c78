import type { Tenant } from '../../system/tenants'
import type { ShopUser } from '@/api/shopUser'
import { belongingTo, idOf, sampleNumber } from '../../kit/make'
import { containedIn, equalTo, Records } from '../../kit/records'
import { customersOf } from '../../master/customers'

export const [ENABLED, DISABLED, WAITING] = ['0', '1', '2']

export const userGroups = [
  { id: '1', name: '老客户', remark: '合作一年以上' },
  { id: '2', name: '新客户', remark: '首单九五折' },
  { id: '3', name: '学校食堂', remark: '' },
  { id: '4', name: '月结客户', remark: '每月25日对账' },
]

/** The list opens with exactly two full pages. */
const STATES = [...Array.from({ length: 6 }, () => WAITING), ...Array.from({ length: 14 }, () => ENABLED), DISABLED, DISABLED, DISABLED]

const WITH_NICKNAME_ONLY = 5

/** The customers' logins to the online shop. */
export const shopUsersOf = belongingTo((tenant: Tenant) => {
  const users = customersOf(tenant).rows.slice(0, STATES.length).map(({ id, name, code }, index): ShopUser => {
    const isReviewed = STATES[index] !== WAITING
    const groups = isReviewed ? userGroups.slice(index % 3, index % 3 + index % 4) : []
    const day = `2025-0${index % 6 + 1}-${sampleNumber(10, 28, 'shop day', name)}`
    return {
      id: idOf('shop user', tenant.name, name),
      UID: `U${1001 + index}`,
      UName: index === WITH_NICKNAME_ONLY ? '' : name,
      Nick: index === WITH_NICKNAME_ONLY ? '快乐的小店主' : '',
      Phone: `139${sampleNumber(10_000_000, 99_999_999, 'shop user', name)}`,
      Pwd: `shop-${sampleNumber(100_000, 999_999, 'shop password', name)}`,
      state: STATES[index],
      State: Number(STATES[index]),
      CustomerID: isReviewed ? id : null,
      CustomerName: isReviewed ? name : null,
      CustomerNumber: isReviewed ? code : null,
      UserGroupID: groups.map(group => group.id).join(','),
      UserGroupName: groups.map(group => group.name).join(','),
      remark: '',
      CreateTime: `2024-0${index % 9 + 1}-15 10:20:00`,
      TradeTime: isReviewed ? `${day} 09:41:00` : '',
      LoginTime: `${day} 09:30:00`,
      tenantId: tenant.tenantId,
    }
  })
  return new Records(users, {
    filters: {
      search: containedIn('UName', 'Nick', 'Phone', 'CustomerName'),
      state: equalTo('state'),
      states: equalTo('state'),
      groupid: ({ UserGroupID = '' }, wanted) => UserGroupID.split(',').includes(String(wanted)),
    },
  })
})
