import { expect, logIn, test, top } from './support/app'
import { DOUBLE_TAP } from './support/sale'

const NOTICES = '/#/pages/system/message/index'

test('the list grows to its end, and stays that long after a notice was read', async ({ page }) => {
  const asked: string[] = []
  page.on('request', request => request.url().includes('msg/list/page') && asked.push(request.postData() ?? ''))
  await logIn(page, '赵小兵')
  await page.goto(NOTICES)
  const cards = page.locator('.notice-card')
  // The platform takes no notice of the end for a moment after it was reached, so one scrolls once more.
  await expect(async () => {
    await page.mouse.wheel(0, -500)
    await page.mouse.wheel(0, 20_000)
    await expect(page.getByText('没有更多数据了')).toBeVisible({ timeout: 500 })
  }).toPass()
  await expect(cards.filter({ hasText: /已读|未读/ })).toHaveCount(45)
  expect(asked).toHaveLength(3)

  const notice = cards.filter({ hasText: '未读' }).last()
  const title = (await notice.locator('.title').textContent())!.trim()
  const time = (await notice.locator('.time').textContent())!.trim()
  await notice.tap()
  await expect(top(page).getByText(`发布时间：${time}`)).toBeVisible()
  await page.goBack()
  const read = cards.filter({ hasText: time })
  await expect(read).toContainText(title)
  await expect(read).toContainText('已读')
  await expect(cards).toHaveCount(45)
  expect(asked).toHaveLength(4)
})

test('chosen notices are marked and deleted together, after a question', async ({ page }) => {
  await logIn(page, '陈秀英')
  await page.goto(NOTICES)
  const cards = page.locator('.notice-card')
  const chosen = page.getByRole('checkbox', { checked: true })
  async function remove() {
    await page.waitForTimeout(DOUBLE_TAP)
    await page.getByText('删除', { exact: true }).tap()
  }
  await expect(cards.filter({ hasText: /已读|未读/ })).toHaveCount(20)
  const times = await cards.locator('.time').allInnerTexts()

  await page.getByText('批量操作').tap()
  await remove()
  await expect(page.getByText('请选择要批量操作的消息')).toBeVisible()
  await page.getByText('全选').tap()
  await expect(chosen).toHaveCount(20)
  await page.getByText('全选').tap()
  await expect(chosen).toHaveCount(0)

  await cards.nth(0).tap()
  await cards.nth(2).tap()
  await remove()
  await expect(top(page).getByText('已选中2条消息，确认批量删除吗？')).toBeVisible()
  await top(page).getByText('取消', { exact: true }).tap()
  await expect(chosen).toHaveCount(2)
  await remove()
  await top(page).getByText('确定', { exact: true }).tap()
  await expect(page.getByText('批量操作')).toBeVisible()
  await expect(cards.locator('.time').first()).toHaveText(times[1])
  await expect(cards.locator('.time').nth(1)).toHaveText(times[3])

  for (const [action, state] of [['未读', '未读'], ['已读', '已读']]) {
    await page.getByText('批量操作').tap()
    await cards.first().tap()
    await page.locator('.pub-button').getByText(action, { exact: true }).tap()
    await top(page).getByText('确定', { exact: true }).tap()
    await expect(cards.first().locator('.state')).toHaveText(state)
  }
})

test('without network the message is read once, and the list can be asked for again', async ({ page }) => {
  await logIn(page, '赵小兵')
  await page.route('**/msg/list/page*', route => route.abort())
  await page.goto(NOTICES)
  await top(page).getByText('知道了').tap()
  await page.waitForLoadState('networkidle')
  await expect(page.getByText('知道了')).toHaveCount(0)
  await page.unroute('**/msg/list/page*')
  await top(page).getByText('刷新').tap()
  await expect(page.locator('.notice-card').first()).toContainText(/已读|未读/)
})
