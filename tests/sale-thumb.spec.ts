import type { Page } from '@playwright/test'
import { expect, logIn, settled, test, top } from './support/app'
import { key, tapFoot } from './support/sale'
import { swipeLeft, tapTwice } from './support/thumb'

const foot = (page: Page, text: string) => top(page).locator('.pub-suspend').getByText(text, { exact: true })

/** A new bill with three lines, on the page of the chosen goods. */
async function chooseGoods(page: Page) {
  await page.clock.install()
  await logIn(page)
  await page.goto('/#/pages/sale/list/list?add=true')
  await top(page).getByText('阳光超市', { exact: true }).tap()
  for (const row of [0, 1, 2]) {
    await top(page).locator('.goods-row').nth(row).getByRole('textbox').first().tap()
    await key(page, '1').tap()
  }
  await key(page, '确定').tap()
  await tapFoot(page, '选好了')
  await expect(foot(page, '去下单')).toBeVisible()
}

async function save(page: Page) {
  await tapFoot(page, '去下单')
  await tapFoot(page, '保存')
  await expect(foot(page, '审核')).toBeVisible()
}

/** Deletes the first line by a swipe and a tap. The tap must not also open the next line, which has moved up under the thumb. */
async function deleteFirstLine(page: Page) {
  const lines = top(page).locator('.uni-swipe')
  const [count, address] = [await lines.count(), page.url()]
  await swipeLeft(page, lines.first())
  await lines.first().getByText('删除').tap()
  await expect(lines).toHaveCount(count - 1)
  await settled(page)
  expect(page.url()).toBe(address)
}

test('deleting a line opens no other, and two taps on the line editor\'s button approve nothing', async ({ page }) => {
  await chooseGoods(page)
  await deleteFirstLine(page)
  await save(page)
  await tapFoot(page, '修改')
  await expect(page).toHaveURL(/edit\/edit/)
  await expect(foot(page, '审核')).toBeVisible()
  await deleteFirstLine(page)

  const sent: string[] = []
  page.on('request', request => /bill\/sale\/(?:save|approve)/.test(request.url()) && sent.push(request.url()))
  await top(page).locator('.goods-list-item').tap()
  await expect(page).toHaveURL(/goods\/detail/)
  await tapTwice(page, foot(page, '保存'), foot(page, '审核'))
  await expect(page).toHaveURL(/edit\/edit/)
  expect(sent).toEqual([])
})

test('two taps confirm once that a bill agrees with its paper', async ({ page }) => {
  await chooseGoods(page)
  await save(page)
  const sent: string[] = []
  page.on('request', request => /verify/.test(request.url()) && sent.push(request.url()))
  await tapTwice(page, foot(page, '对单确认'), foot(page, '取消对单'))
  await expect(foot(page, '取消对单')).toBeVisible()
  expect(sent).toHaveLength(1)
})

test('a bill goes on when the answer to an action is lost, and can be left under a toast', async ({ page }) => {
  await chooseGoods(page)
  await save(page)
  await page.route('**/bill/sale/approve*', async (route) => {
    await route.fetch()
    await route.abort()
  })
  await tapFoot(page, '审核')
  await expect(foot(page, '取消审核')).toBeVisible()

  await page.clock.pauseAt(await page.evaluate(() => Date.now() + 2000))
  await foot(page, '对单确认').tap()
  await expect(page.getByText('对单确认成功')).toBeAttached()
  await page.clock.runFor(500)
  await top(page).getByLabel('返回').tap({ timeout: 5000 })
  await page.clock.resume()
  await expect(top(page).getByText('常用功能', { exact: true })).toBeVisible()
})

test('a swipe on a chosen line leads to the record of its goods', async ({ page }) => {
  await chooseGoods(page)
  const line = top(page).locator('.uni-swipe').first()
  const name = (await line.locator('.name').textContent())!.trim()
  await swipeLeft(page, line)
  await line.getByText('详情').tap()
  await expect(page).toHaveURL(/good\/detail/)
  await expect(top(page).getByText(name).first()).toBeVisible()
})
