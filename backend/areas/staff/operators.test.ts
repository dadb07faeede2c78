import type { Page } from '../../kit/records'
import type { Operator } from '@/api/operator'
import { expect, it } from 'vitest'
import { namesIn } from '@/composables/records/names'
import { blankOperator, bodyOf, rolesNamed } from '@/pages/operator/edit/form'
import { createApp } from '../../app'
import { idOf } from '../../kit/make'
import { sampleUsers } from '../../system/users'
import { Client } from '../../testing/client'

const [PHONE, NEW_PHONE] = ['13900001111', '13900002222']
const SALE_LIST = ['bill/sale/list/page', {}] as const

async function hire() {
  const app = createApp()
  const owner = await new Client(app).logIn('王建国')
  const operator = { id: '77', employeeId: idOf('employee', '东桥食品批发', '华敏'), phone: PHONE }
  await owner.get('sys/operator/save', { ...operator, roleList: [{ id: idOf('role', '销售') }] })
  return { owner, operator, app, logIn: (phone: string) => new Client(app).logInBySms(phone) }
}

it('a new operator has no password, and the rights of his roles until he is stopped', async () => {
  const { owner, operator, app, logIn } = await hire()
  expect(await new Client(app).ask('login/password', { phone: PHONE, password: '123456' })).toMatchObject({ success: false })
  const hired = await logIn(PHONE)
  expect(await hired.ask(...SALE_LIST)).toMatchObject({ success: true })
  expect(await hired.ask('sys/operator/create')).toMatchObject({ success: false })

  await owner.get('sys/operator/isstop', { id: operator.id, isStop: true })
  expect(await hired.ask(...SALE_LIST)).toMatchObject({ success: false })
})

/** What the README says of some sample logins: the right that they lack. */
const LACKING: Record<string, string> = { 冯雪: 'bill:receipt:active', 杨帆: 'bill:sale:examine' }

it('an untouched save leaves each sample login the rights that it had', async () => {
  const app = createApp()
  const logins = sampleUsers().flatMap(({ name, phone, places }) => places.map(place => ({ name, phone, ...place })))
  for (const { name: ownerName, tenant } of logins.filter(({ role }) => role === 'manager')) {
    const owner = await new Client(app).logIn(ownerName, tenant)
    const roles = (await owner.get<{ id: string, roleName: string }[]>('sys/role/list')).map(({ id, roleName }) => ({ id, name: roleName }))
    const { records } = await owner.get<Page<Operator>>('sys/operator/listPage', { page: { size: 99 } })
    for (const { name, phone } of logins.filter(login => login.tenant === tenant && login.role !== 'manager')) {
      const client = await new Client(app).logIn(name, tenant)
      const read = async () => {
        const { perms, ...rest } = await client.get<{ perms: { action: string }[] }>(`sys/user/init?X-Tenant-ID=${idOf('tenant', tenant)}`)
        return { ...rest, perms: perms.map(({ action }) => action).sort() }
      }
      const before = await read()
      const operator = records.find(operator => operator.phone === phone)!
      await owner.get('sys/operator/save', bodyOf({ ...blankOperator(), ...operator, isNeedSmsCode: false, roleList: rolesNamed(namesIn(operator.roleName), roles) }))
      expect(await read(), name).toEqual(before)
      expect(before.perms).not.toContain(LACKING[name])
    }
  }
})

it('after a change of his phone only the new one works, with the same roles', async () => {
  const { owner, operator, logIn } = await hire()
  const before = await logIn(PHONE)
  const changed = { ...operator, phone: NEW_PHONE, isNeedSmsCode: true }
  expect(await owner.ask('sys/operator/save', { ...changed, ...await owner.receiveSms(PHONE) })).toMatchObject({ success: false })
  await owner.get('sys/operator/save', { ...changed, ...await owner.receiveSms(NEW_PHONE) })

  expect(await before.ask(...SALE_LIST)).toMatchObject({ success: false })
  expect(await (await logIn(NEW_PHONE)).ask(...SALE_LIST)).toMatchObject({ success: true })
})

it('a phone and an employee have one login, and such an employee stays', async () => {
  const { owner, operator } = await hire()
  const other = { id: '78', employeeId: idOf('employee', '东桥食品批发', '秦玉'), phone: NEW_PHONE }
  await expect(owner.get('sys/operator/save', { ...other, phone: PHONE })).rejects.toThrow('已是本账套的操作员')
  await expect(owner.get('sys/operator/save', { ...other, employeeId: operator.employeeId })).rejects.toThrow('已关联其他操作员')
  expect(await owner.get('employee/delete', [{ id: operator.employeeId }])).toMatchObject([{ handleFlag: false }])
})
