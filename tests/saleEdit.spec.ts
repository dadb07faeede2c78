import { Client } from '../backend/testing/client'
import { backArrow, expect, logIn, pathOf, restart, test, text, top } from './support/app'
import { openSale, tapFoot } from './support/sale'
import { bills, openBill, press, watchSaves } from './support/savedSale'

// For the browser alone: on a phone, pictures and links go another way.

test('a new picture leaves those on a bill that couldn\'t be fetched', async ({ page }) => {
  await page.route('**/bill/sale/detail/byid*', async (route) => {
    const answer = await (await route.fetch()).json()
    await route.fulfill({ json: { ...answer, result: { ...answer.result, attachments: '901,902' } } })
  })
  await page.route('**/sys/file/info/listbyIds*', route => route.abort(), { times: 1 })
  await logIn(page)
  await openSale(page, '买二送一')
  await press(page, '知道了')
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), press(page, '添加图片')])
  await chooser.setFiles('src/static/img/face.png')
  await expect(top(page).locator('.strip .picture')).toHaveCount(1)
  const sent = page.waitForRequest('**/bill/sale/save*')
  await tapFoot(page, '保存')
  expect((await sent).postDataJSON().attachments).toMatch(/^\d+,901,902$/)
})

test('others get a corrected bill once it is saved', async ({ page }) => {
  const saved = watchSaves(page)
  await openBill(page, '买二送一')
  await top(page).locator('textarea').fill('买二送一，已改')
  await top(page).getByRole('button', { name: '更多' }).tap()
  await press(page, '分享链接')
  expect(saved).toHaveLength(0)
  await press(page, '保存')
  await expect(page.getByText('链接已复制')).toBeVisible()
  expect(saved).toMatchObject([{ remarks: '买二送一，已改' }])
  await backArrow(page).tap()
  await expect(bills(page)).toHaveCount(1)
})

test('who leaves a settled bill doesn\'t come back to the page that still has it as it was, also if that was the first one open', async ({ page, baseURL }) => {
  const manager = await new Client({ request: (path, init) => fetch(baseURL + path, init) }).logIn('王建国')
  await manager.get('sys/tenant/setup/save', { enableSaleExamine: false, allowSettleSaleEffect: true })
  await openBill(page, '买二送一')
  await restart(page, pathOf(page))
  await tapFoot(page, '生效')
  await tapFoot(page, '确定')
  await expect(text(page, '保存回执')).toBeVisible()
  await backArrow(page).tap()
  await expect(text(page, '常用功能')).toBeVisible()
})
