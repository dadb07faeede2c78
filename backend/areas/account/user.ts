import type { Context } from 'hono'
import type { Session } from '../../system/session'
import type { Member } from '../../system/world'
import { Hono } from 'hono'
import { answer, bodyOf, Refusal } from '../../kit/envelope'
import { ownEmployee, ownOperator } from '../../master/staff'
import { samplePicture } from '../../system/files'
import { menuFor } from '../../system/menu'
import { memberOf, rightsOf, seesCosts, takeSmsCode } from '../../system/session'

function userRecord(c: Context<Session>, member: Member) {
  const { user, role, isStopped, enableEmployeeMap } = member
  const isManager = role === 'manager'
  const employee = ownEmployee(member)
  return {
    userId: user.userId,
    username: user.phone,
    realname: user.name,
    iconPath: isManager ? samplePicture(c, 'portrait') : null,
    employeeId: employee?.id ?? '',
    employeeName: employee?.name ?? '',
    departmentId: employee?.departmentId ?? '',
    departmentName: employee?.departmentName ?? '',
    defaultWarehouseId: employee?.defaultWarehouseId ?? '',
    defaultWarehouseName: employee?.warehouseName ?? '',
    vehicleSalesDefaultWarehouseId: employee?.vehicleSalesDefaultWarehouseId ?? '',
    vehicleSalesDefaultWarehouseName: employee?.vehicleSalesDefaultWarehouseName ?? '',
    isManager: isManager ? '100' : '0',
    isStop: isStopped,
    enableEmployeeMap,
    hasCostPricePerm: seesCosts(member) ? 1 : 0,
    hasModifyPricePerm: role === 'clerk' ? 0 : 1,
  }
}

/** What a logged-in user can ask before he has chosen a tenant. */
export const ownUser = new Hono<Session>()
  // The query names the tenant that the user wants to enter. The header may still name the one that he was in before.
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
      userRole: (ownOperator(member)?.roleName ?? '').split(',').filter(Boolean).map(roleName => ({ roleName })),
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
