import type { Page } from '@playwright/test'
import type { Phone } from './rig'
import { setTimeout as sleep } from 'node:timers/promises'
import { expect, test } from './rig'

const PICKERS = /^plus\.(?:nativeUI\.pickDate|webview\.create)/

function hasLoaded(phone: Phone, find: (page: Page) => ReturnType<Page['locator']>) {
  return expect.poll(async () => (await phone.see(find)).evaluate((picture: HTMLImageElement) => picture.naturalWidth)).toBeGreaterThan(0)
}

test('a page gets its parameters as they were meant', async ({ phone }) => {
  await phone.logIn()
  const placeholder = '100% 纯&净+水'
  await phone.open(`/pages/components/supplier/index?params=${encodeURIComponent(JSON.stringify({ placeholder }))}`)
  await expect(await phone.see(placeholder)).toHaveCSS('color', 'rgb(136, 150, 176)')
})

test('the chart fills its card, and pictures show', async ({ phone }) => {
  await phone.logIn()
  expect((await (await phone.see(page => page.locator('.chart canvas'))).boundingBox())!.height).toBe(260)
  await hasLoaded(phone, page => page.locator('.header .picture img'))

  await phone.tapTab('我的')
  await hasLoaded(phone, page => page.locator('.face img[src*="portrait"]'))

  await phone.open('/pages/system/message/index')
  await phone.tap('夏季饮料陈列标准更新')
  await hasLoaded(phone, page => page.getByAltText('陈列示意图'))
})

test('clearing a date does not open its picker', async ({ phone }) => {
  await phone.logIn()
  await phone.open('/pages/system/company/company')
  const pickers = () => phone.native.calls.filter(({ name }) => PICKERS.test(name))
  await phone.tap(page => page.getByLabel('清空成立时间'))
  await expect(phone.page.locator('.date .day')).toHaveText('')
  expect(pickers()).toEqual([])

  await phone.tap(page => page.locator('.date'))
  expect(pickers()).not.toEqual([])
})

test('an open filter covers the bar at the bottom, and the page rests', async ({ phone }) => {
  await phone.logIn()
  await phone.open('/pages/sale/list/list')
  const { page } = phone
  const atTheBottom = () => page.evaluate(() => document.elementFromPoint(innerWidth / 2, innerHeight - 30)!.closest('.pub-filter, .pub-suspend')?.className)
  expect(await atTheBottom()).toBe('pub-suspend')

  await phone.tap(page => page.locator('.pub-filter .tab'))
  expect(await atTheBottom()).toBe('pub-filter')
  await expect(page.locator('body')).toHaveCSS('overflow-y', 'hidden')

  await phone.pressBack()
  await expect(page.locator('body')).not.toHaveCSS('overflow-y', 'hidden')
})

test('the home tab comes to rest after its script has stalled for two turns of the figures', async ({ phone }) => {
  await phone.logIn()
  await phone.see(page => page.locator('.figure .decimals'))
  // The app's script shares this thread; its views go on.
  Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, 7000)
  await sleep(1000)

  const before = phone.windows.bytesSent
  await sleep(2000)
  // A turn takes some 200 bytes.
  expect(phone.windows.bytesSent - before).toBeLessThan(2000)
})
