import type { Page } from '@playwright/test'
import { expect, logIn, loseRequest, openPage, pressBack, settled, test, text, top } from './support/app'
import { cards, choose, fill, row, search, sheet, tap } from './support/records'
import { tapFoot } from './support/sale'
import { swipeLeft } from './support/thumb'

/** From now on, notes what the app logs, and each address that it opens. The returned function gives all that, and what is stored by then. */
function watchTraces(page: Page): () => Promise<string> {
  const traces: string[] = []
  page.on('console', message => traces.push(message.text()))
  page.on('framenavigated', frame => frame === page.mainFrame() && traces.push(frame.url()))
  page.on('request', request => request.url().includes('/record/log/') && traces.push(request.postData() ?? ''))
  return async () => [...traces, await page.evaluate(() => JSON.stringify([localStorage, sessionStorage]))].join('\n')
}

test('an operator is added, with an employee made on the way and a code that is kept nowhere', async ({ page }) => {
  const traces = watchTraces(page)
  await logIn(page)
  await page.goto('/#/pages/operator/list/list')
  await top(page).getByLabel('新增').tap()
  await row(top(page), '关联员工').tap()
  await sheet(page).getByRole('button', { name: /新增|添加/ }).tap()
  await expect(text(page, '新增员工')).toBeVisible()
  await fill(page, '员工名称', '新来的小顾')
  await choose(page, '所属部门', '总经办')
  await tapFoot(page, '保存')
  await expect(row(top(page), '关联员工')).toContainText('新来的小顾')

  await fill(page, '手机号', '13900001111')
  await tap(page, '获取验证码')
  await expect(top(page).getByText(/获取验证码\(\d+\)/)).toBeVisible()
  const { result: code } = await (await page.request.get('/dev/sms?phone=13900001111')).json()
  await fill(page, '短信验证码', code)
  await fill(page, '手机号', '13900001112')
  await tapFoot(page, '保存')
  await expect(text(page, '请重新获取验证码')).toBeVisible()
  await fill(page, '手机号', '13900001111')
  await row(top(page), '所属角色').tap()
  await sheet(page).getByText('销售', { exact: true }).tap()
  await sheet(page).getByText('确认').tap()
  await tapFoot(page, '保存')

  await expect(text(page, '操作员详情')).toBeVisible()
  await expect(row(top(page), '所属角色')).toHaveText(/^\s*所属角色\s*销售\s*$/)
  // To confirm the role that is chosen already is no change, so nothing is asked on the way back.
  await tapFoot(page, '修改')
  await row(top(page), '所属角色').tap()
  await sheet(page).getByText('确认').tap()
  await pressBack(page)
  await expect(text(page, '操作员详情')).toBeVisible()
  // Only the code by itself counts: its six digits can also come by chance within a long id.
  expect(await traces()).not.toMatch(new RegExp(`(?<!\\d)${code}(?!\\d)`))
  await top(page).getByRole('button', { name: '返回' }).tap()
  await expect(text(page, '操作员列表')).toBeVisible()
  await search(page, '13900001111')
  await expect(cards(page)).toHaveText([/新来的小顾/])
})

test('reviewed shop users wait no more, and a new password stays in memory', async ({ page }) => {
  const traces = watchTraces(page)
  await logIn(page)
  await expect(top(page).locator('.badge').first()).toBeVisible()
  await settled(page)
  const badge = top(page).getByRole('button').filter({ hasText: '待办事项' }).locator('.badge')
  const waiting = Number(await badge.textContent())

  await page.goto('/#/pages/shop/user/index?state=2')
  await cards(page).first().tap()
  await tapFoot(page, '修改')
  await top(page).locator('.password input').fill('a new secret')
  const saving = page.waitForRequest('**/saveUserInfo*')
  await tapFoot(page, '确定并审核')
  await tap(page, '确定')
  expect((await saving).postDataJSON()).toMatchObject({ Pwd: 'anewsecret' })
  await expect(row(top(page), '启停用')).toBeVisible()
  expect(await traces()).not.toMatch(/secret|shop-\d{6}/)
  // All is saved, so the page closes without a question.
  await pressBack(page)

  const next = top(page).locator('.swipe-rows .row', { hasText: '学府食堂' })
  await expect(next).toContainText('待审核')
  await swipeLeft(page, next)
  await next.getByText('审核', { exact: true }).tap()
  await tap(page, '确定')
  await expect(next).not.toContainText('待审核')
  await next.tap()
  await expect(row(top(page), '启停用').getByRole('switch')).toBeChecked()

  await page.goto('about:blank')
  await page.goto('/')
  await expect(badge).toHaveText(String(waiting - 2))
})

test('the owner follows the offer of a loan to its authorisation, whose address leaves no trace', async ({ page }) => {
  const traces = watchTraces(page)
  await logIn(page, '高长青')
  await expect(top(page).getByRole('dialog')).toContainText('最高可贷')
  await tap(page, '关闭')
  await tap(page, '智能金融')
  await tap(page, '去使用')
  const partner = page.frameLocator('iframe').last()
  await partner.getByText('同意授权').tap()
  await expect(partner.getByText('授权成功')).toBeVisible()
  expect(await traces()).not.toMatch(/handleDataAuthorization|X-Access-Token/)
})

test('without a network the banking page says so once, and can be left', async ({ page }) => {
  await logIn(page)
  await page.route('**/loan/**', route => route.abort())
  await page.goto('/#/pages/banking/index')
  await tap(page, '知道了')
  await expect(text(page, '很抱歉！系统维护中，请稍后操作')).toBeVisible()
  await settled(page)
  await expect(text(page, '知道了')).toHaveCount(0)
  await pressBack(page)
  await expect(page).not.toHaveURL(/banking/)
})

test('the local database keeps its rows over a restart, and only its page fetches the engine', async ({ page }) => {
  const engines: string[] = []
  page.on('request', request => request.url().endsWith('.wasm') && engines.push(request.url()))
  async function run(button: string, name: string) {
    const logged = page.waitForEvent('console', message => message.text().startsWith(name))
    await tap(page, button)
    return (await logged).args()[1].jsonValue()
  }
  await logIn(page)
  await page.goto('/#/pages/db')
  await settled(page)
  expect(engines).toEqual([])

  expect(await run('创建数据表', 'createTable')).toMatchObject({ code: 0 })
  expect(await run('插入数据', 'insert')).toMatchObject({ code: 0 })
  await page.reload()
  expect((await run('获取数据表', 'getTables')).data).toContain('student2')
  expect((await run('批量查询数据', 'select')).data).toMatchObject([{ name: 'O\'Neil', age: 20 }, { age: 19 }])
})

for (const [form, tab, field, request, option] of [
  ['employee', '', '员工岗位', 'employee/post/listPage', '司机'],
  ['operator', '', '所属角色', 'sys/role/list', '司机'],
  ['customer', '结算', '价格类型', 'goods/price/type/list', '底价'],
]) {
  test(`${field} can be chosen also by who had no network as the form opened`, async ({ page }) => {
    await logIn(page)
    await loseRequest(page, request)
    await openPage(page, `pages/${form}/edit/edit`)
    await text(page, '知道了').tap()
    if (tab)
      await text(page, tab).tap()
    await row(top(page), field).tap()
    await expect(text(page, option)).toBeVisible()
  })
}
