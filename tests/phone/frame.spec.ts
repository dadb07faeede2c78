import type { Locator } from '@playwright/test'
import { setTimeout as sleep } from 'node:timers/promises'
import { expect, logIn, openPage, pathOf, pressBack, tab, test, text, top } from '../support/app'
import { phoneOf } from '../support/phone/phone'
import { row } from '../support/records'

const PICKERS = /^plus\.(?:nativeUI\.pickDate|webview\.create)/

function hasLoaded(picture: Locator) {
  return expect.poll(() => picture.first().evaluate((picture: HTMLImageElement) => picture.naturalWidth)).toBeGreaterThan(0)
}

test.beforeEach(({ page }) => logIn(page))

test('a page gets its parameters as they were meant', async ({ page }) => {
  const placeholder = '100% 纯&净+水'
  await openPage(page, `pages/components/supplier/index?params=${encodeURIComponent(JSON.stringify({ placeholder }))}`)
  await expect(text(page, placeholder)).toHaveCSS('color', 'rgb(136, 150, 176)')
})

test('the chart fills its card, and pictures show', async ({ page }) => {
  const chart = top(page).locator('.chart canvas').first()
  await expect(chart).toBeVisible()
  expect((await chart.boundingBox())!.height).toBe(260)
  await hasLoaded(top(page).locator('.header .picture img'))

  await tab(page, '我的').tap()
  await hasLoaded(top(page).locator('.face img[src*="portrait"]'))

  await openPage(page, 'pages/system/message/index')
  await text(page, '夏季饮料陈列标准更新').tap()
  await hasLoaded(top(page).getByAltText('陈列示意图'))
})

test('clearing a date does not open its picker', async ({ page }) => {
  await openPage(page, 'pages/system/company/company')
  const pickers = () => phoneOf(page).native.calls.filter(({ name }) => PICKERS.test(name))
  await top(page).getByLabel('清空成立时间').tap()
  await expect(top(page).locator('.date .day')).toHaveText('')
  expect(pickers()).toEqual([])

  await top(page).locator('.date').tap()
  await expect.poll(pickers).not.toEqual([])
})

test('the back key closes the number keyboard, and only then a page with a way out of its own', async ({ page }) => {
  await openPage(page, 'pages/good/list/list')
  await openPage(page, 'pages/good/addEdit/addEdit')
  const keyboard = top(page).locator('.digital-keyboard')
  await row(top(page), '重量(kg)').getByRole('textbox').tap()
  await expect(keyboard).toBeVisible()
  await pressBack(page)
  await expect(keyboard).toBeHidden()
  expect(pathOf(page)).toContain('good/addEdit')
  await pressBack(page)
  await expect.poll(() => pathOf(page)).toContain('good/list')
})

test('an open filter covers the bar at the bottom, and the page rests', async ({ page }) => {
  await openPage(page, 'pages/sale/list/list')
  const atTheBottom = () => top(page).evaluate(() => document.elementFromPoint(innerWidth / 2, innerHeight - 30)!.closest('.pub-filter, .pub-suspend')?.className)
  expect(await atTheBottom()).toBe('pub-suspend')

  await top(page).locator('.pub-filter .tab').first().tap()
  await expect.poll(atTheBottom).toBe('pub-filter')
  await expect(top(page)).toHaveCSS('overflow-y', 'hidden')

  await pressBack(page)
  await expect(top(page)).not.toHaveCSS('overflow-y', 'hidden')
})

test('the home tab comes to rest after its script has stalled for two turns of the figures', async ({ page }) => {
  const { windows } = phoneOf(page)
  await expect(top(page).locator('.figure .decimals').first()).toBeVisible()
  // The app's script shares this thread; its views go on.
  Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, 7000)
  await sleep(1000)

  const before = windows.bytesSent
  await sleep(2000)
  // A turn takes some 200 bytes.
  expect(windows.bytesSent - before).toBeLessThan(2000)
})
