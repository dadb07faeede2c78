import type { Page } from '@playwright/test'
import { Buffer } from 'node:buffer'
import iconv from 'iconv-lite'
import { awake, test as base, expect, logIn, pressBack, top } from './support/app'
import { fakePrinter, PRINTER_NAME } from './support/fake-printer'
import { openSale, sell, tapFoot } from './support/sale'
import { swipeLeft } from './support/thumb'

const test = base.extend<{ printer: Awaited<ReturnType<typeof fakePrinter>> }>({
  launchOptions: ({ launchOptions }, use) => use({ ...launchOptions, args: [...launchOptions.args ?? [], '--enable-features=WebBluetooth'] }),
  printer: async ({ browser, page }, use) => {
    const printer = await fakePrinter(browser, page)
    await use(printer)
    await printer.switchOff()
  },
})

const text = (page: Page, words: string) => top(page).getByText(words, { exact: true })
const row = (page: Page, label: string) => top(page).locator('.form-row').filter({ has: page.getByText(label) })
const paper = (page: Page) => top(page).frameLocator('#custom-webview').locator('body')
const tapIcon = (page: Page) => top(page).locator('.title-bar').getByRole('button', { name: '打印' }).tap()

async function openPreview(page: Page) {
  await logIn(page)
  await openSale(page, '一次补齐四十五种')
  await tapIcon(page)
  await expect(row(page, '打印模板')).toContainText('80mm')
}

function watch(page: Page, path: string): unknown[] {
  const bodies: unknown[] = []
  page.on('request', request => request.url().includes(path) && bodies.push(request.postDataJSON()))
  return bodies
}

async function chooseCloudPrinter(page: Page, name: string) {
  await row(page, '打印方式').tap()
  await page.locator('.uni-actionsheet__cell').getByText('云打印').tap()
  await expect(row(page, '打印模板')).toContainText('A4')
  await row(page, '打印机').tap()
  await text(page, name).tap()
  await expect(row(page, '打印机')).toContainText(name)
}

test('a receipt reaches the Bluetooth printer whole, and only what has arrived is counted', async ({ page, printer }) => {
  const counts = watch(page, '/print/times/add')
  await openPreview(page)
  await tapFoot(page, '打印')
  await expect(row(page, '打印机')).toContainText('请选择打印机')
  await row(page, '打印机').tap()
  await text(page, PRINTER_NAME).tap()
  await expect(paper(page)).toContainText('红星批发部')

  /** The printer takes two chunks, and refuses the third so many times. */
  async function print(times: number, outcome: string, button: string) {
    let writes = 0
    printer.chunks.length = 0
    printer.refuses = () => ++writes > 2 && writes <= 2 + times
    const rendered = page.waitForResponse(/esc-pos/)
    await tapFoot(page, '打印')
    await expect(text(page, outcome)).toBeVisible({ timeout: 20_000 })
    await text(page, button).tap()
    return (await rendered).body()
  }

  await print(21, '打印失败', '知道了')
  await page.route(/esc-pos/, route => printer.dropLine().then(() => route.fallback()), { times: 1 })
  await print(0, '打印失败', '知道了')
  expect(counts).toEqual([])

  const rendered = await print(20, '打印完成', '退出打印')
  expect(Buffer.concat(printer.chunks)).toEqual(rendered)
  expect(Math.max(...printer.chunks.map(({ length }) => length))).toBe(120)
  expect(iconv.decode(rendered, 'gb18030')).toContain('客户：红星批发部')
  expect(counts).toEqual([[{ billId: expect.any(String), billNo: expect.any(String), printTimes: 1 }]])

  // From the bill, two taps print it again, also when a reload has made the browser forget the printer.
  await expect(page).toHaveURL(/pages\/sale\//)
  await page.reload()
  await printer.switchOn()
  await tapIcon(page)
  await print(0, '打印完成', '继续')
  expect(counts).toHaveLength(2)
})

test('a changed bill is saved before it is printed; its cloud task has its file and can be cancelled', async ({ page, request }) => {
  await logIn(page)
  await sell(page)
  await top(page).getByRole('button', { name: '返回' }).tap()
  await tapFoot(page, '保存')
  await tapFoot(page, '修改')
  await expect(page).toHaveURL(/edit\/edit/)
  await top(page).locator('textarea').fill('打印前先保存')
  await tapIcon(page)
  await top(page).getByRole('dialog').getByText('保存').tap()

  await chooseCloudPrinter(page, '办公室打印机')
  await expect(paper(page)).toContainText('阳光超市')
  const tasks = watch(page, '/cloud/record/save') as { printFileUrl: string, billDetails: { billNo: string }[] }[]
  await tapFoot(page, '打印')
  await text(page, '去看看').tap()
  const [{ printFileUrl, billDetails: [{ billNo }] }] = tasks
  expect(await (await request.get(printFileUrl)).text()).toContain(billNo)

  const record = top(page).locator('.record-card').filter({ hasText: billNo }).first()
  await record.getByText('取消打印').tap()
  await text(page, '确定').tap()
  await expect(record).toContainText('已取消')
  await expect(record.getByText('刷新')).toHaveCount(0)

  await pressBack(page)
  await expect(page).toHaveURL(/preview/)
  await pressBack(page)
  await expect(page).toHaveURL(/sale\/detail/)
  await expect(top(page)).toContainText('打印前先保存')
})

test('a preview that the server refuses says why, and comes at the next try', async ({ page }) => {
  await openPreview(page)
  await page.route(/v1\/print\/template/, route => route.fulfill({ json: { success: false, message: '模板已停用' } }), { times: 1 })
  await chooseCloudPrinter(page, '办公室打印机')
  await expect(text(page, '模板已停用')).toBeVisible()
  await text(page, '刷新').tap()
  await expect(paper(page)).toContainText('红星批发部')
})

test('no cloud task without a file', async ({ page }) => {
  const tasks = watch(page, '/cloud/record/save')
  await openPreview(page)
  await chooseCloudPrinter(page, '办公室打印机')
  const failures = [
    [/isScale/, { json: { success: false, message: '模板<已>删除' } }, '模板<已>删除'],
    [/isScale/, { contentType: 'text/html', body: '' }, '打印失败'],
    [/oss\/upload/, { body: '' }, '上传失败'],
  ] as const
  for (const [address, answer, message] of failures) {
    await page.route(address, route => route.fulfill(answer), { times: 1 })
    await tapFoot(page, '打印')
    await expect(text(page, message)).toBeVisible()
    await text(page, '知道了').tap()
  }
  expect(tasks).toEqual([])
})

test('a cloud printer is added and unbound, and a switch that the server refuses goes back', async ({ page }) => {
  const code = `T${Date.now()}`
  await logIn(page)
  await page.goto('/#/pages/print/cloud/printer')

  for (const [checkCode, outcome] of [['12%', '校验码错误'], ['123456', '保存成功']]) {
    await text(page, '办公室打印机').waitFor()
    await awake(page)
    await page.locator('.uni-page-head-ft .uni-page-head-btn').tap()
    await tapFoot(page, '保存')
    await expect(row(page, '打印机校验码')).toContainText('打印机校验码不能为空')
    for (const [label, value] of Object.entries({ 打印机编码: code, 打印机校验码: checkCode, 打印机名称: `前台${code}` }))
      await row(page, label).locator('input').fill(value)
    await tapFoot(page, '保存')
    await expect(top(page).locator('.outcome')).toContainText(outcome)
    await expect(page.locator('.tap-shield')).toHaveCount(0)
    await pressBack(page)
    await expect(page).toHaveURL(/cloud\/printer$/)
  }

  const search = top(page).locator('.pub-search input')
  await search.fill(code)
  await search.press('Enter')
  const enabled = top(page).locator('.printer-row uni-switch')
  await expect(enabled).toHaveCount(1)
  await page.route(/printer\/save/, route => route.fulfill({ json: { success: false, message: '打印机离线' } }))
  await enabled.tap()
  await expect(page.getByText('打印机离线')).toBeVisible()
  await expect(enabled.locator('.uni-switch-input-checked')).toHaveCount(1)

  await swipeLeft(page, top(page).locator('.printer-row'))
  await top(page).getByText('删除').tap()
  await expect(text(page, `确定将【前台${code}】解绑吗？`)).toBeVisible()
  await text(page, '确定').tap()
  await expect(text(page, '没有符合条件的记录')).toBeVisible()
})
