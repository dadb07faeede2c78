import type { Page } from '@playwright/test'
import { awake, expect, logIn, openPage, pressBack, restart, settled, test, text, top } from '../support/app'
import { BESIDE_THE_BOX, bottleCode, COVERS, goodsName, scan, scanQuickly, SHARED_CODE } from '../support/barcodes'
import { searchList } from '../support/lists'
import { keyIn, pressKeys, tapFoot } from '../support/sale'
import { becomeHandheld, sent } from '../support/stock'

test.describe.configure({ timeout: 150_000 })
test.use({ actionTimeout: 15_000 })

const COUNT = 'pages/inventoryCheck/add/index'
const LOOK_UPS = /goods\/price\/mgnt\/listPage|goods\/auto\/complete/
const UNKNOWN = '6999999999994'

const box = (page: Page) => top(page).locator('.entry input')
const cards = (page: Page) => top(page).locator('.goods-card')
/** The codes that aren't lines yet. */
const open = (page: Page) => top(page).locator('.open-codes .open')
const tap = (page: Page, words: string) => text(page, words).last().tap()

async function goOn(page: Page) {
  await restart(page, 'pages/inventoryCheck/list/index?add=true')
  await settled(page)
  await tap(page, '继续')
}

test.beforeEach(async ({ page }) => {
  await logIn(page, '蒋芳')
  await becomeHandheld(page)
  await openPage(page, COUNT)
  await expect(box(page)).toBeFocused()
})

test('a morning of scans is booked as it was scanned', async ({ page, build }) => {
  test.setTimeout(build === 'phone' ? 480_000 : 300_000)
  const scanned: Record<string, number> = {}
  const yes = top(page).locator('.pub-modal--open', { hasText: '列表中已添加该商品' }).getByText('确定')

  async function count(number: number) {
    const name = goodsName(number)
    scanned[name] = (scanned[name] ?? 0) + 1
    await scan(page, bottleCode(number))
    await page.waitForTimeout(150)
    if (await yes.isVisible())
      await yes.tap()
  }

  // Every sixth code has been scanned before.
  const shelves = Array.from({ length: 108 }, (_, index) => index % 6 === 5 ? 801 + index - 5 : 801 + index)
  const [before, dead, after] = [shelves.slice(0, 40), shelves.slice(40, 76), shelves.slice(76)]
  for (const [index, number] of before.entries()) {
    await count(number)
    if (index % 6 === 2)
      await BESIDE_THE_BOX[index / 6 | 0]?.(top(page)).tap()
    if (index === 20)
      await scan(page, UNKNOWN)
  }

  // A dead spot of the network: some requests fail at once, the others when it is left.
  let isDead = true
  let leave!: () => void
  const left = new Promise<void>(resolve => leave = resolve)
  let asked = 0
  await page.route(LOOK_UPS, async (route) => {
    if (!isDead)
      return route.continue()
    if (asked++ % 2)
      await left
    await route.abort()
  })
  const begun = Date.now()
  for (const number of dead)
    await count(number)
  await expect(open(page)).not.toHaveCount(0)
  await page.waitForTimeout(Math.max(0, begun + 20_000 - Date.now()))
  isDead = false
  leave()

  for (const number of after)
    await count(number)
  await expect(async () => {
    if (await yes.isVisible())
      await yes.tap()
    await expect(open(page)).toHaveText([new RegExp(`${UNKNOWN}.*没有该条码的商品`)], { timeout: 100 })
  }).toPass({ timeout: 120_000 })

  await open(page).getByLabel('移除条码').tap()
  const booked = sent(page, 'quick/active')
  await tapFoot(page, '一键生效')
  const { billDetail } = await booked as { billDetail: { name: string, unitQuantity: number }[] }
  expect(Object.fromEntries(billDetail.map(({ name, unitQuantity }) => [name, unitQuantity]))).toEqual(scanned)
  await expect(text(page, '一键撤销')).toBeVisible()
})

test('two hundred scans count in their order, whenever the answers come, and outlast a restart', async ({ page }) => {
  await page.route('**/goods/auto/complete*', async (route) => {
    const response = await route.fetch()
    await new Promise(resolve => setTimeout(resolve, Math.random() * 600))
    await route.fulfill({ response })
  })
  const numbers = Array.from({ length: 200 }, (_, index) => 200 - index)
  for (const number of numbers)
    await scan(page, bottleCode(number))
  await expect(top(page).getByText('盘点商品: 200种')).toBeVisible()
  await page.waitForTimeout(600)

  await goOn(page)
  const saved = sent(page, 'inventory/save')
  await tapFoot(page, '保存')
  expect((await saved).billDetail.map(({ name }: { name: string }) => name)).toEqual(numbers.map(goodsName))
})

test('codes of a dead spot outlive the app, and a save names those that are missing', async ({ page }) => {
  await page.route(LOOK_UPS, route => route.abort())
  for (const number of [901, 902, 903])
    await scan(page, bottleCode(number))
  await expect(open(page)).toHaveText([/903.*等待网络/, /902.*等待网络/, /901.*等待网络/])
  await tapFoot(page, '保存')
  await expect(top(page).getByText(`还有3个条码未录入：${bottleCode(901)}、`)).toBeVisible()
  await tap(page, '返回')

  await goOn(page)
  await expect(open(page)).toHaveCount(3)
  await page.unroute(LOOK_UPS)
  await expect(cards(page)).toContainText([901, 902, 903].map(goodsName))
  await expect(open(page)).toHaveCount(0)
})

test('codes that are looked up when the count is left are there when it is taken up again', async ({ page }) => {
  await page.route(LOOK_UPS, () => {})
  await scan(page, bottleCode(901))
  await pressBack(page)
  await page.unroute(LOOK_UPS)
  await openPage(page, 'pages/inventoryCheck/list/index?add=true')
  await tap(page, '继续')
  await expect(cards(page)).toContainText([goodsName(901)])
})

test('what is scanned while the count is being saved is saved too', async ({ page }) => {
  await scan(page, bottleCode(901))
  await expect(cards(page)).toHaveCount(1)
  let answer!: () => void
  const scannedMore = new Promise<void>(resolve => answer = resolve)
  const saves: unknown[][] = []
  await page.route('**/inventory/save*', async (route) => {
    saves.push(route.request().postDataJSON().billDetail)
    await scannedMore
    await route.continue()
  })
  await tapFoot(page, '保存')
  await expect.poll(() => saves).toHaveLength(1)
  await scan(page, bottleCode(902))
  answer()
  await expect(page).toHaveURL(/inventoryCheck\/detail/)
  expect(saves.at(-1)).toMatchObject([{ name: goodsName(901) }, { name: goodsName(902) }])
})

test('what is scanned while the count is being booked begins a new one, with all that was counted of it', async ({ page }) => {
  for (const number of [901, 902])
    await scan(page, bottleCode(number))
  await expect(cards(page)).toHaveCount(2)
  let answer!: () => void
  const scannedMore = new Promise<void>(resolve => answer = resolve)
  await page.route('**/quick/active*', async (route) => {
    await scannedMore
    await route.continue()
  })
  const booked = sent(page, 'quick/active')
  await tapFoot(page, '一键生效')
  await booked
  await scan(page, bottleCode(902))
  answer()
  await tap(page, '确定')
  await expect(top(page).getByText('盘点单已提交，不含之后扫描的1种商品。是否将其录入新的盘点单？')).toBeVisible()
  await tap(page, '继续录入')
  await expect(cards(page)).toHaveText([/902号.*数量:2瓶/])
})

test('who turns back to a code without an answer after the booking goes on from there', async ({ page }) => {
  await scan(page, bottleCode(901))
  await expect(cards(page)).toHaveCount(1)
  let answer!: () => void
  const scannedMore = new Promise<void>(resolve => answer = resolve)
  await page.route('**/quick/active*', async (route) => {
    await scannedMore
    await route.continue()
  })
  const booked = sent(page, 'quick/active')
  await tapFoot(page, '一键生效')
  await booked
  await page.route(LOOK_UPS, route => route.abort())
  await scan(page, bottleCode(902))
  answer()
  await tap(page, '返回')
  await page.unroute(LOOK_UPS)
  await expect(cards(page)).toHaveCount(2)
  await tapFoot(page, '一键生效')
  await tap(page, '继续录入')
  await expect(cards(page)).toHaveText([/902号.*数量:1瓶/])
})

test('codes arrive whatever is tapped beside the scan box, also in the middle of one', async ({ page }) => {
  for (const [index, aim] of BESIDE_THE_BOX.entries()) {
    const code = bottleCode(901 + index)
    await page.keyboard.type(code.slice(0, 6))
    await aim(top(page)).tap()
    await scan(page, code.slice(6))
  }
  await expect(cards(page)).toContainText(BESIDE_THE_BOX.map((_, index) => goodsName(901 + index)))
})

test('scans wait behind a code that fits several goods', async ({ page }) => {
  await page.route('**/goods/auto/complete*', route => setTimeout(() => route.continue(), 1500))
  for (const code of [SHARED_CODE, SHARED_CODE, bottleCode(905), bottleCode(905), bottleCode(905)])
    await scan(page, code)
  const matches = top(page).filter({ has: page.locator('.barcode') })
  await matches.getByText('葡萄味').tap()
  await matches.getByText('葡萄味').tap()
  for (const answer of ['确定', '取消', '确定'])
    await tap(page, answer)

  await expect(cards(page)).toHaveText([/葡萄味.*数量:2箱/, /905号.*数量:2瓶/])
  await expect(box(page)).toBeFocused()
})

test('a code of several goods, none of which was chosen, can be asked about again', async ({ page }) => {
  let lookUp!: () => void
  const areScanned = new Promise<void>(resolve => lookUp = resolve)
  await page.route('**/goods/price/mgnt/listPage*', route => areScanned.then(() => route.continue()))
  await scan(page, SHARED_CODE)
  await scan(page, bottleCode(905))
  lookUp()
  await top(page).locator('.barcode').waitFor()
  await pressBack(page)
  await expect(cards(page)).toHaveText([/905号/])
  await open(page).getByText('未选择商品').tap()
  await top(page).getByText('葡萄味').tap()
  await expect(cards(page)).toHaveText([/905号/, /葡萄味/])
})

test('a code that begins right behind the answer to a question is heard whole', async ({ page }) => {
  const pauses = [0, 50, 150, 300]
  await scan(page, bottleCode(907))
  for (const [index, pause] of pauses.entries()) {
    await scan(page, bottleCode(907))
    const yes = text(page, '确定')
    await yes.waitFor()
    await awake(page)
    const { x, y, width, height } = (await yes.boundingBox())!
    await page.touchscreen.tap(x + width / 2, y + height / 2)
    await page.waitForTimeout(pause)
    await page.keyboard.type(bottleCode(910 + index), { delay: 8 })
    await page.keyboard.press('Enter')
  }
  await expect(cards(page)).toHaveText([/907号.*数量:5瓶/, ...pauses.map((_, index) => new RegExp(goodsName(910 + index)))])
})

for (const { cover, first, answer, line } of COVERS) {
  test(`scanning goes on under ${cover}, also with a code that its opening or closing cuts in two`, async ({ page, build }) => {
    const codes: string[] = []
    let lookUp!: () => void
    const halfTyped = new Promise<void>(resolve => lookUp = resolve)
    await page.route('**/goods/price/mgnt/listPage*', async (route) => {
      const { unitBarcode, status } = route.request().postDataJSON().data
      // An unknown code is looked up once more, among goods that are out of use.
      if (!status)
        codes.push(unitBarcode)
      await halfTyped
      await route.continue()
    })
    for (const code of first)
      await scan(page, code)
    await page.keyboard.type(bottleCode(908).slice(0, 5))
    lookUp()
    const button = top(page).getByText(answer)
    await button.waitFor()
    await scan(page, bottleCode(908).slice(5))
    // After a tap beside the answers, the app still gets what the scanner types.
    await top(page).getByText(/条码：|列表中已添加/).tap()
    await scan(page, 'B-7')
    // Some scanners press no keys, but write into the focused field as an input method does.
    if (build === 'phone')
      await page.keyboard.insertText(bottleCode(909))
    else
      await page.keyboard.type(bottleCode(909))
    await page.keyboard.press('Enter')
    await expect.poll(() => codes).toContain(bottleCode(909))

    await page.keyboard.type(bottleCode(910).slice(0, 5))
    await button.tap()
    await expect(box(page)).toBeFocused()
    await scan(page, bottleCode(910).slice(5))
    await expect(cards(page)).toHaveText([line, /908号.*数量:1瓶/, /909号.*数量:1瓶/, /910号.*数量:1瓶/])
    expect(codes).toEqual([...first, bottleCode(908), 'B-7', bottleCode(909), bottleCode(910)])
  })
}

test('a code that is scanned over the number keyboard is searched, not counted', async ({ page }) => {
  await tap(page, '选择商品')
  await top(page).locator('.choosing-row').first().waitFor()
  await searchList(page, bottleCode(903))
  await pressKeys(page, '3')
  await scanQuickly(page, bottleCode(904))
  await expect(top(page).getByText(goodsName(904))).toBeVisible()
  await keyIn(page, '0')
  await tapFoot(page, '添加完成')
  const saved = sent(page, 'inventory/save')
  await tapFoot(page, '保存')
  expect((await saved).billDetail).toMatchObject([{ name: goodsName(903), unitQuantity: 3 }, { name: goodsName(904), unitQuantity: 0 }])
})
