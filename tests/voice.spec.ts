import type { Page, WebSocketRoute } from '@playwright/test'
import { awake, expect, logIn, pressBack, test, top, watchToasts } from './support/app'
import { keyIn, tapFoot } from './support/sale'

test.use({
  permissions: ['microphone'],
  launchOptions: ({ launchOptions }, use) =>
    use({ ...launchOptions, args: [...launchOptions.args ?? [], '--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'] }),
})

/** In ms: how long the button is held. By the length of a recording, the development back end decides what it "hears". */
const ORANGE_JUICE = 1000
const BEER = 3000

const button = (page: Page) => top(page).locator('.hold')
const stage = (page: Page) => top(page).locator('.stage')

function liveMicrophones(page: Page) {
  return page.evaluate(() =>
    (window as unknown as { tracks: MediaStreamTrack[] }).tracks.filter(({ readyState }) => readyState === 'live').length)
}

async function chooseGoods(page: Page) {
  await page.addInitScript(() => {
    const tracks: MediaStreamTrack[] = Object.assign(window, { tracks: [] }).tracks
    const ask = navigator.mediaDevices.getUserMedia.bind(navigator.mediaDevices)
    navigator.mediaDevices.getUserMedia = async (wanted) => {
      if ('isRefused' in window)
        throw new DOMException('refused', 'NotAllowedError')
      const stream = await ask(wanted)
      tracks.push(...stream.getTracks())
      return stream
    }
  })
  await logIn(page)
  await page.goto('/#/pages/sale/list/list?add=true')
  await top(page).getByText('阳光超市', { exact: true }).tap()
  await expect(top(page).locator('.goods-row').first()).toBeVisible()
}

async function openAssistant(page: Page) {
  await top(page).getByRole('button', { name: '语音开单' }).tap()
  await expect(button(page)).toBeInViewport({ ratio: 1 })
  await awake(page)
}

/** A finger on the button, which can be moved and lifted. */
async function press(page: Page) {
  const screen = await page.context().newCDPSession(page)
  const middleOf = async (selector: string) => {
    const { x, y, width, height } = (await top(page).locator(selector).boundingBox())!
    return [{ x: x + width / 2, y: y + height / 2 }]
  }
  await screen.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: await middleOf('.hold') })
  return {
    moveTo: async (selector: string) => screen.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: await middleOf(selector) }),
    lift: () => screen.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] }),
  }
}

async function speak(page: Page, milliseconds: number) {
  const finger = await press(page)
  await expect(stage(page)).toContainText('松开确定')
  await page.waitForTimeout(milliseconds)
  await finger.lift()
}

test('a spoken line joins the bill, and is saved like a typed one', async ({ page }) => {
  const encoderRequests: string[] = []
  page.on('request', request => request.url().endsWith('.wasm') && encoderRequests.push(request.url()))
  await chooseGoods(page)
  const juice = top(page).locator('.goods-row').filter({ hasText: '100%橙汁' })
  await juice.locator('.quantity-line').filter({ hasText: '/箱' }).getByRole('textbox').tap()
  await keyIn(page, '3')
  expect(encoderRequests).toEqual([])

  await openAssistant(page)
  await speak(page, ORANGE_JUICE)
  await expect(stage(page)).toHaveText(/添加成功！\s*橙汁三箱/)
  expect(await liveMicrophones(page)).toBe(0)

  await speak(page, BEER)
  await expect(top(page).getByText('您说的是：“啤酒十二箱”')).toBeVisible()
  await top(page).locator('.match-card').filter({ hasText: '冰河谷啤酒' }).tap()
  await expect(stage(page)).toContainText('添加成功！')
  await top(page).getByRole('button', { name: '关闭' }).tap()
  await expect(top(page).locator('.cart .count')).toHaveText('2')

  await tapFoot(page, '选好了')
  await tapFoot(page, '去下单')
  const saving = page.waitForResponse(/bill\/sale\/save/)
  await tapFoot(page, '保存')
  const saved = await saving
  expect((await saved.json()).success).toBe(true)
  const [typed, spoken, beer] = saved.request().postDataJSON().billDetail
  expect(spoken).toMatchObject({ goodsId: typed.goodsId, quantity: 72, unitName: '箱', saleAmount: typed.saleAmount })
  expect(beer).toMatchObject({ unitQuantity: 12, quantity: 144 })
})

test('a mouse holds the button too, and back presses close the matches first', async ({ page }) => {
  await logIn(page)
  await page.goto('/#/pages/components/pub/index')
  await openAssistant(page)
  await button(page).hover()
  await page.mouse.down()
  await expect(stage(page)).toContainText('松开确定')
  await page.waitForTimeout(BEER)
  await page.mouse.up()
  await expect(page).toHaveTitle('匹配结果')

  await pressBack(page)
  await expect(top(page).locator('.matches')).toBeHidden()
  await expect(button(page)).toBeVisible()
  await pressBack(page)
  await expect(button(page)).toBeHidden()
  await expect(page).toHaveTitle('公共组件')
})

test('a recording that is cancelled on a scrolled list goes nowhere', async ({ page }) => {
  const connections: string[] = []
  page.on('websocket', socket => connections.push(socket.url()))
  await chooseGoods(page)
  await page.evaluate(() => scrollTo(0, 400))
  await openAssistant(page)
  expect(await page.evaluate(() => scrollY)).toBeGreaterThan(200)

  const finger = await press(page)
  await expect(stage(page)).toContainText('松开确定')
  expect(await liveMicrophones(page)).toBe(1)
  await finger.moveTo('.cancel-frame')
  await expect(stage(page)).toContainText('松开取消')
  await finger.lift()
  await expect(stage(page)).toContainText('您可以说')
  expect(await liveMicrophones(page)).toBe(0)

  await speak(page, ORANGE_JUICE)
  await expect(stage(page)).toContainText('添加成功！')
  expect(connections).toHaveLength(1)
})

test('whatever goes wrong, the button is ready for the next hold', async ({ page }) => {
  const NOT_UNDERSTOOD = '没有听清您说了什么，请重试'
  const FIRST_WORD = JSON.stringify({ code: 0, data: { status: 0, result: { sn: 1, ls: false, ws: [{ cw: [{ w: '橙汁' }] }] } } })
  const services: { serve: (socket: WebSocketRoute) => unknown, shown: string, toasts: string[] }[] = [
    // This one says nothing for nine seconds.
    { serve: () => page.clock.setFixedTime(Date.now() + 9000), shown: NOT_UNDERSTOOD, toasts: [] },
    { serve: socket => socket.send(JSON.stringify({ code: 10165 })), shown: '您可以说', toasts: ['音频解析失败'] },
    {
      serve(socket) {
        socket.send(FIRST_WORD)
        socket.close()
      },
      shown: NOT_UNDERSTOOD,
      toasts: [],
    },
  ]
  let service = services[0]
  await page.routeWebSocket(/\/v2\/iat/, socket => socket.onMessage(frame => JSON.parse(String(frame)).data.status === 2 && service.serve(socket)))
  await chooseGoods(page)
  await openAssistant(page)
  const toasts = await watchToasts(page)
  // The app's patience doesn't run out just because this machine is slow to encode a recording.
  await page.clock.setFixedTime(Date.now())

  for (service of services) {
    await speak(page, ORANGE_JUICE)
    await expect(stage(page)).toContainText(service.shown, { timeout: 30_000 })
    await expect.poll(() => toasts).toEqual(service.toasts)
    await expect(button(page)).toHaveText('按住说话')
    expect(await liveMicrophones(page)).toBe(0)
    toasts.length = 0
  }

  await page.evaluate(() => Object.assign(window, { isRefused: true }))
  await (await press(page)).lift()
  await expect.poll(() => toasts).toEqual(['获取麦克风权限失败'])
  await expect(button(page)).toHaveText('按住说话')
  await expect(top(page).locator('.cart .count')).toHaveCount(0)
})
