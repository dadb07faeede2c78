import type { Tenant } from '../system/tenants'
import type { KindName } from './kinds'
import type { Employee } from '@/api/employee'
import type { Operator } from '@/api/operator'
import { belongingTo, between, idOf } from '../kit/make'
import { containedIn, equalTo, Records } from '../kit/records'
import { sampleUsers } from '../system/users'
import { filedUnder, kindNamed } from './kinds'
import { warehouseNamed } from './warehouses'

/** Pickers ask for deliverers and drivers by the number of the post. */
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
} satisfies Record<string, [KindName<'department'>, ...(keyof typeof posts)[]]>

export type EmployeeName = keyof typeof people

interface EmployeeRecord extends Employee {
  postIds: string[]
  hasLogin: boolean
}

const left: EmployeeName[] = ['许刚']
const withoutLogin: EmployeeName[] = ['华敏', '秦玉']

export const employeesOf = belongingTo((tenant: Tenant) => {
  const rows = Object.entries(people).map(([name, [department, ...postIds]], index): EmployeeRecord => {
    const { id: departmentId } = kindNamed(tenant, 'department', department)
    const warehouse = warehouseNamed(tenant, '主仓库')
    return {
      id: idOf('employee', tenant.name, name),
      code: `Y${String(index + 1).padStart(3, '0')}`,
      name,
      isStop: left.includes(name as EmployeeName),
      departmentId,
      departmentName: department,
      postIds: postIds.map(String),
      postName: postIds.map(post => posts[post]).join(','),
      phone: sampleUsers().find(user => user.name === name)?.phone ?? `137${between(10_000_000, 99_999_999, 'employee', name)}`,
      sex: between(0, 1, 'sex', name) ? '男' : '女',
      defaultWarehouseId: warehouse.id,
      warehouseName: warehouse.name,
      iconPath: '',
      hasLogin: !withoutLogin.includes(name as EmployeeName),
    }
  })
  return new Records(rows, {
    filters: {
      keywords: containedIn('code', 'name', 'phone'),
      status: equalTo('isStop'),
      postIds: ({ postIds }, wanted) => [wanted].flat().some(post => postIds.includes(String(post))),
      defaultWarehouseIds: equalTo('defaultWarehouseId'),
      sex: equalTo('sex'),
      fullIdPath: filedUnder(tenant, 'department', 'departmentId'),
      isExcludeOperator: ({ hasLogin }, isWanted) => !(isWanted && hasLogin),
    },
    sorts: { code: ({ code }) => code, departmentName: ({ departmentName }) => departmentName },
  })
})

export function employeeNamed(tenant: Tenant, name: EmployeeName): Employee {
  return employeesOf(tenant).rows.find(employee => employee.name === name)!
}

/** The logins of the employees. */
export const operatorsOf = belongingTo((tenant: Tenant) => new Records(
  employeesOf(tenant).rows.filter(({ hasLogin }) => hasLogin).map(({ id, code, name, phone = '', isStop }): Operator => ({
    id: idOf('operator', tenant.name, name),
    userId: idOf('user', phone),
    employeeId: id,
    code,
    name,
    phone,
    isStop,
  })),
  { filters: { keywords: containedIn('code', 'name', 'phone'), status: equalTo('isStop') } },
))
