import { expect, logIn, openPage, pressBack, settled, test, text, top } from '../support/app'
import { fill, row } from '../support/records'
import { tapFoot } from '../support/sale'

test('an employee is added, and counted in the list', async ({ page }) => {
  await logIn(page)
  await openPage(page, 'pages/employee/list/list')
  await settled(page)
  const total = top(page).getByText(/共 \d+ 条/)
  const before = Number(/\d+/.exec((await total.textContent())!))
  await top(page).getByLabel('新增').tap()
  await fill(page, '员工名称', '新来的小顾')
  await row(top(page), '所属部门').tap()
  await text(page, '总经办').tap()
  await tapFoot(page, '保存')
  await expect(page).toHaveURL(/employee\/info/)
  await expect(top(page)).toContainText('新来的小顾')
  await pressBack(page)
  await expect(total).toContainText(`共 ${before + 1} 条`)
})

test('whoever has only looked into the fields of his company leaves them without a question', async ({ page }) => {
  await logIn(page, '陈秀英')
  const fields = top(page).locator('input, textarea').filter({ visible: true })
  await expect(fields.first()).toBeVisible()
  for (const field of await fields.all())
    await field.tap()
  await fields.last().blur()
  await pressBack(page)
  await expect(page).toHaveURL(/login/)
})

test('the dashboard has figures and charts, and the statistics lead down to a bill', async ({ page }) => {
  await logIn(page)
  await openPage(page, 'pages/report/dashboard/index')
  await expect(top(page)).toContainText(/销售净额\s*￥[\d,]+/)
  await expect(top(page).locator('canvas').first()).toBeVisible()

  await openPage(page, 'pages/report/saleCount/index')
  await top(page).locator('.count-item').first().tap()
  await expect(page).toHaveURL(/saleCount\/detail/)
  await top(page).getByText(/^XS\d+$/).first().tap()
  await expect(page).toHaveURL(/sale\/detail/)
})
