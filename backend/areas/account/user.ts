import type { Context } from 'hono'
import type { Session } from '../../system/session'
import type { Member } from '../../system/world'
import { Hono } from 'hono'
import { answer, bodyOf, Refusal } from '../../kit/envelope'
import { idOf } from '../../kit/make'
import { samplePicture } from '../../system/files'
import { menuFor } from '../../system/menu'
import { roles } from '../../system/rights'
import { memberOf, rightsOf, takeSmsCode } from '../../system/session'

function userRecord(c: Context<Session>, { user, tenant, role, isStopped, enableEmployeeMap }: Member) {
  const isManager = role === 'manager'
  const { department } = roles[role]
  return {
    userId: user.userId,
    username: user.phone,
    realname: user.name,
    iconPath: isManager ? samplePicture(c, 'portrait') : null,
    employeeId: idOf('employee', tenant.name, user.name),
    employeeName: user.name,
    departmentId: idOf('department', tenant.name, department),
    departmentName: department,
    defaultWarehouseId: idOf('warehouse', tenant.name, '主仓库'),
    defaultWarehouseName: '主仓库',
    vehicleSalesDefaultWarehouseId: role === 'salesman' ? idOf('warehouse', tenant.name, `${user.name}车仓`) : '',
    vehicleSalesDefaultWarehouseName: role === 'salesman' ? `${user.name}车仓` : '',
    isManager: isManager ? '100' : '0',
    isStop: isStopped,
    enableEmployeeMap,
    hasCostPricePerm: isManager ? 1 : 0,
    hasModifyPricePerm: role === 'clerk' ? 0 : 1,
  }
}

/** What a logged-in user can ask before he has chosen a tenant. */
export const ownUser = new Hono<Session>()
  // The tenant asked for stands in the query; the header still names the one that the user comes from.
  .get('/sys/user/init', (c) => {
    const { world, user } = c.var
    const places = world.members.filter(member => member.user === user)
    const tenant = places.map(({ tenant: { company, ...rest } }) => ({ ...company, ...rest }))
    const wanted = c.req.query('X-Tenant-ID')
    const isChosen = Boolean(wanted && wanted !== '0')
    if (!isChosen && places.length !== 1)
      return answer(c, { tenant })
    const member = memberOf(world, user, isChosen ? wanted! : places[0].tenant.tenantId)
    const rights = member.isStopped ? [] : rightsOf(member)
    return answer(c, {
      tenant,
      user: userRecord(c, member),
      userRole: [{ roleName: roles[member.role].name }],
      perms: rights.map(action => ({ action })),
      menu: member.isStopped ? [] : menuFor(rights),
    })
  })
  .post('/prod/cust/regist/logoff', async (c) => {
    const { mobile, code, identificationCode } = await bodyOf<{ mobile?: string, code?: string, identificationCode?: string }>(c)
    if (mobile !== c.var.user.phone)
      throw new Refusal('只能注销当前登录的账号')
    takeSmsCode(c.var.world, mobile, code, identificationCode)
    c.var.user.isCancelled = true
    return answer(c)
  })
