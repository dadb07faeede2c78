import { expect, it } from 'vitest'
import { createApp } from '../../app'
import { idOf } from '../../kit/make'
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
