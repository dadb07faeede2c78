import type { Locator, Page } from '@playwright/test'
import { expect, logIn, loseRequest, test, top } from './support/app'

/** The sheet that is open; the last one, should it lie over another. */
const sheet = (page: Page) => top(page).locator('.pub-popup--open').last()

const row = (page: Page, label: string) => top(page).locator('.pub-filter-item', { has: page.getByText(label, { exact: true }) }).last()

const option = (from: Locator, name: string) => from.locator('.row', { hasText: name })

test.beforeEach(async ({ page }) => {
  await logIn(page)
  await page.goto('/#/pages/components/biz/index')
})

test('fast typing on a slow network ends with what was typed last, and loses no choice', async ({ page }) => {
  await page.route('**/supplier/listPage**', async (route) => {
    const { data } = route.request().postDataJSON()
    // The first search is still on its way when the second is sent.
    if (data.keywords !== '东')
      await route.fallback()
  })
  await row(page, '供应商').tap()
  const options = sheet(page).locator('.row')
  const first = await options.first().textContent()
  await options.first().tap()

  const search = sheet(page).locator('input')
  const firstSearch = page.waitForRequest(request => request.url().includes('supplier/listPage') && request.postDataJSON().data.keywords === '东')
  await search.fill('东')
  await firstSearch
  const cancelled = page.waitForEvent('requestfailed', request => request.url().includes('supplier/listPage'))
  await search.fill('果')
  await cancelled
  await expect(options.filter({ hasNotText: '果' })).toHaveCount(0)

  await options.first().tap()
  await sheet(page).getByText('确认').tap()
  await expect(row(page, '供应商')).toContainText(new RegExp(`${first?.trim()}，\\s*\\+1`))
})

test('several choices count once they are confirmed', async ({ page }) => {
  // A double tap: the second one falls on the mask that the first has brought up.
  await row(page, '客户').evaluate(async (element) => {
    element.scrollIntoView({ block: 'center' })
    const { x, y } = element.getBoundingClientRect();
    (element as HTMLElement).click()
    await new Promise(resolve => setTimeout(resolve))
    const covering = document.elementFromPoint(x + 40, y + 20) as HTMLElement
    covering.click()
  })
  await option(sheet(page), '阳光超市').tap()
  await sheet(page).getByRole('button', { name: '关闭' }).tap()
  await expect(row(page, '客户')).not.toContainText('阳光超市')

  await row(page, '客户').tap()
  await expect(sheet(page).locator('.row.chosen')).toHaveCount(0)
  await option(sheet(page), '阳光超市').tap()
  await sheet(page).getByText('确认').tap()
  await expect(row(page, '客户')).toContainText('阳光超市')
})

for (const [what, label, request, name] of [
  ['word list', '车型', 'custom/material/listByDictCode', '冷藏车'],
  ['tree', '普通示例单选', 'kinds/list', '配送组'],
]) {
  test(`a ${what} that failed to come isn't called empty, and can be asked for again`, async ({ page }) => {
    await loseRequest(page, request)
    await row(page, label).tap()
    await top(page).getByText('知道了').tap()
    await expect(sheet(page).getByText('暂无数据')).toHaveCount(0)
    await sheet(page).getByText('加载失败，点击重试').tap()
    await expect(option(sheet(page), name)).toBeVisible()
  })
}

test('a list that failed to come can be asked for again', async ({ page }) => {
  await loseRequest(page, 'car/listPage')
  await row(page, '车辆').tap()
  await top(page).getByText('知道了').tap()
  await sheet(page).getByText('加载失败，点击重试').tap()
  await expect(option(sheet(page), '湘A').first()).toBeVisible()

  const confirm = sheet(page).getByRole('button', { name: '确认' })
  await expect(confirm).toHaveAttribute('aria-disabled', 'true')
  await option(sheet(page), '湘A').first().tap()
  await confirm.tap()
  await expect(row(page, '车辆')).toContainText('湘A')
})

test('the panels of a filter bar take over a sort order at once, and word lists by their button', async ({ page }) => {
  const samples = top(page).locator('.card', { hasText: '码值自定义' })
  await samples.getByText('排序', { exact: true }).tap()
  await expect(samples.locator('.row.chosen')).toHaveText('单据状态降序')
  await samples.getByText('业务日期升序').tap()
  await expect(samples.locator('.report').first()).toContainText(/"businessTime",\s+"asc": true/)
  await expect(samples.locator('.panel')).toHaveCount(0)

  await samples.getByText('自定义资料', { exact: true }).tap()
  await samples.getByText('冷藏车').tap()
  await samples.getByText('确定').tap()
  await expect(row(page, '车型')).toContainText('冷藏车')
})

test('one person delivers a bill, or several share it', async ({ page }) => {
  const field = row(page, '配送人')
  await field.getByText('请选择配送人').tap()
  await option(sheet(page), '周强').tap()
  await expect(field).toContainText('周强')

  await field.getByText('多', { exact: true }).tap()
  await sheet(page).getByText('添加').tap()
  await sheet(page).getByText('确定').tap()
  await expect(sheet(page).locator('.objections')).toHaveText(['', '请选择配送人'])
  await sheet(page).locator('.person').last().tap()
  await option(sheet(page), '韩梅').tap()
  await expect(sheet(page).locator('.rate')).toHaveText(['50', '50'])
  await sheet(page).getByText('确定').tap()
  await expect(field).toContainText(/周强，\s*\+1/)
})

test('one record that leads on to another page is shown there', async ({ page }) => {
  await row(page, '客户单选').tap()
  await top(page).getByText('阳光超市').first().tap()
  await expect(row(page, '客户单选')).toContainText('阳光超市')
})
