import type { Role } from './rights'
import type { RoleName } from './roles'
import type { TenantName } from './tenants'
import { added } from './catalog'

export interface SampleUser {
  phone: string
  password: string
  name: string
  /** What one can try with this login. */
  about: string
  /** The tenants that he works for, and his job there. With a `roleName` he has the rights of that role, else the usual ones of the job. */
  places: { tenant: TenantName, role: Role, roleName?: RoleName, isStopped?: true }[]
}

const users: SampleUser[] = [
  {
    phone: '13800000001',
    password: '123456',
    name: '王建国',
    about: '老板，一个账套，公司信息已完善',
    places: [{ tenant: '东桥食品批发', role: 'manager' }],
  },
  {
    phone: '13800000002',
    password: '123456',
    name: '李晓明',
    about: '业务员，四个账套：可用、两个已锁定、一个已停用',
    places: [
      { tenant: '东桥食品批发', role: 'salesman' },
      { tenant: '临江酒水商行', role: 'salesman' },
      { tenant: '南市粮油贸易', role: 'salesman' },
      { tenant: '北门日化批发', role: 'salesman', isStopped: true },
    ],
  },
  {
    phone: '13800000003',
    password: '123456',
    name: '陈秀英',
    about: '老板，公司信息待完善',
    places: [{ tenant: '西街副食商行', role: 'manager' }],
  },
  {
    phone: '13800000004',
    password: '123456',
    name: '赵小兵',
    about: '仓管员，权限很少',
    places: [{ tenant: '东桥食品批发', role: 'clerk' }],
  },
  {
    phone: '13800000005',
    password: '123456',
    name: '孙丽',
    about: '没有账套',
    places: [],
  },
  {
    phone: '13800000006',
    password: '123456',
    name: '周志强',
    about: '老板，管控严格的账套：缺货、低价、负毛利都不放行',
    places: [{ tenant: '湘江食品配送', role: 'manager' }],
  },
  {
    phone: '13800000007',
    password: '123456',
    name: '何静',
    about: '采购员，建商品、开采购单',
    places: [{ tenant: '东桥食品批发', role: 'buyer' }],
  },
  {
    phone: '13800000008',
    password: '123456',
    name: '卫东',
    about: '仓库主管，调拨、拣货、盘点',
    places: [{ tenant: '东桥食品批发', role: 'keeper' }],
  },
  {
    phone: '13800000009',
    password: '123456',
    name: '施敏',
    about: '出纳，收款、预收款、费用、客户对账',
    places: [{ tenant: '东桥食品批发', role: 'cashier' }],
  },
]

/** The logins of the development back end. */
export function sampleUsers(): SampleUser[] {
  return [...users, ...added('users').flat()]
}
