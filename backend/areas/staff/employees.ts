import type { Context } from 'hono'
import type { Session } from '../../system/session'
import type { Tenant } from '../../system/tenants'
import type { Employee } from '@/api/employee'
import { Hono } from 'hono'
import { billsOf } from '../../bills/store'
import { answer, bodyOf, Refusal } from '../../kit/envelope'
import { newId } from '../../kit/make'
import { Records } from '../../kit/records'
import { kindsOf } from '../../master/kinds'
import { allPosts, employeesOf, hasLogin, operatorsOf, withPosts } from '../../master/staff'
import { warehousesOf } from '../../master/warehouses'
import { demand, outcome, proposedCode, refuseUsedCode, trailOf } from '../../system/keeping'
import { recordRoutes } from '../../system/recordRoutes'
import { requireRight } from '../../system/session'

/** The fields that the server stores just as the form sends them. */
const FIELDS = ['code', 'name', 'phone', 'idNumber', 'sex', 'birthday', 'address', 'remarks', 'iconPath', 'attachments'] as const

const posts = new Records(allPosts)

/** A field that is left out has been emptied. */
function save(c: Context<Session>, sent: Partial<Employee>): void {
  const { tenant } = c.var
  const employees = employeesOf(tenant)
  const known = employees.known(sent.id)
  demand(c, known ? 'bsd:employee:edit' : 'bsd:employee:new')
  const department = kindsOf(tenant).department.find(({ id }) => id === sent.departmentId)
  if (!sent.id || !sent.name || !sent.code || !department)
    throw new Refusal('员工名称、编号和部门不能为空')
  refuseUsedCode(sent, employees.rows)

  const [warehouse, car] = [sent.defaultWarehouseId, sent.vehicleSalesDefaultWarehouseId].map(id => id ? warehousesOf(tenant).find(id) : undefined)
  const { id, code, name } = employees.save({
    ...Object.fromEntries(FIELDS.map(field => [field, sent[field]])),
    id: sent.id,
    isStop: known?.isStop ?? false,
    departmentId: department.id,
    departmentName: department.name,
    ...withPosts(sent.postIds),
    defaultWarehouseId: warehouse?.id,
    warehouseName: warehouse?.name,
    vehicleSalesDefaultWarehouseId: car?.id,
    vehicleSalesDefaultWarehouseName: car?.name,
    ...trailOf(c, known),
  })
  for (const operator of operatorsOf(tenant).rows.filter(({ employeeId }) => employeeId === id))
    Object.assign(operator, { code, name })
}

function remove(tenant: Tenant, id: string) {
  const objection = (hasLogin(tenant, id) && '该员工已关联操作员，不能删除')
    || (billsOf(tenant).rows.some(({ handledBy }) => handledBy === id) && '该员工已被单据使用，不能删除')
    || (!employeesOf(tenant).remove(id) && '记录不存在或已被删除')
  return outcome(objection, '删除成功')
}

export const employees = new Hono<Session>()
  .use('/employee/queryById', requireRight('bsd:employee:query', 'bsd:employee:edit', 'sys:operator'))
  .route('/', recordRoutes(c => employeesOf(c.var.tenant), { list: '/employee/listPage', detail: '/employee/queryById' }))
  .route('/', recordRoutes(() => posts, { list: '/employee/post/listPage' }))
  .get('/employee/create', requireRight('bsd:employee:new'), c => answer(c, { id: newId(), code: proposedCode('Y', employeesOf(c.var.tenant).rows) }))
  .post('/employee/save', async (c) => {
    for (const sent of await bodyOf<Partial<Employee>[]>(c))
      save(c, sent)
    return answer(c)
  })
  .post('/employee/isstop', requireRight('bsd:employee:edit'), async (c) => {
    const { employeeIds, isStop } = await bodyOf<{ employeeIds: string[], isStop: boolean }>(c)
    for (const id of employeeIds)
      employeesOf(c.var.tenant).find(id).isStop = Boolean(isStop)
    return answer(c)
  })
  .post('/employee/delete', requireRight('bsd:employee:delete'), async c =>
    answer(c, (await bodyOf<Employee[]>(c)).map(({ id }) => remove(c.var.tenant, id))))
