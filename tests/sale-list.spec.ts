import type { Page } from '@playwright/test'
import { expect, logIn, test, top } from './support/app'
import { swipeLeft } from './support/thumb'

const LIST = '/#/pages/sale/list/list'

interface Question {
  data: Record<string, unknown>
  page: { current: number }
}

function watchQuestions(page: Page): Question[] {
  const asked: Question[] = []
  page.on('request', request => request.url().includes('/bill/sale/list/page') && asked.push(request.postDataJSON()))
  return asked
}

const bills = (page: Page) => top(page).locator('.swipe-rows .card')

async function openList(page: Page) {
  await logIn(page)
  await page.goto(LIST)
  await expect(bills(page).first()).toContainText('XS')
}

async function choosePeriod(page: Page, current: string, period: string) {
  await top(page).getByText(current, { exact: true }).tap()
  await top(page).getByText(period, { exact: true }).tap()
  await expect(top(page).locator('.pub-filter')).toContainText(period)
}

/** The bills that can still be changed, of any age. */
async function openSaved(page: Page) {
  await openList(page)
  await choosePeriod(page, '本周', '不限')
  await top(page).getByText('单据状态', { exact: true }).tap()
  await top(page).getByText('清空', { exact: true }).tap()
  await top(page).locator('.pub-selector').getByText('已保存', { exact: true }).tap()
  await top(page).getByText('单据状态', { exact: true }).tap()
  await expect(bills(page).first()).toContainText('已保存')
}

test('an emptied full filter shows all bills again, also to whoever just goes back', async ({ page }) => {
  const asked = watchQuestions(page)
  await openList(page)
  await choosePeriod(page, '本周', '近30天')
  const button = top(page).getByText('筛选', { exact: true })
  const lit = top(page).locator('.tab.lit', { hasText: '筛选' })
  await button.tap()
  await top(page).getByText('客户', { exact: true }).tap()
  await top(page).getByText('雨花农贸市场12号').tap()
  await top(page).getByText('确定', { exact: true }).tap()
  await expect(top(page).locator('.pub-filter-item').first()).toContainText('雨花农贸市场12号')
  await top(page).getByText('确定', { exact: true }).tap()
  await expect(lit).toBeVisible()
  const box = top(page).locator('.pub-search input')
  await box.fill('没有这张单')
  await box.press('Enter')
  await expect(top(page).getByText('没有符合条件的记录')).toBeVisible()

  await button.tap()
  await top(page).getByText('清空', { exact: true }).tap()
  await top(page).getByRole('button', { name: '返回' }).tap()
  await expect(bills(page).first()).toContainText('XS')
  await expect(top(page).locator('.pub-filter')).toContainText('本周')
  expect(asked.at(-1)).toMatchObject({ data: { dateRangeKind: '45' }, page: { current: 1 } })
  await expect(box).toHaveValue('')
  await expect(lit).toHaveCount(0)
})

test('an old bill of a customer is found by the full filter, and read', async ({ page }) => {
  await openList(page)
  await choosePeriod(page, '本周', '不限')
  await top(page).getByText('筛选').tap()
  await top(page).getByText('客户', { exact: true }).tap()
  await top(page).getByText('雨花农贸市场12号').tap()
  await top(page).getByText('确定', { exact: true }).tap()
  await expect(top(page).locator('.pub-filter-item').first()).toContainText('雨花农贸市场12号')
  await top(page).getByText('确定', { exact: true }).tap()

  await expect(top(page).getByText('没有更多数据了')).toBeVisible()
  const names = await bills(page).locator('.name').allTextContents()
  expect(new Set(names.map(name => name.trim()))).toEqual(new Set(['雨花农贸市场12号']))

  // A bill in effect: one that is only saved opens to be corrected.
  const effective = bills(page).filter({ hasText: '结算' }).first()
  const number = (await effective.getByText(/^XS/).textContent())!.trim()
  await effective.tap()
  await expect(top(page).getByText('销售单详情')).toBeVisible()
  await expect(top(page).getByText(number)).toBeVisible()
})

test('a bill is approved from its row, also after a warning', async ({ page }) => {
  await openSaved(page)
  const number = (await bills(page).first().getByText(/^XS/).textContent())!.trim()

  const sent: string[] = []
  const warning = { success: false, code: '500', message: '', result: [{ handleTitle: '负毛利', handleMsg: '低于成本价', isBlockEx: false }] }
  await page.route('**/bill/sale/approve*', (route) => {
    sent.push(`${/ignoreError=\w+/.exec(route.request().url())} ${route.request().postDataJSON()[0].billNo}`)
    return sent.length === 1 ? route.fulfill({ json: warning }) : route.continue()
  })
  await swipeLeft(page, bills(page).first())
  await top(page).locator('.swipe-rows .row').first().getByText('审核', { exact: true }).tap()
  await top(page).getByText('仍然执行').tap()

  await expect(page.getByText('审核成功')).toBeVisible()
  await expect(top(page).getByText(number)).toHaveCount(0)
  expect(sent).toEqual([`ignoreError=false ${number}`, `ignoreError=true ${number}`])
})

test('a bill is only voided when the question has been read and answered', async ({ page }) => {
  const sent: string[] = []
  // Other tests need the sample bill as it is.
  await page.route('**/bill/sale/cancel*', (route) => {
    sent.push(route.request().postDataJSON()[0].billNo)
    return route.fulfill({ json: { success: true, result: { handles: [{ handleFlag: true, handleMsg: '作废成功' }] } } })
  })
  await openSaved(page)
  // The third bill, since its button lies where the "确定" of the question will be.
  const bill = bills(page).nth(2)
  const number = (await bill.getByText(/^XS/).textContent())!.trim()
  const button = top(page).locator('.swipe-rows .row').nth(2).getByText('作废', { exact: true })

  for (const answer of ['取消', '确定']) {
    await swipeLeft(page, bill)
    await button.tap()
    await page.waitForTimeout(500)
    await expect(top(page).getByText(`您确定要作废此销售单"${number}"吗？`)).toBeVisible()
    expect(sent).toEqual([])
    await top(page).getByText(answer, { exact: true }).tap()
    await expect(top(page).locator('.pub-modal')).toHaveCount(0)
  }
  await expect(page.getByText('作废成功')).toBeVisible()
  expect(sent).toEqual([number])
})

test('the list stands in when a new bill could not be had', async ({ page }) => {
  await logIn(page)
  await page.route('**/bill/sale/create*', route => route.abort())
  await page.goto(`${LIST}?add=true`)
  await top(page).getByText('知道了').tap()
  await expect(bills(page).first()).toContainText('XS')
})
