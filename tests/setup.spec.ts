import type { Locator, Page } from '@playwright/test'
import { Client } from '../backend/testing/client'
import { expect, logIn, test, top } from './support/app'

const SAVE = '**/sys/tenant/setup/save*'

async function openSetup(page: Page): Promise<void> {
  await page.goto('about:blank')
  await page.goto('/#/pages/system/setup/index')
  await expect(page.getByRole('button', { name: '保存' })).toBeEnabled()
}

/** Taps the save button and gives back what was sent. */
async function save(page: Page, button = page.getByRole('button', { name: '保存' })): Promise<Record<string, unknown>> {
  // A button drops a tap that comes less than 300 ms after the last one.
  await page.waitForTimeout(300)
  const request = page.waitForRequest(SAVE)
  await button.tap()
  return (await request).postDataJSON()
}

/** The control below a question. */
function field(page: Page, question: string): Locator {
  return page.locator('.setup-field').filter({ hasText: question })
}

test.beforeEach(async ({ page }) => {
  await logIn(page, '陈秀英')
  await openSetup(page)
})

test('a save holds the edits of all sections, what follows from them, and keys that the app doesn\'t know', async ({ page }) => {
  const flow = page.locator('.sale-flow')
  const step = (name: string) => flow.getByRole('button', { name, exact: true })
  const isOn = (name: string, on: boolean) => on
    ? expect(step(name)).toHaveClass(/\bon\b/)
    : expect(step(name)).not.toHaveClass(/\bon\b/)

  await isOn('配送', true)
  await step('对单缴款').tap()
  await isOn('对单缴款', true)
  await step('配送改单').tap()
  await isOn('配送改单', true)
  await step('配送').tap()
  await isOn('配送改单', false)
  await step('配送改单').tap()
  await isOn('配送改单', false)
  await step('拣货').tap()
  await isOn('拣货任务', false)
  await expect(field(page, '系统自动分配个数')).toHaveCount(0)

  const amounts = field(page, '抹零金额范围').locator('input')
  await amounts.first().fill('5')
  await amounts.last().fill('很多')
  await amounts.last().blur()
  await expect(amounts.first()).toHaveValue('5.00')
  await expect(amounts.last()).toHaveValue('')
  await amounts.last().fill('20')
  await field(page, '“签到”距离').getByText('不控制').tap()

  expect(await save(page)).toMatchObject({
    isOpenDelivery: false,
    isOpenSinglePayment: true,
    isOpenDeliverySinglePayment: false,
    isGenPickingTask: false,
    minZeroAmount: '5.00',
    maxZeroAmount: '20.00',
    isControlStrictSignInDistance: false,
    signInDistance: '',
    monthlyClosingDay: 25,
  })
  await expect(page.getByText('保存成功')).toBeVisible()

  await openSetup(page)
  await isOn('配送', false)
  await step('配送').tap()
  await step('拣货').tap()
  await step('拣货任务').tap()
  const count = field(page, '系统自动分配个数').locator('input')
  await count.fill('1.5')
  await expect(count).toHaveValue('15')
  await field(page, '“签到”距离').getByText('严格控制').tap()
  await field(page, '距离范围').locator('input').fill('300')
  await save(page)
  await expect(page.getByText('保存成功')).toBeVisible()
})

test('what nobody has ever set stays unset when something else is changed', async ({ page, baseURL }) => {
  const manager = await new Client({ request: (path, init) => fetch(baseURL + path, init) }).logIn('陈秀英', '西街副食商行')
  await manager.get('sys/tenant/setup/save', { prohibitSaleAuditGoodsLowBasePrice: null, saleDays: null })
  await openSetup(page)
  await page.getByText('批次管理', { exact: true }).tap()
  expect(await save(page)).toMatchObject({ enableBatchMgnt: false, prohibitSaleAuditGoodsLowBasePrice: null, saleDays: null })
  await expect(page.getByText('保存成功')).toBeVisible()
})

test('what speaks against a save is shown, and the edits stay', async ({ page }) => {
  const sent: string[] = []
  page.on('request', request => request.url().includes('setup/save') && sent.push(request.url()))
  const search = field(page, 'PC商品下拉选择').locator('input')
  await search.first().fill('299')
  await search.last().fill('9')
  await page.getByRole('button', { name: '保存' }).tap()
  await expect(top(page).getByText('PC商品延迟搜索毫秒数范围为300-1000')).toBeVisible()
  await expect(page.getByText('PC商品搜索返回结果条数')).toHaveCount(0)
  await top(page).getByText('确定').tap()
  expect(sent).toHaveLength(0)

  await search.first().fill('300')
  await search.last().fill('10')
  await field(page, '距离范围').first().locator('input').fill('5000')
  await field(page, '监控时间').locator('input').fill('2')
  await save(page)
  await expect(top(page).getByText('签到最大距离（米）的范围为1-1000')).toBeVisible()
  await expect(top(page).getByText('监控间隔分钟的范围为5-60')).toBeVisible()
  await top(page).getByText('确定').tap()
  await expect(field(page, '监控时间').locator('input')).toHaveValue('2')
})

test('the ledger goes off only with a code from the manager\'s phone', async ({ page }) => {
  const ledger = page.getByText('开启总账管理')
  await ledger.tap()
  await page.getByRole('button', { name: '保存' }).tap()
  const sheet = page.locator('.pub-popup--open')
  const confirm = sheet.getByRole('button', { name: '确定' })
  await expect(sheet.getByText('138****0003')).toBeVisible()

  const code = sheet.locator('input')
  await code.fill('000000')
  await sheet.getByText('我已知晓').tap()
  await confirm.tap()
  await expect(page.getByText('请获取验证码')).toBeVisible()

  await sheet.getByText('获取验证码', { exact: true }).last().tap()
  await expect(sheet.getByText(/获取验证码\(\d+s\)/)).toBeVisible()
  await save(page, confirm)
  await top(page).getByText('知道了').tap()

  // Once the sheet is closed, 保存 must open it again, and not send the refused code.
  await sheet.getByLabel('关闭').tap()
  await page.getByRole('button', { name: '保存' }).tap()
  await code.fill((await (await page.request.get('/dev/sms?phone=13800000003')).json()).result)
  expect(await save(page, confirm)).toMatchObject({ enableLedger: false, mobile: '13800000003' })
  await expect(page.getByText('保存成功')).toBeVisible()
  await expect(sheet).toHaveCount(0)

  await ledger.tap()
  expect(await save(page)).not.toHaveProperty('smsCode')
  await expect(page.getByText('保存成功')).toBeVisible()
})

test('a setup that did not load can\'t overwrite the stored one', async ({ page }) => {
  await page.route('**/sys/tenant/setup/info*', route => route.abort())
  await page.goto('about:blank')
  await page.goto('/#/pages/system/setup/index')
  await top(page).getByText('知道了').tap()
  await expect(page.getByRole('button', { name: '保存' })).toBeDisabled()
  await page.unroute('**/sys/tenant/setup/info*')
  await page.getByText('重新加载').tap()
  await expect(page.getByRole('button', { name: '保存' })).toBeEnabled()
})

test('a return reason that is missing is added on the spot', async ({ page }) => {
  const reason = `受潮${Date.now()}`
  const row = page.locator('#sale .word')
  await row.tap()
  await page.locator('.pub-selector .add').tap()
  const dialog = page.locator('.pub-modal--open')
  for (const [text, objection] of [['', '请输入'], ['包装破损', '“包装破损”已存在'], ['长'.repeat(21), '输入长度为1-20之间']]) {
    await dialog.locator('input').fill(text)
    await dialog.locator('input').press('Enter')
    await expect(dialog.locator('.objection')).toHaveText(objection)
  }
  await dialog.locator('input').fill(reason)
  // The app hears of the typed text a moment later, and then takes the objection away. A tap before that would confirm the old text.
  await expect(dialog.locator('.objection')).toHaveText('')
  await dialog.getByText('确定').tap()
  await expect(row).toHaveText(reason)
  await expect(page.locator('.pub-popup--open')).toHaveCount(0)

  await row.tap()
  await page.locator('.pub-popup--open').getByText('滞销').tap()
  await expect(row).toHaveText('滞销')
})
