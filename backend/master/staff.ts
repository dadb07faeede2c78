import type { Tenant } from '../system/tenants'
import type { Member } from '../system/world'
import type { KindName } from './kinds'
import type { Employee } from '@/api/employee'
import type { Operator } from '@/api/operator'
import { belongingTo, idOf, sampleNumber } from '../kit/make'
import { containedIn, equalTo, Records } from '../kit/records'
import { roles } from '../system/rights'
import { sampleUsers } from '../system/users'
import { filedUnder, kindNamed } from './kinds'
import { warehouseNamed, warehousesOf } from './warehouses'

/** Posts by their number, by which the app asks for employees who deliver, drive or pick. */
const posts = {
  1: '业务员',
  2: '配送员',
  3: '司机',
  4: '仓管员',
  5: '出纳',
  6: '经理',
  17: '散货汇总拣货员',
  18: '散货一单一拣员',
  19: '拣货员',
  20: '一单一拣员',
}

export const allPosts = Object.entries(posts).map(([id, name]) => ({ id, name }))

export function withPosts(ids: (string | number)[] = []) {
  const postList = allPosts.filter(({ id }) => ids.map(String).includes(id))
  return { postIds: postList.map(({ id }) => id), postList, postName: postList.map(({ name }) => name).join(',') }
}

type Job = [KindName<'department'>, ...(keyof typeof posts)[]]

const people = {
  王建国: ['总经办', 6],
  陈秀英: ['总经办', 6],
  李晓明: ['销售部', 1, 2],
  周强: ['市区组', 1, 2],
  吴桂兰: ['市区组', 1],
  郑伟: ['市区组', 1],
  冯雪: ['郊县组', 1],
  褚亮: ['郊县组', 1, 2],
  阿依古丽·买买提江: ['郊县组', 1],
  赵小兵: ['仓储部', 4, 19, 20],
  卫东: ['仓储部', 4, 17, 18, 20],
  蒋芳: ['仓储部', 4, 18, 19],
  沈磊: ['配送组', 2, 3],
  韩梅: ['配送组', 2],
  杨帆: ['配送组', 2, 3],
  朱军: ['配送组', 2, 3],
  秦玉: ['配送组', 2],
  许刚: ['配送组', 3],
  何静: ['采购部'],
  吕涛: ['采购部', 6],
  施敏: ['财务部', 5],
  张大伟: ['财务部', 5],
  曹丽: ['财务部'],
  华敏: ['总经办'],
} satisfies Record<string, Job>

export type EmployeeName = keyof typeof people

const left: string[] = ['许刚'] satisfies EmployeeName[]
const withoutLogin: string[] = ['华敏', '秦玉'] satisfies EmployeeName[]

/** The sample logins that belong to a tenant, each with its job there. */
function loginsOf(tenant: Tenant) {
  return sampleUsers().flatMap(({ name, phone, places }) =>
    places.filter(place => place.tenant === tenant.name).map(place => ({ name, phone, ...place })))
}

/** Every tenant has the same people, and whoever else logs in there. */
function jobsOf(tenant: Tenant): [name: string, job: Job][] {
  const others = loginsOf(tenant).filter(({ name }) => !(name in people))
  return [...Object.entries(people), ...others.map(({ name, role }): [string, Job] => [name, [roles[role].department as Job[0]]])]
}

function phoneOf(tenant: Tenant, name: string): string {
  return loginsOf(tenant).find(login => login.name === name)?.phone ?? `137${sampleNumber(10_000_000, 99_999_999, 'employee', tenant.name, name)}`
}

export const sampleUserId = (tenant: Tenant, name: string) => idOf('user', phoneOf(tenant, name))

export const employeesOf: (tenant: Tenant) => Records<Employee> = belongingTo((tenant: Tenant) => {
  const rows = jobsOf(tenant).map(([name, [department, ...postIds]], index): Employee => {
    const warehouse = warehouseNamed(tenant, '主仓库')
    const car = warehousesOf(tenant).rows.find(({ keeper }) => keeper === name)
    return {
      id: idOf('employee', tenant.name, name),
      code: `Y${String(index + 1).padStart(3, '0')}`,
      name,
      isStop: left.includes(name),
      departmentId: kindNamed(tenant, 'department', department).id,
      departmentName: department,
      ...withPosts(postIds),
      phone: phoneOf(tenant, name),
      sex: sampleNumber(0, 1, 'sex', name) ? '男' : '女',
      birthday: `19${sampleNumber(70, 99, 'year', name)}-0${sampleNumber(1, 9, 'month', name)}-${sampleNumber(10, 28, 'day', name)}`,
      defaultWarehouseId: warehouse.id,
      warehouseName: warehouse.name,
      vehicleSalesDefaultWarehouseId: car?.id,
      vehicleSalesDefaultWarehouseName: car?.name,
      iconPath: '',
      attachments: index ? '' : [idOf('picture', 'id-front'), idOf('picture', 'id-back')].join(','),
      createName: '系统',
      createTime: '2024-01-08 09:00:00',
    }
  })
  return new Records(rows, {
    addsLast: true,
    filters: {
      keywords: containedIn('code', 'name', 'phone'),
      status: equalTo('isStop'),
      postIds: ({ postIds = [] }, wanted) => [wanted].flat().some(post => postIds.includes(String(post))),
      defaultWarehouseIds: equalTo('defaultWarehouseId'),
      sex: equalTo('sex'),
      fullIdPath: filedUnder(tenant, 'department', 'departmentId'),
      isExcludeOperator: ({ id }, isWanted) => !(isWanted && hasLogin(tenant, id)),
    },
    sorts: { code: ({ code }) => code, departmentName: ({ departmentName }) => departmentName },
  })
})

/** Finds an employee by his name in the sample data, even if he has been renamed since. */
export function employeeNamed(tenant: Tenant, name: EmployeeName): Employee {
  return employeesOf(tenant).find(idOf('employee', tenant.name, name))
}

export function ownEmployee({ tenant, employeeId }: Member): Employee | undefined {
  return employeesOf(tenant).rows.find(({ id }) => id === employeeId)
}

export const ADMINISTRATOR = 100

const ROLES_BY_DEPARTMENT: Record<string, string | undefined> = { 市区组: '业务员', 郊县组: '业务员', 仓储部: '仓管员', 配送组: '配送员', 财务部: '财务' }
/** Employees whose roles aren't the usual ones of their department. The role 促销员 has been stopped since. */
const OWN_ROLES: Record<string, string | undefined> = { 周强: '销售经理,配送员', 郑伟: '销售,促销员' } satisfies Partial<Record<EmployeeName, string>>

function lastLogin(name: string): Partial<Operator> {
  const isAtDesk = sampleNumber(0, 2, 'client', name) === 0
  return {
    lastOperateClient: isAtDesk ? 'PC' : 'APP',
    lastLoginTime: `2025-06-${sampleNumber(10, 28, 'login', name)} 08:${sampleNumber(10, 59, 'minute', name)}:00`,
    lastOperateAddr: isAtDesk ? '' : '湖南省长沙市',
    lastOperateIp: `192.0.2.${sampleNumber(2, 250, 'ip', name)}`,
  }
}

/** The operators of a tenant. One who isn't among the sample users can't log in until he is first saved. */
export const operatorsOf = belongingTo((tenant: Tenant) => {
  const logins = loginsOf(tenant)
  const administrator = logins.find(({ role }) => role === 'manager')
  const rows = jobsOf(tenant).flatMap(([name, [department]], index): Operator | [] => {
    const login = logins.find(login => login.name === name)
    const roleName = login ? login.roleName ?? roles[login.role].name : OWN_ROLES[name] ?? ROLES_BY_DEPARTMENT[department]
    if (withoutLogin.includes(name))
      return []
    return {
      id: idOf('operator', tenant.name, name),
      userId: sampleUserId(tenant, name),
      employeeId: idOf('employee', tenant.name, name),
      code: `Y${String(index + 1).padStart(3, '0')}`,
      name,
      phone: phoneOf(tenant, name),
      isStop: login?.isStopped ?? left.includes(name),
      userType: name === administrator?.name ? ADMINISTRATOR : 0,
      roleName,
      ...roleName && lastLogin(name),
    }
  })
  return new Records(rows, { addsLast: true, filters: { keywords: containedIn('code', 'name', 'phone'), status: equalTo('isStop') } })
})

export function hasLogin(tenant: Tenant, employeeId: string): boolean {
  return operatorsOf(tenant).rows.some(operator => operator.employeeId === employeeId)
}

export function ownOperator({ tenant, user }: Member): Operator | undefined {
  return operatorsOf(tenant).rows.find(({ phone }) => phone === user.phone)
}
