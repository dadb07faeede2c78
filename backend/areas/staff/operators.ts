import type { Context } from 'hono'
import type { Caller, Session } from '../../system/session'
import type { Member, User, World } from '../../system/world'
import type { Employee } from '@/api/employee'
import type { LogEntry, Operator, OperatorSave } from '@/api/operator'
import { pull } from 'es-toolkit'
import { Hono } from 'hono'
import { now } from '../../kit/dates'
import { answer, bodyOf, Refusal } from '../../kit/envelope'
import { belongingTo, idOf, newId } from '../../kit/make'
import { ADMINISTRATOR, employeesOf, hasLogin, operatorsOf, ownOperator } from '../../master/staff'
import { recordRoutes } from '../../system/recordRoutes'
import { jobAndRightsOf, operatorRoles } from '../../system/roles'
import { requireRight, takeSmsCode } from '../../system/session'

/** What was done to an operator, the newest first. Samples who have logged in begin with two entries. */
const logOf = belongingTo(({ lastLoginTime }: Operator): LogEntry[] => lastLoginTime
  ? [
      { createTime: '2024-09-02 14:30:12', createName: '系统', title: '修改操作员' },
      { createTime: '2024-01-08 09:05:00', createName: '系统', title: '新增操作员' },
    ]
  : [])

function note({ user }: Caller, operator: Operator, title: string): void {
  logOf(operator).unshift({ createTime: now(), createName: user.name, title })
}

function memberFor({ world, tenant }: Caller, operator?: Operator): Member | undefined {
  return world.members.find(member => member.tenant === tenant && member.user.phone === operator?.phone)
}

/** A phone that is new to the system gets a user without a password. */
function userOf({ users }: World, { phone, name }: Operator): User {
  const known = users.find(user => user.phone === phone && !user.isCancelled)
  const user = known ?? { userId: idOf('user', phone), phone, name, isCancelled: false }
  if (!known)
    users.push(user)
  return user
}

/** Gives an operator access with his present phone number, no longer with an earlier one. Stopped roles give him no rights. */
function admit({ world, tenant }: Caller, operator: Operator, member?: Member): void {
  const held = operatorRoles.filter(({ roleName, isStop }) => !isStop && operator.roleName?.split(',').includes(roleName))
  const place = {
    user: userOf(world, operator),
    employeeId: operator.employeeId ?? '',
    isStopped: operator.isStop,
    ...jobAndRightsOf(held.map(({ roleName }) => roleName)),
  }
  if (member)
    Object.assign(member, place)
  else
    world.members.push({ ...place, tenant, enableEmployeeMap: false })
}

function freeEmployee({ tenant }: Caller, employeeId?: string, operator?: Operator): Employee {
  const employee = employeesOf(tenant).find(employeeId)
  if (employee.id !== operator?.employeeId && hasLogin(tenant, employee.id))
    throw new Refusal(`员工“${employee.name}”已关联其他操作员`)
  return employee
}

function save(caller: Caller, sent: OperatorSave): void {
  const operators = operatorsOf(caller.tenant)
  const known = operators.known(sent.id)
  if (!sent.id || !/^1\d{10}$/.test(sent.phone))
    throw new Refusal('请输入有效的手机号')
  if (known?.userType === ADMINISTRATOR)
    throw new Refusal('管理员只能修改关联员工')
  if (operators.rows.some(other => other !== known && other.phone === sent.phone))
    throw new Refusal('该手机号已是本账套的操作员')
  const { id: employeeId, code, name } = freeEmployee(caller, sent.employeeId, known)
  if (sent.isNeedSmsCode)
    takeSmsCode(caller.world, sent.phone, sent.code, sent.identificationCode)

  // Without a `roleList` the operator has no roles, unless his phone is changed: then they stay.
  const isPhoneChange = known && known.phone !== sent.phone
  const roles = operatorRoles.filter(role => sent.roleList?.some(({ id }) => id === role.id))
  const member = memberFor(caller, known)
  const operator = operators.save({
    id: sent.id,
    userId: idOf('user', sent.phone),
    phone: sent.phone,
    employeeId,
    code,
    name,
    isStop: known?.isStop ?? false,
    ...!isPhoneChange && { roleName: roles.map(({ roleName }) => roleName).join(','), remarks: sent.remarks },
  })
  admit(caller, operator, member)
  note(caller, operator, known ? isPhoneChange ? '变更手机号' : '修改操作员' : '新增操作员')
}

/** Finds an operator, and refuses if he is the user himself or the administrator: their access must not end. */
function dismissible({ tenant, member }: Caller, id: unknown, verb: string): Operator {
  const operator = operatorsOf(tenant).find(id)
  if (operator === ownOperator(member))
    throw new Refusal(`不能${verb}自己`)
  if (operator.userType === ADMINISTRATOR)
    throw new Refusal(`不能${verb}管理员`)
  return operator
}

function viewFor({ var: { tenant, member } }: Context<Session>) {
  return (operator: Operator): Operator => {
    const isSelf = operator === ownOperator(member)
    const employee = employeesOf(tenant).rows.find(({ id }) => id === operator.employeeId)
    return { ...operator, employeeName: employee?.name, departmentName: employee?.departmentName, isSelf, isOnlineChs: isSelf ? '在线' : '离线' }
  }
}

const keepsOperators = requireRight('sys:operator')

export const operators = new Hono<Session>()
  .route('/', recordRoutes(c => operatorsOf(c.var.tenant), { list: '/sys/operator/listPage' }, viewFor))
  .get('/sys/role/list', keepsOperators, c => answer(c, operatorRoles))
  .get('/sys/operator/create', keepsOperators, c => answer(c, { id: newId() }))
  .get('/sys/operator/log', keepsOperators, c => answer(c, logOf(operatorsOf(c.var.tenant).find(c.req.query('id')))))
  .post('/sys/operator/save', keepsOperators, async (c) => {
    save(c.var, await bodyOf(c))
    return answer(c)
  })
  .post('/sys/operator/isstop', keepsOperators, async (c) => {
    const { id, isStop } = await bodyOf<{ id: string, isStop: boolean }>(c)
    const verb = isStop ? '停用' : '启用'
    const operator = dismissible(c.var, id, verb)
    const member = memberFor(c.var, operator)
    operator.isStop = Boolean(isStop)
    if (member)
      member.isStopped = operator.isStop
    note(c.var, operator, `${verb}操作员`)
    return answer(c)
  })
  .get('/sys/operator/delete', keepsOperators, (c) => {
    const operator = dismissible(c.var, c.req.query('id'), '删除')
    pull(c.var.world.members, [memberFor(c.var, operator)])
    operatorsOf(c.var.tenant).remove(operator.id)
    return answer(c)
  })
  .get('/sys/operator/manger/relation/employee', keepsOperators, (c) => {
    const { member } = c.var
    const operator = ownOperator(member)
    if (operator?.userType !== ADMINISTRATOR)
      throw new Refusal('只有管理员本人可以修改关联员工')
    const wanted = c.req.query('employeeId')
    const employee = wanted ? freeEmployee(c.var, wanted, operator) : undefined
    member.employeeId = employee?.id ?? ''
    Object.assign(operator, { employeeId: employee?.id, code: employee?.code ?? '', name: employee?.name ?? member.user.name })
    note(c.var, operator, '修改关联员工')
    return answer(c)
  })
