import type { Page } from '@playwright/test'
import { expect, logIn, openPage, settled, test, text, top } from './support/app'
import { sheet } from './support/records'

/** Opens a selector page as a link does: the address is decoded once by the browser's router, and once by the page stack. */
async function open(page: Page, selector: string, params: object) {
  const text = encodeURIComponent(encodeURIComponent(JSON.stringify(params)))
  await page.goto('about:blank')
  const records = page.waitForResponse(/listPage/i)
  await page.goto(`/#/pages/components/${selector}/index?params=${text}`)
  await records
}

const row = (page: Page, name: string) => top(page).getByRole('button').filter({ hasText: name })
const current = (page: Page) => top(page).getByText('已选:')

test.beforeEach(({ page }) => logIn(page))

test('a chain leads on and back, and asks before the party changes, as often as one likes', async ({ page }) => {
  await open(page, 'customer', {
    storageKey: 'customer',
    destUrl: '/pages/components/warehouse/index',
    destType: 'navigate',
    isPrompt: true,
    promptContent: '价格会变，确定要更换客户？',
    destParams: {
      storageKey: 'warehouse',
      destUrl: '/pages/components/good/index',
      destType: 'navigate',
      destParams: { title: '100% 对的商品' },
    },
  })
  await row(page, '阳光超市').tap()

  for (const other of ['学府食堂', '阳光超市']) {
    await row(page, '城东仓').tap()
    await expect(top(page).getByText('100% 对的商品')).toBeVisible()
    await top(page).getByLabel('返回').tap()
    await expect(current(page)).toContainText('城东仓')
    await top(page).getByLabel('返回').tap()

    await row(page, other).tap()
    await top(page).getByText('取消').tap()
    await expect(current(page)).not.toContainText(other)
    await row(page, other).tap()
    await expect(top(page).getByText('价格会变')).toBeVisible()
    await top(page).getByText('确定', { exact: true }).tap()
    await expect(top(page).getByText('选择仓库')).toBeVisible()
  }
  await top(page).getByLabel('返回').tap()
  await expect(current(page)).toContainText('阳光超市')
})

test('typing fast ends with the rows of what was typed last', async ({ page }) => {
  const SEARCH = '**/customer/listPage*'
  await open(page, 'customer', {})
  await expect(row(page, '阳光超市')).toBeVisible()

  // The answer to the first word is held back, so that the one to the second overtakes it.
  let answerFirst = () => {}
  await page.route(SEARCH, async (route) => {
    await new Promise<void>(resolve => answerFirst = resolve)
    await route.continue()
  }, { times: 1 })
  const input = top(page).locator('input').first()
  const first = page.waitForRequest(SEARCH)
  await input.fill('阳光')
  await first
  await input.fill('学府')
  await expect(top(page).getByText('阳光超市')).toHaveCount(0)
  answerFirst()
  await settled(page)
  await expect(row(page, '学府食堂')).toBeVisible()
  await expect(top(page).getByText('阳光超市')).toHaveCount(0)
})

test('customers and chains are chosen together, and are still ticked at the next opening', async ({ page }) => {
  const params = { storageKey: 'parties', multiple: true }
  await open(page, 'allCustomer', params)
  await top(page).getByRole('checkbox').filter({ hasText: '阳光超市' }).tap()
  await top(page).getByRole('tab', { name: '连锁客户' }).tap()
  await top(page).getByRole('checkbox').filter({ hasText: '北辰便利连锁' }).tap()
  await top(page).getByText('确定', { exact: true }).tap()
  await expect(page).not.toHaveURL(/allCustomer/)

  await open(page, 'allCustomer', params)
  await expect(top(page).getByRole('checkbox', { checked: true })).toContainText('阳光超市')
  await current(page).tap()
  await top(page).getByLabel('移除阳光超市').tap()
  await expect(top(page).getByRole('checkbox', { checked: true })).toHaveCount(0)
  await expect(current(page).first()).toContainText('1')
})

test('a failed page empties the list, and brings it back when it comes after all', async ({ page }) => {
  await open(page, 'warehouse', {})
  await expect(row(page, '主仓库')).toBeVisible()
  const rows = await row(page, '（C').count()
  await page.route('**/warehouse/listPage*', route => route.abort(), { times: 1 })
  await page.mouse.wheel(0, 5000)
  await top(page).getByText('知道了').tap()
  await expect(row(page, '（C')).toHaveCount(0)
  await top(page).getByText('刷新', { exact: true }).tap()
  await expect(row(page, '主仓库')).toBeVisible()
  expect(await row(page, '（C').count()).toBeGreaterThan(rows)
})

test('a search that is cleared right after typing shows all records again', async ({ page }) => {
  await page.clock.install()
  await open(page, 'customer', {})
  await expect(row(page, '阳光超市')).toBeVisible()
  // The platform reports the first letter at once, and the others 100 ms later: here only after the tap on 清空.
  await page.clock.pauseAt(await page.evaluate(() => Date.now() + 2000))
  await top(page).locator('input').first().pressSequentially('学府食')
  await page.clock.runFor(10)
  await top(page).locator('.pub-search').getByLabel('清空').tap()
  await page.clock.runFor(1000)
  await page.clock.resume()
  await settled(page)
  await expect(top(page).locator('input').first()).toHaveValue('')
  await expect(row(page, '阳光超市')).toBeVisible()
})

test('the sheet of what is chosen has its button in sight', async ({ page }) => {
  await open(page, 'customer', { multiple: true, list: [{ id: '1', name: '甲' }] })
  await current(page).tap()
  await expect(top(page).locator('.sheet-foot').getByRole('button')).toBeInViewport({ ratio: 1 })
})

test('old counts are found by a warehouse that is closed, and by somebody who has left', async ({ page }) => {
  await openPage(page, 'pages/inventoryCheck/list/index')
  await text(page, '筛选').tap()
  for (const [label, outOfUse] of [['盘点仓库', '老仓库'], ['经手人', '许刚']]) {
    await text(page, label).tap()
    await sheet(page).getByText(outOfUse, { exact: true }).tap()
    await sheet(page).getByText('确认', { exact: true }).tap()
    await expect(top(page).locator('.pub-filter-item').filter({ hasText: label })).toContainText(outOfUse)
  }
})

for (const list of ['purchase/list/index', 'dispatch/list/list']) {
  test(`${list} takes 0 for a lower limit, which leaves out what goes back`, async ({ page }) => {
    await openPage(page, `pages/${list}`)
    await text(page, '筛选').tap()
    const least = top(page).locator('input[type=number]').first()
    await least.fill('0')
    await least.blur()
    const asked = page.waitForRequest('**/list/page*')
    await text(page, '确定').tap()
    expect((await asked).postDataJSON().data).toMatchObject({ beginBillAmount: 0 })
  })
}
