import type { Page } from '@playwright/test'
import { idOf } from '../backend/kit/make'
import { Client } from '../backend/testing/client'
import { expect, logIn, loseNetwork, settled, test, text, top } from './support/app'
import { cards, fill, row, search } from './support/records'
import { tapFoot } from './support/sale'

/** Opens the card of a person from his list. */
async function openCard(page: Page, list: string, name: string) {
  await page.goto(`/#/pages/${list}`)
  await search(page, name)
  await expect(cards(page)).toHaveCount(1)
  await settled(page)
  await cards(page).tap()
}

for (const { whom, list, path } of [
  { whom: 'an operator', list: 'operator/list/list', path: 'operator/isstop' },
  { whom: 'an employee', list: 'employee/list/list', path: 'employee/isstop' },
]) {
  test(`${whom} who was stopped without an answer is in use again once that is taken back`, async ({ page }) => {
    await logIn(page)
    await openCard(page, list, '周强')
    await tapFoot(page, '修改')
    const inUse = row(top(page), '启停用').getByRole('switch')
    await inUse.tap()
    const restoreNetwork = await loseNetwork(page, path)
    await tapFoot(page, '保存')
    await expect(text(page, '知道了')).toBeVisible()
    // The message is closed before the network is back: otherwise the app would ask the server at once, and learn that it has the save.
    await text(page, '知道了').tap()
    await settled(page)
    await restoreNetwork()
    await inUse.tap()
    await tapFoot(page, '保存')
    await expect(page.getByText('保存成功')).toBeVisible()
    await openCard(page, list, '周强')
  })
}

/** Another manager, at another phone. */
const manager = (baseURL = '') => new Client({ request: (path, init) => fetch(baseURL + path, init) }).logIn('王建国')

interface Listed { id: string, phone: string, employeeId: string, roleName: string, remarks: string }

test('an operator keeps what another manager has changed meanwhile', async ({ page, baseURL }) => {
  const other = await manager(baseURL)
  const find = async () => (await other.get<{ records: Listed[] }>('sys/operator/listPage', { data: { keywords: '周强' }, page: { current: 1, size: 9 } })).records[0]
  const { id, employeeId } = await find()
  const [role] = (await other.get<{ id: string, roleName: string }[]>('sys/role/list')).filter(({ roleName }) => roleName === '销售')

  await logIn(page)
  await openCard(page, 'operator/list/list', '周强')
  await other.get('sys/operator/save', { id, employeeId, phone: '13900001111' })
  await other.get('sys/operator/save', { id, employeeId, phone: '13900001111', roleList: [role] })
  await tapFoot(page, '修改')
  await fill(page, '备注', '只管城东')
  await tapFoot(page, '保存')
  await expect(page.getByText('保存成功')).toBeVisible()
  expect(await find()).toMatchObject({ phone: '13900001111', roleName: '销售', remarks: '只管城东' })
  await expect(row(top(page), '手机号')).toContainText('13900001111')
})

interface ShopUser { id: string, UName: string, Phone: string, remark: string }

test('a shop user keeps what another manager has changed meanwhile', async ({ page, baseURL }) => {
  const other = await manager(baseURL)
  const tenantId = idOf('tenant', '东桥食品批发')
  const askMall = async (path: string, body: object) => JSON.parse(await other.get(path, { tenantId, ...body }, '/prod-api/Api/Web'))
  const users = async (): Promise<ShopUser[]> => (await askMall('getUserInfoList', { states: ['0'], pagenum: 1, pagesize: 9 })).Data.rows
  const [user] = await users()

  await logIn(page)
  await page.goto('/#/pages/shop/user/index?state=0')
  await expect(cards(page).first()).toContainText(user.Phone)
  await askMall('saveUserInfo', { ...user, Phone: '13900002222', UName: '新掌柜', Pwd: 'newer' })
  await cards(page).first().tap()
  await tapFoot(page, '修改')
  await fill(page, '备注', '爱喝橙汁')
  await tapFoot(page, '确定')
  await expect(page.getByText('保存成功')).toBeVisible()
  expect((await users()).find(({ id }) => id === user.id)).toMatchObject({ Phone: '13900002222', UName: '新掌柜', Pwd: 'newer', remark: '爱喝橙汁' })
})
