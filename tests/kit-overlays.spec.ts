import type { Page } from '@playwright/test'
import { awake, expect, logIn, pressBack, test, top } from './support/app'
import { KIT, openKit } from './support/showcase'

/** What covers the page: the text that opens it, with its section, and a text that it shows. */
const OVERLAYS = [
  { title: 'Filter', opener: '仓库', shows: '筛选二' },
  { title: 'DatePickerType', opener: '日期', shows: '作废日期' },
  { title: 'MoreAction', opener: '打开更多', shows: '名字有点长的操作' },
  { title: 'Popup', opener: '打开', shows: '浮层标题名称' },
  { title: 'CallPhone', opener: '我会先询问', shows: '拨打电话' },
]

test('a back press closes what covers the page, and only the next one leaves it', async ({ page }) => {
  const section = await openKit(page)
  for (const { title, opener, shows } of OVERLAYS) {
    await section(title).getByText(opener, { exact: true }).first().tap()
    const shown = page.getByText(shows, { exact: true })
    await expect(shown).toBeVisible()
    await pressBack(page)
    await expect(shown).toBeHidden()
  }
  await expect(page).toHaveURL(KIT)
  await pressBack(page)
  await expect(page).not.toHaveURL(KIT)
})

test('a dialog stays through a back press and ends by a button or the mask', async ({ page }) => {
  const section = await openKit(page)
  const dialog = page.getByRole('dialog')
  const open = () => section('Modal').getByText('打开Modal').tap()

  await open()
  await expect(dialog.getByText('我是内容')).toBeVisible()
  await pressBack(page)
  await expect(dialog).toBeVisible()
  await dialog.getByText('确定').tap()
  await expect(dialog).toBeHidden()

  await open()
  await expect(dialog).toBeVisible()
  await awake(page)
  await page.touchscreen.tap(10, 400)
  await expect(dialog).toBeHidden()
  await expect(page).toHaveURL(KIT)
})

test('the app\'s own dialog answers its buttons, not its mask', async ({ page }) => {
  await logIn(page)
  await page.goto('/#/pages/components/uni/index')
  const open = () => top(page).getByText('普通', { exact: true }).tap()
  const dialog = top(page).getByRole('dialog')

  await open()
  await expect(dialog).toBeVisible()
  await awake(page)
  await page.touchscreen.tap(10, 400)
  await expect(page).toHaveURL(/uni\/index/)

  await open()
  await dialog.getByText('取消').tap()
  await expect(page).toHaveURL(KIT)
  await pressBack(page)
  await expect(page).toHaveURL(/uni\/index/)
})

/** Ticked entries of the date filter that is open. */
function chosen(page: Page) {
  return page.locator('.date-columns .chosen').filter({ visible: true })
}

test('a filter panel hands its choice on, closes and names its tab', async ({ page }) => {
  const section = (await openKit(page))('DatePickerType')
  const bar = section.locator('.pub-filter')
  await bar.getByText('日期', { exact: true }).tap()
  await expect(chosen(page)).toHaveText(['业务日期', /2023-09-10\s*2023-09-20/])
  await page.getByText('近7天', { exact: true }).tap()
  await expect(chosen(page)).toHaveCount(0)
  await expect(bar.getByText('近7天')).toBeVisible()

  // The second filter shares the value.
  const row = section.locator('.pub-filter-item')
  await row.tap()
  await expect(chosen(page)).toHaveText(['业务日期', '近7天'])
  await page.getByText('上周', { exact: true }).tap()
  await expect(row.getByText('上周')).toBeVisible()
})

test('the full filter opens over a closed panel and leads back', async ({ page }) => {
  const section = (await openKit(page))('Filter')
  await section.getByText('客户', { exact: true }).tap()
  await expect(section.getByText('筛选一')).toBeVisible()
  await section.getByText('筛选', { exact: true }).tap()
  await expect(top(page).getByText('内容展示区')).toBeVisible()
  await top(page).getByText('确定').tap()
  await expect(page).toHaveURL(KIT)
  await expect(section.getByText('筛选一')).toBeHidden()
})

test('the address picker can be closed before it has filled itself', async ({ page, errors }) => {
  await page.clock.install()
  await logIn(page)
  await page.goto('/#/pages/components/uni/index')
  const opener = top(page).getByText('选择地址')
  await opener.tap({ trial: true })
  await page.clock.pauseAt(await page.evaluate(() => Date.now() + 2000))
  await opener.tap()
  await page.clock.runFor(10)
  await top(page).locator('.dialog-close').tap()
  await expect(top(page).locator('.dialog-close')).toHaveCount(0)
  // The picker's timer runs out now. What it throws makes this call fail.
  await page.clock.runFor(500)
  expect(errors).toEqual([])
})
