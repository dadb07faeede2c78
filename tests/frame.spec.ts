import type { Page } from '@playwright/test'
import { delay } from 'es-toolkit'
import { expect, logIn, pressBack, restart, settled, tab, test, text, top } from './support/app'
import { bills, press } from './support/savedSale'

const TO_DO = '**/dashboard/todo/task*'

/** Comes back to the home tab while its to-do request is answered in a certain way. */
async function returnHome(page: Page, answer: Parameters<Page['route']>[1]) {
  await logIn(page)
  await settled(page)
  await tab(page, '应用').tap()
  await page.route(TO_DO, answer, { times: 1 })
  await tab(page, '首页').tap()
}

test('the launch page can be skipped, and closes by itself', async ({ page }) => {
  await page.addInitScript(() => Object.assign(window, { keepsLaunchPage: true }))
  // The launch page has five seconds of the clock, however slow the machine is.
  await page.clock.install({ time: 0 })
  await page.clock.pauseAt(1000)
  await page.goto('/')
  await page.clock.runFor(1000)
  const launch = page.locator('#advertisePage')
  await launch.contentFrame().getByText('跳过').tap()
  await expect(launch).toHaveCount(0)
  await page.clock.runFor(1000)
  await expect(page).toHaveURL(/login/)

  await page.reload()
  await page.clock.runFor(4000)
  await expect(launch).toBeVisible()
  await page.clock.runFor(1500)
  await expect(launch).toHaveCount(0)

  // A blocker of advertisements doesn't let it through.
  await page.route('**/advertise.html*', route => route.abort('blockedbyclient'))
  const refused = page.waitForEvent('requestfailed')
  await page.reload()
  await refused
  await expect(launch).toHaveCount(0)
})

test('a failure is shown once, over the page, and leaves it unharmed', async ({ page }) => {
  await returnHome(page, route => route.fulfill({
    json: { code: '500', message: '待办统计暂不可用', success: false, result: null },
  }))
  await expect(top(page).getByText('待办统计暂不可用')).toBeVisible()
  await top(page).getByText('知道了').tap()
  await expect(page.getByText('待办统计暂不可用')).toHaveCount(0)
  await expect(tab(page, '首页')).toBeVisible()
})

test('a proxy\'s error page reads as a network failure', async ({ page }) => {
  await returnHome(page, route => route.fulfill({ status: 502, contentType: 'text/html', body: '<html><b>502</b></html>' }))
  await expect(top(page).getByText('请求失败，可能原因：网络异常！')).toBeVisible()
  await expect(top(page).getByText('仍然执行')).toHaveCount(0)
})

test('a dead network says so once, and the tabs stay usable', async ({ page, context }) => {
  await logIn(page)
  // Without network, a tab opens only if its page has been fetched before.
  for (const [name, address] of [['我的', /mine/], ['应用', /app/]] as const) {
    await tab(page, name).tap()
    await expect(page).toHaveURL(address)
  }
  await settled(page)
  await context.setOffline(true)
  await tab(page, '首页').tap()
  await expect(top(page).getByText('请求失败，可能原因：网络异常！')).toBeVisible()
  await top(page).getByText('知道了').tap()
  await expect(page.getByText('请求失败，可能原因：网络异常！')).toHaveCount(0)
  await tab(page, '我的').tap()
  await expect(page).toHaveURL(/mine/)
})

test('a tab that outlives an update says so when a page of its version is gone', async ({ page }) => {
  await logIn(page)
  await settled(page)
  await page.route(/assets/, route => route.fulfill({ status: 404 }))
  await page.route(/^[^#?]*\/$/, async (route) => {
    // A mask lies over the page meanwhile: another tap would bring the message once more.
    await expect(page.getByText('加载中')).toBeVisible()
    await route.fulfill({ contentType: 'text/html', body: '<script type="module" src="/assets/index-next.js"></script>' })
  })
  await top(page).getByText('查销售单').tap()
  await expect(top(page).getByText('应用已更新，请刷新页面后继续使用')).toBeVisible()
})

test('a page that was loaded again can be left by two steps of the browser at once', async ({ page }) => {
  await logIn(page)
  await tab(page, '我的').tap()
  await top(page).getByText('关于我们').tap()
  await top(page).getByText('注销账号').tap()
  await expect(page).toHaveURL(/cancelAccount/)
  await page.reload()
  await expect(top(page).getByText('获取验证码')).toBeVisible()
  await page.evaluate(() => history.go(-2))
  await expect(top(page).getByText('账套切换')).toBeVisible()
})

for (const from of ['首页', '我的'] as const) {
  test(`the home tab can be pulled down after a browser's step back to it from the tab ${from}`, async ({ page }) => {
    await logIn(page)
    await restart(page)
    await top(page).getByLabel('设置常用功能').tap()
    await top(page).getByText('保存', { exact: true }).tap()
    await tab(page, from).tap()
    await settled(page)
    await page.goBack()
    await expect(top(page).getByLabel('设置常用功能')).toBeVisible()
    await settled(page)

    const asked = page.waitForRequest(TO_DO)
    const finger = await page.context().newCDPSession(page)
    await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: 180, y: 200 }] })
    for (let y = 240; y <= 480; y += 40)
      await finger.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: [{ x: 180, y }] })
    await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
    await asked
  })
}

test('a bookmark that is opened in the app\'s own tab shows the record that it names, and a list to its end', async ({ page }) => {
  const list = '/#/pages/customer/list/list'
  const bookmarks = new Map<string, string>()
  await logIn(page)
  await page.goto(list)
  for (const name of ['好邻居便利店', '阳光超市']) {
    await text(page, name).tap()
    await expect(page).toHaveURL(/info/)
    bookmarks.set(name, page.url())
    await page.goBack()
  }
  await restart(page)
  for (const [name, bookmark] of bookmarks) {
    await page.goto(bookmark)
    await expect(text(page, name)).toBeVisible()
  }

  await page.goto(list)
  await expect(text(page, '上拉显示更多')).toBeAttached()
  await settled(page)
  const next = page.waitForRequest(/customer/)
  await page.evaluate(() => scrollTo(0, document.body.scrollHeight))
  await next
})

test('what is typed outlasts the page\'s own bookmark, and one that leads nowhere', async ({ page }) => {
  await logIn(page)
  // The page on which the app starts has no number in the history.
  await page.goto('about:blank')
  await page.goto('/#/pages/customer/edit/edit')
  const field = top(page).locator('input').first()
  await field.fill('K2027')
  await page.evaluate(() => location.assign(location.href))
  await settled(page)
  await page.goto('/#/pages/customer/former')
  await expect(field).toBeHidden()
  await page.goBack()
  await expect(field).toHaveValue('K2027')

  await pressBack(page)
  await top(page).getByText('取消', { exact: true }).tap()
  await expect(field).toHaveValue('K2027')
})

test('what is typed on a page after the browser\'s way forward outlasts the next page, also if the app was loaded again before', async ({ page }) => {
  await logIn(page)
  await top(page).getByText('查销售单').tap()
  await bills(page).first().tap()
  const remarks = top(page).locator('textarea').first()
  await expect(remarks).toBeVisible()
  await page.goBack()
  await expect(bills(page).first()).toBeVisible()
  await page.goBack()
  await expect(top(page).getByText('查销售单')).toBeVisible()
  await page.reload()
  await page.goForward()
  await expect(bills(page).first()).toBeVisible()
  await page.goForward()
  await remarks.fill('送到后门')
  await press(page, '加商品')
  await expect(page).toHaveURL(/select/)
  await pressBack(page)
  await expect(remarks).toHaveValue('送到后门')
})

test('a link can\'t show a strange site as if it were the company\'s', async ({ page, context }) => {
  const site = 'https://example.org/login'
  const frame = page.locator('iframe:not([title])')
  await context.route(site, route => route.fulfill({ body: '' }))
  const follow = (link: string) => page.goto(`/#/pages/webview?src=${encodeURIComponent(link)}`)
  await logIn(page)
  await follow('/mbiz/privacy.html')
  await expect(frame).toHaveCount(1)

  for (const link of [site, site.replace('https:', '')]) {
    await page.goto('about:blank')
    await follow(link)
    await expect(top(page).getByText('example.org')).toBeVisible()
    await expect(frame).toHaveCount(0)
    await top(page).getByText('取消').tap()
    await expect(top(page).getByText('常用功能')).toBeVisible()
  }
  await follow(site)
  const tabOfItsOwn = context.waitForEvent('page')
  await top(page).getByText('打开', { exact: true }).tap()
  expect((await tabOfItsOwn).url()).toBe(site)

  // The link can also name a selector page that goes on at once to the site.
  const chain = { storageKey: '_home_functions_', toDest: true, destUrl: `/pages/webview?src=${site}` }
  await page.goto('about:blank')
  await page.goto(`/#/pages/components/customer/index?params=${encodeURIComponent(JSON.stringify(chain))}`)
  await expect(top(page).getByText('example.org')).toBeVisible()
  await expect(frame).toHaveCount(0)

  await page.goto('/hybrid/html/advertise/advertise.html?ad=/media/pictures/shelf.svg')
  await expect(page.locator('#picture')).toHaveAttribute('src', /launch\.svg$/)

  // A website that the app itself leads to opens without a question.
  await page.goto('/#/pages/components/pub/index')
  await top(page).getByText('Webview').tap()
  await top(page).getByText('跳转外部网页').tap()
  await expect(frame).toHaveAttribute('src', /example\.com/)
  await page.reload()
  await expect(frame).toHaveAttribute('src', /example\.com/)
})

test('a link brings no code into the app', async ({ page, errors }) => {
  await logIn(page)
  await page.goto('about:blank')
  // On a slow network the framework shows a sign until the page has come.
  await page.route('**/*.js', async (route) => {
    await delay(500)
    await route.continue()
  })
  // Wherever this picture gets to, the browser asks the back end for it, which fails the test.
  const link = `/#/pages/mine/about?onclick=stop()&innerHTML=${encodeURIComponent('<img src="/picture">')}`
  await page.goto(link)
  await expect(top(page).getByText('联系电话')).toBeVisible()
  await expect(page.locator('[onclick]')).toHaveCount(0)

  // If the page can't come, another sign stays in its place.
  await page.goto('about:blank')
  await page.route(/pages-mine-about/, route => route.abort())
  await page.goto(link)
  await expect(page.getByText('点击屏幕重试')).toBeVisible()
  await expect(page.locator('[onclick]')).toHaveCount(0)
  await expect.poll(() => errors.splice(0)).toHaveLength(1)

  // An object where the page expects a text: to the framework it is an element.
  const placeholder = { type: 'img', props: { src: '/picture' }, shapeFlag: 1 }
  await page.goto(`/#/pages/components/supplier/index?params=${encodeURIComponent(JSON.stringify({ placeholder }))}`)
  await expect(top(page).getByText('[object Object]')).toBeVisible()
})

test('whose code is built in can be read', async ({ request }) => {
  const notices = await (await request.get('/static/LICENSE-packages.txt')).text()
  for (const name of ['leaflet', 'Apache ECharts', '@zxing/library', 'LAME', 'Yuxi (Evan) You'])
    expect(notices).toContain(name)
})
