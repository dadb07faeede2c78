import { expect, openPage, pressBack, tab, test, text, top } from '../support/app'
import { key, keyIn, tapFoot } from '../support/sale'

test('from the login to a sale paid in cash', { tag: '@iPhone' }, async ({ page }) => {
  await openPage(page, 'pages/system/login/login')
  await top(page).locator('input').nth(0).fill('13800000001')
  await top(page).locator('input').nth(1).fill('123456')
  await text(page, '登录').tap()
  await text(page, '同意并登录').tap()

  await text(page, '开销售单').tap()
  await text(page, '阳光超市').tap()
  await top(page).locator('.goods-row').getByRole('textbox').first().tap()
  await keyIn(page, '12')
  await tapFoot(page, '选好了')
  await tapFoot(page, '去下单')
  const due = Number((await top(page).locator('.due').textContent())!.replace(/[^\d.]/g, ''))
  expect(due).toBeGreaterThan(0)
  await tapFoot(page, '保存并结算')

  await text(page, '入现金账户').tap()
  await text(page, '总部现金').tap()
  await text(page, '全').tap()
  await key(page, '确定').tap()
  await top(page).locator('.pub-popup').filter({ visible: true }).getByText('确定').tap()
  await expect(page).toHaveURL(/sale\/detail/)
  await expect(top(page)).toContainText(new RegExp(`挂账金额\\s*￥0.*总部现金\\s*￥${due}`))

  await pressBack(page)
  await expect(tab(page, '首页')).toBeVisible()
})
