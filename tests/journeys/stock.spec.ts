import type { Page } from '@playwright/test'
import { expect, logIn, loseAnswer, openPage, pathOf, restart, settled, test, text, top } from '../support/app'
import { BESIDE_THE_BOX, bottleCode, COVERS, SHARED_CODE } from '../support/barcodes'
import { searchList } from '../support/lists'
import { keyIn, pressKeys, tapFoot } from '../support/sale'
import { becomeHandheld, beginTransfer, distributionOf, switchToBottles } from '../support/stock'
import { swipeLeft } from '../support/thumb'

test.describe.configure({ timeout: 150_000 })
test.use({ actionTimeout: 15_000 })

const COUNT = 'pages/inventoryCheck/add/index'

const goodsName = (number: number) => `日用百货${number}号`

const tap = (page: Page, words: string) => text(page, words).last().tap()
const tapRow = (page: Page, label: string) => top(page).locator('.form-row', { hasText: label }).tap()
const scanBox = (page: Page) => top(page).locator('.entry input')
const kinds = (page: Page, count: number) => expect(top(page).getByText(`盘点商品: ${count}种`)).toBeVisible({ timeout: 30_000 })

/** As a hand-held scanner does, into whatever has the focus. */
async function scan(page: Page, code: string) {
  await page.keyboard.type(code)
  await page.keyboard.press('Enter')
}

/** With the app started anew. */
async function start(page: Page, path: string) {
  await restart(page, `pages/${path}`)
  await settled(page)
}

async function stockOf(page: Page, name: string): Promise<Record<string, number>> {
  await start(page, 'inventory/index')
  return distributionOf(page, name)
}

async function chooseGoods(page: Page) {
  await tap(page, '选择商品')
  await top(page).locator('.choosing-row').first().waitFor()
}

function sent(page: Page, path: string) {
  return page.waitForRequest(request => request.url().includes(path)).then(request => request.postDataJSON())
}

test.beforeEach(({ page }) => logIn(page, '蒋芳'))

test('a transfer is sent and received', async ({ page }) => {
  const before = await stockOf(page, goodsName(901))
  await start(page, 'dispatch/list/list?add=true')
  await beginTransfer(page, '主仓库', '城东仓', goodsName(901))
  await switchToBottles(page)
  await top(page).locator('.choosing-row').getByRole('textbox').tap()
  await keyIn(page, '7')
  await top(page).locator('.finish').tap()
  await tapFoot(page, '发货')
  await expect(page).toHaveURL(/dispatch\/detail/)
  await tapFoot(page, '收货')
  await expect(text(page, '收货')).toHaveCount(0)
  await settled(page)

  expect(await stockOf(page, goodsName(901))).toMatchObject({ 主仓库: before.主仓库 - 7, 城东仓: (before.城东仓 ?? 0) + 7 })
})

test('a count is scanned, compared, booked with a shared loss, and undone', { tag: '@iPhone' }, async ({ page }) => {
  const name = goodsName(902)
  const before = await stockOf(page, name)
  await start(page, 'inventoryCheck/list/index?add=true')
  await scanBox(page).tap()
  await scan(page, bottleCode(902))
  await kinds(page, 1)
  await scan(page, bottleCode(902))
  await tap(page, '确定')
  await expect(top(page).getByText('数量:2瓶')).toBeVisible()
  await tapFoot(page, '保存')
  await expect(page).toHaveURL(/inventoryCheck\/detail/)
  const detail = pathOf(page)
  await tapFoot(page, '盈亏比对')
  await expect(page).toHaveURL(/comparison/)
  await tapFoot(page, '生成盈亏单')
  await expect(page).toHaveURL(/inventoryProfitLoss\/add/)
  await tap(page, '盈亏金额处理')
  await top(page).getByLabel('添加承担单位').tap()
  await tap(page, '请选择往来单位')
  await top(page).getByText(/物流/).first().tap()
  await top(page).locator('.bearer').getByRole('textbox').first().tap()
  await keyIn(page, '5')
  const saved = sent(page, 'loss/save')
  await tapFoot(page, '生效')
  await expect(page).toHaveURL(/inventoryProfitLoss\/detail/)
  expect((await saved).gainLossFinance[2]).toMatchObject({ financeAmount: 5, otherCompanyName: expect.stringContaining('物流') })
  expect((await stockOf(page, name)).主仓库).toBe(2)

  await openPage(page, detail)
  await tapFoot(page, '一键撤销')
  await tap(page, '确定')
  await expect(text(page, '盘点单修改')).toBeVisible()
  await kinds(page, 1)
  expect(await stockOf(page, name)).toEqual(before)
})

test('two hundred scans count in their order, whenever the answers come, and outlast a restart', async ({ page }) => {
  await becomeHandheld(page)
  await page.route('**/goods/auto/complete*', async (route) => {
    const response = await route.fetch()
    await new Promise(resolve => setTimeout(resolve, Math.random() * 600))
    await route.fulfill({ response })
  })
  await openPage(page, COUNT)
  await expect(scanBox(page)).toBeFocused()
  const numbers = Array.from({ length: 200 }, (_, index) => 200 - index)
  for (const number of numbers)
    await scan(page, bottleCode(number))
  await kinds(page, 200)
  await page.waitForTimeout(600)

  await start(page, 'inventoryCheck/list/index?add=true')
  await tap(page, '继续')
  await kinds(page, 200)
  const saved = sent(page, 'inventory/save')
  await tapFoot(page, '保存')
  expect((await saved).billDetail.map(({ name }: { name: string }) => name)).toEqual(numbers.map(goodsName))
})

test('codes arrive whatever is tapped beside the scan box, also in the middle of one', async ({ page }) => {
  await becomeHandheld(page)
  await openPage(page, COUNT)
  await expect(scanBox(page)).toBeFocused()
  for (const [index, aim] of BESIDE_THE_BOX.entries()) {
    const code = bottleCode(901 + index)
    await page.keyboard.type(code.slice(0, 6))
    await aim(top(page)).tap()
    await scan(page, code.slice(6))
  }
  await expect(top(page).locator('.goods-card')).toContainText(BESIDE_THE_BOX.map((_, index) => goodsName(901 + index)))
})

test('scans wait behind a code that fits several goods', async ({ page }) => {
  await becomeHandheld(page)
  await openPage(page, COUNT)
  await page.route('**/goods/auto/complete*', route => setTimeout(() => route.continue(), 1500))
  await expect(scanBox(page)).toBeFocused()
  for (const code of [SHARED_CODE, SHARED_CODE, bottleCode(905), bottleCode(905), bottleCode(905)])
    await scan(page, code)
  const matches = top(page).filter({ has: page.locator('.barcode') })
  await matches.getByText('葡萄味').tap()
  await matches.getByText('葡萄味').tap()
  for (const answer of ['确定', '取消', '确定'])
    await tap(page, answer)

  await kinds(page, 2)
  await expect(top(page).locator('.goods-card')).toHaveText([/葡萄味.*数量:2箱/, /905号.*数量:2瓶/])
  await expect(scanBox(page)).toBeFocused()
})

for (const { cover, first, answer, line } of COVERS) {
  test(`scanning goes on under ${cover}, also with a code that its opening or closing cuts in two`, async ({ page, build }) => {
    await becomeHandheld(page)
    const codes: string[] = []
    let lookUp!: () => void
    const halfTyped = new Promise<void>(resolve => lookUp = resolve)
    await page.route('**/goods/price/mgnt/listPage*', async (route) => {
      codes.push(route.request().postDataJSON().data.unitBarcode)
      await halfTyped
      await route.continue()
    })
    await openPage(page, COUNT)
    await expect(scanBox(page)).toBeFocused()
    for (const code of first)
      await scan(page, code)
    await page.keyboard.type(bottleCode(908).slice(0, 5))
    lookUp()
    const button = top(page).getByText(answer)
    await button.waitFor()
    await scan(page, bottleCode(908).slice(5))
    // A tap beside the answers doesn't take the keys away.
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
    await expect(scanBox(page)).toBeFocused()
    await scan(page, bottleCode(910).slice(5))
    await expect(top(page).locator('.goods-card')).toHaveText([line, /908号.*数量:1瓶/, /909号.*数量:1瓶/, /910号.*数量:1瓶/])
    expect(codes).toEqual([...first, bottleCode(908), 'B-7', bottleCode(909), bottleCode(910)])
  })
}

test('a count is booked from its row in the list', async ({ page }) => {
  await openPage(page, COUNT)
  await scanBox(page).tap()
  await scan(page, bottleCode(906))
  await tapFoot(page, '保存')
  const billNo = await top(page).getByText(/^PD\d+$/).textContent() ?? ''

  await start(page, 'inventoryCheck/list/index')
  const row = top(page).locator('.row', { hasText: billNo.trim() })
  await swipeLeft(page, row)
  await expect(row.getByText('一键生效')).toBeInViewport()
  await row.getByText('一键生效').tap()
  await expect(row).toContainText('盈亏已生效')
  expect((await stockOf(page, goodsName(906))).主仓库).toBe(1)
})

test('a code that is scanned over the number keyboard is searched, not counted', async ({ page }) => {
  await becomeHandheld(page)
  await openPage(page, COUNT)
  await chooseGoods(page)
  await searchList(page, bottleCode(903))
  await pressKeys(page, '3')
  await scan(page, bottleCode(904))
  await expect(top(page).getByText(goodsName(904))).toBeVisible()
  await keyIn(page, '0')
  await tapFoot(page, '添加完成')
  const saved = sent(page, 'inventory/save')
  await tapFoot(page, '保存')
  expect((await saved).billDetail).toMatchObject([{ name: goodsName(903), unitQuantity: 3 }, { name: goodsName(904), unitQuantity: 0 }])
})

test('a whole warehouse is saved without a line and with all, as one bill though an answer is lost', async ({ page }) => {
  await openPage(page, COUNT)
  await tapRow(page, '盘点方式')
  await top(page).locator('.pub-popup').getByText(/^[全整]/).tap()
  await loseAnswer(page, 'inventory/save')
  const saves: string[] = []
  page.on('request', request => request.url().includes('inventory/save') && saves.push(request.url()))
  const lost = sent(page, 'inventory/save')
  await tapFoot(page, '保存')
  const { id, billDetail } = await lost
  expect(billDetail).toEqual([])
  await expect(page).toHaveURL(new RegExp(`detail/index\\?id=${id}`))
  expect(saves).toHaveLength(1)

  await tapFoot(page, '修改')
  await tap(page, '未盘点商品')
  await tap(page, '全选')
  await tap(page, '转已盘')
  await tap(page, '确定')
  const saved = sent(page, 'inventory/save')
  await tapFoot(page, '保存')
  expect((await saved).id).toBe(id)
  expect((await saved).billDetail.length).toBeGreaterThan(1100)
  await expect(page).toHaveURL(new RegExp(`detail/index\\?id=${id}`), { timeout: 30_000 })
})
