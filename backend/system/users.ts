import type { Right, Role } from './rights'
import type { TenantName } from './tenants'
import { added } from './catalog'

export interface SampleUser {
  phone: string
  password: string
  name: string
  /** What one can try with this login. */
  about: string
  places: { tenant: TenantName, role: Role, granted?: Right[], denied?: Right[], isStopped?: true }[]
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
]

/** The logins of the development back end. */
export function sampleUsers(): SampleUser[] {
  return [...users, ...added('users').flat()]
}
