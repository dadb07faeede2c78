import type { Locator } from '@playwright/test'
import { setTimeout as sleep } from 'node:timers/promises'
import { expect, logIn, openPage, pathOf, pressBack, tab, test, text, top } from '../support/app'
import { phoneOf } from '../support/phone/phone'
import { row } from '../support/records'
import { DOUBLE_TAP, key, keyIn, openSale, pressKeys, tapFoot } from '../support/sale'
import { holdBack } from '../support/tenants'

const PICKERS = /^plus\.(?:nativeUI\.pickDate|webview\.create)/

function hasLoaded(picture: Locator) {
  return expect.poll(() => picture.first().evaluate((picture: HTMLImageElement) => picture.naturalWidth)).toBeGreaterThan(0)
}

/** Swipes twice. This runs in the web view, so the second swipe comes before the app's script has answered to the first. */
async function flickTwice(pages: Element) {
  const touch = (type: string, clientX: number) => {
    const finger = new Touch({ identifier: 1, target: pages, clientX, pageX: clientX })
    pages.dispatchEvent(new TouchEvent(type, { bubbles: true, touches: type === 'touchend' ? [] : [finger], changedTouches: [finger] }))
  }
  for (let flick = 0; flick < 2; flick++) {
    touch('touchstart', 350)
    touch('touchmove', 200)
    touch('touchmove', 50)
    touch('touchend', 50)
    await new Promise(done => setTimeout(done))
  }
}

function isDrawnOn(canvas: HTMLCanvasElement): boolean {
  return canvas.getContext('2d')!.getImageData(0, 0, canvas.width, canvas.height).data.some(Boolean)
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
  await expect.poll(() => chart.evaluate(isDrawnOn)).toBe(true)
  await hasLoaded(top(page).locator('.header .picture img'))

  await tab(page, '我的').tap()
  await hasLoaded(top(page).locator('.face img[src*="portrait"]'))

  await openPage(page, 'pages/system/message/index')
  await text(page, '夏季饮料陈列标准更新').tap()
  await hasLoaded(top(page).getByAltText('陈列示意图'))
})

test('a chart takes a tap that is over before it has been measured', async ({ page }) => {
  await openPage(page, 'pages/report/dashboard/index')
  const ring = top(page).locator('.ring')
  const named = ring.locator('.name')
  const before = await named.textContent()
  // Taps the ring at its foot: the slice that it names at first begins at the top.
  await ring.tap({ position: { x: (await ring.boundingBox())!.width / 2, y: 178 } })
  await expect(named).not.toHaveText(before!)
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

test('the tab bar loses no tap, however quick', async ({ page }) => {
  const { native, windows } = phoneOf(page)
  for (const index of [1, 2, 1])
    native.events.emit('tab', { index })
  await expect.poll(() => windows.seen.slice(-3)).toEqual(['pages/app', 'pages/mine/index', 'pages/app'])
})

test('what a page says as it closes is still there to be read', async ({ page }) => {
  await openPage(page, 'pages/report/saleRanking/setting/all')
  await tapFoot(page, '保存')
  await expect.poll(() => pathOf(page), { intervals: [50] }).toContain('pages/home/index')
  await expect(page.locator('.toast')).toHaveText('保存成功')
})

test('who doesn\'t wait for what a saved bill says can tap where he goes', async ({ page }) => {
  await openSale(page, '线上支付中')
  await top(page).locator('textarea').fill('门口电话联系')
  await tapFoot(page, '保存')
  const toast = page.locator('.toast', { hasText: '保存成功' })
  await toast.waitFor()
  phoneOf(page).native.events.emit('backbutton')
  await expect(toast).toBeHidden({ timeout: 1000 })
})

test('a text is typed in sight, not beneath the foot that the system\'s keyboard has lifted', async ({ page }) => {
  const KEYBOARD = 300
  await openPage(page, 'pages/customer/edit/edit')
  const isInSight = await top(page).locator('uni-textarea textarea').last().evaluate((field: HTMLElement & { scrollIntoViewIfNeeded: () => void }, keyboard) => {
    const middle = () => field.getBoundingClientRect().top + field.clientHeight / 2
    const view = window.frameElement as HTMLElement
    const height = innerHeight - keyboard
    // Scrolls the field to where the foot will be. Then does as Android does: shortens the view, and scrolls only to a field out of sight.
    scrollBy(0, middle() - (height - 30))
    Object.assign(view.style, { flex: 'none', height: `${height}px` })
    field.scrollIntoViewIfNeeded()
    return document.elementFromPoint(innerWidth / 2, middle()) === field
  }, KEYBOARD)
  expect(isInSight).toBe(true)
})

test('an open filter covers the bar at the bottom, and the page rests', async ({ page }) => {
  await openPage(page, 'pages/sale/list/list')
  const atTheBottom = () => top(page).evaluate(() => document.elementFromPoint(innerWidth / 2, innerHeight - 30)!.closest('.pub-filter, .pub-suspend')?.className)
  expect(await atTheBottom()).toBe('pub-suspend')

  // The filter opens before the answer to a pull has come.
  const view = phoneOf(page).windows.top
  const list = await holdBack(page, 'sale/list/page', 1)
  expect(view.pullDown()).toBe(true)
  await list.asked()
  await top(page).locator('.pub-filter .tab').first().tap()
  await expect.poll(atTheBottom).toBe('pub-filter')
  await expect(top(page)).toHaveCSS('overflow-y', 'hidden')
  expect(view.pullDown()).toBe(false)
  await list.release()
  expect(view.isRefreshing).toBe(false)
  expect(view.style.pullToRefresh).toMatchObject({ support: true })

  await pressBack(page)
  await expect(top(page)).not.toHaveCSS('overflow-y', 'hidden')
  expect(view.pullDown()).toBe(true)
})

test('the home tab comes to rest after its script has stalled for two turns of the figures', async ({ page }) => {
  const { windows } = phoneOf(page)
  await expect(top(page).locator('.figure .decimals').first()).toBeVisible()
  // Stops the app's script, which shares this thread, while its views go on.
  Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, 7000)
  await sleep(1000)

  const before = windows.bytesSent
  await sleep(2000)
  // Each turn of the figures sends some 200 bytes.
  expect(windows.bytesSent - before).toBeLessThan(2000)
})

test('a calendar comes to rest after two quick swipes', async ({ page }) => {
  const { windows } = phoneOf(page)
  await openPage(page, 'pages/visit/saleManager/plan')
  await top(page).locator('.pub-calendar .uni-swiper-slide-frame').evaluate(flickTwice)
  await sleep(1000)

  const before = windows.bytesSent
  await sleep(2000)
  expect(windows.bytesSent - before).toBeLessThan(2000)
})

test('no digit of an amount is lost on a phone whose script answers late', async ({ page }) => {
  await openPage(page, 'pages/customer/screen/screen')
  const amount = top(page).locator('.pub-amount-input input').first()
  await amount.tap()
  const view = phoneOf(page).windows.top
  const evalJS = view.evalJS.bind(view)
  view.evalJS = code => void sleep(200).then(() => evalJS(code))
  // At once: `pressSequentially` would wait until the script has heard of the tap.
  await page.keyboard.type('123456', { delay: 150 })
  await sleep(1000)
  await expect(amount).toHaveValue('123456')
})

test('a second tap on a number doesn\'t take the keyboard back from the field that was tapped since', async ({ page }) => {
  await openPage(page, 'pages/good/addEdit/addEdit')
  const [weight, volume] = ['重量(kg)', '体积(m³)'].map(label => row(top(page), label).getByRole('textbox'))
  await weight.tap()
  await pressKeys(page, '5')
  await sleep(DOUBLE_TAP)

  const { letGo } = phoneOf(page).windows.top.holdBack()
  await weight.tap()
  await volume.tap()
  letGo()
  await pressKeys(page, '7')
  await expect(volume).toHaveText('7')
  await expect(weight).toHaveText('5')
})

test.describe('on an iPhone', () => {
  test.use({ system: 'iOS' })

  test('what is tapped at the foot of the screen lies above the home bar', async ({ page }) => {
    const HOME_BAR = 34
    const below = (target: Locator) => target.evaluate(element => innerHeight - element.getBoundingClientRect().bottom)
    const staysClear = (target: Locator) => expect.poll(() => below(target)).toBeGreaterThanOrEqual(HOME_BAR)

    await openPage(page, 'pages/good/addEdit/addEdit')
    await staysClear(text(page, '保存'))
    await row(top(page), '重量(kg)').getByRole('textbox').tap()
    await staysClear(top(page).locator('.digital-keyboard .confirm'))

    await openPage(page, 'pages/sale/list/list')
    await top(page).locator('.pub-filter .tab').first().tap()
    await text(page, '自定义').tap()
    await staysClear(text(page, '确认'))
  })

  test('a wrong field comes into sight below the title bar', async ({ page }) => {
    await openPage(page, 'pages/sale/list/list?add=true')
    await text(page, '阳光超市').tap()
    await top(page).locator('.goods-row .name').first().tap()
    await key(page, '清空').tap()
    await keyIn(page, '')
    for (let added = 0; added < 2; added++) {
      await text(page, '添加').tap()
      await keyIn(page, '1')
    }
    await tapFoot(page, '加入已选商品')
    const wrong = top(page).locator('.line-cell--wrong')
    const titleBar = top(page).locator('.title-bar')
    await expect.poll(async () => (await wrong.boundingBox())!.y - (await titleBar.boundingBox())!.height).toBeGreaterThanOrEqual(0)
  })
})
