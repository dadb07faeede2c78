import { row } from '../support/records'
import { expect, test } from './rig'

test('an employee is added, and counted in the list', async ({ phone }) => {
  const field = (label: string) => (page: typeof phone.page) => row(page.locator('body'), label)

  await phone.logIn()
  await phone.open('/pages/employee/list/list')
  const count = async () => Number(/共 (\d+) 条/.exec(await phone.text())?.[1])
  const before = await count()
  await phone.tap(page => page.getByLabel('新增'))
  await phone.fill(page => field('员工名称')(page).locator('input'), '新来的小顾')
  await phone.tap(field('所属部门'))
  await phone.tap('总经办')
  await phone.tapFoot('保存')
  await phone.at('employee/info/info')
  await phone.see('新来的小顾')
  await phone.pressBack()
  await phone.at('employee/list/list')
  await expect.poll(count).toBe(before + 1)
})
