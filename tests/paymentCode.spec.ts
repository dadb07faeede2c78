import type { Locator, Page } from '@playwright/test'
import { devices } from '@playwright/test'
import { BinaryBitmap, DecodeHintType, HybridBinarizer, QRCodeReader, RGBLuminanceSource } from '@zxing/library'
import { backArrow, expect, logIn, test, top } from './support/app'
import { key, sell, tapFoot, typeOver } from './support/sale'
import { lines, press } from './support/savedSale'

/** The code is read as it was drawn, not as a camera sees it. */
const EXACT = new Map([[DecodeHintType.PURE_BARCODE, true]])

/** What a phone reads from the code on the screen. */
async function scan(code: Locator): Promise<string> {
  const read = async () => {
    const { width, height, greys } = await code.locator('canvas').first().evaluate((canvas: HTMLCanvasElement) => {
      const { width, height } = canvas
      const { data } = canvas.getContext('2d')!.getImageData(0, 0, width, height)
      return { width, height, greys: Array.from({ length: width * height }, (_, pixel) => data[4 * pixel]) }
    })
    const picture = new RGBLuminanceSource(Uint8ClampedArray.from(greys), width, height)
    return new QRCodeReader().decode(new BinaryBitmap(new HybridBinarizer(picture)), EXACT).getText()
  }
  let text = ''
  await expect(async () => text = await read()).toPass()
  return text
}

/** A new bill, up to the code by which the customer pays all of it. */
async function sellOnline(page: Page) {
  await page.route('**/sys/global/params/detail*', async (route) => {
    const answer = await (await route.fetch()).json()
    answer.result.busiSetup.isOpenOnlinePayment = true
    await route.fulfill({ json: answer })
  })
  await logIn(page)
  await sell(page)
  await top(page).getByText('在线收款').tap()
  await top(page).getByText('全', { exact: true }).tap()
  await key(page, '确定').tap()
  await top(page).locator('.pub-popup').getByText('确定', { exact: true }).filter({ visible: true }).tap()
  return { code: top(page).locator('.payment-code').filter({ visible: true }), card: top(page).locator('.settlement-card') }
}

test('a customer pays by the code on the salesman\'s phone, at the second attempt, though no answer tells that the first was called off', async ({ page, browser }) => {
  const { code, card } = await sellOnline(page)
  const amount = await code.locator('.amount').textContent()
  const customer = await browser.newPage({ hasTouch: true })
  await customer.goto(await scan(code))
  await expect(customer.getByText(amount!.trim())).toBeVisible()
  await customer.getByText('去支付').tap()

  await code.getByText('关闭').tap()
  await expect(card.getByText('支付中')).toBeVisible()
  await page.route('**/pay/cancel/order*', async (route) => {
    await route.fetch()
    await route.abort()
  })
  await card.getByText('取消支付').tap()
  await top(page).getByText('确定', { exact: true }).tap()
  await expect(card.getByText('未支付')).toBeVisible()
  await customer.getByText('确认付款').tap()

  await card.getByRole('button', { name: '付款码' }).tap()
  await customer.goto(await scan(code))
  await customer.getByText('去支付').tap()
  await customer.getByText('确认付款').tap()
  await expect(customer.getByText('支付成功')).toBeVisible()
  await code.getByText('关闭').tap()
  await expect(card.getByText('已支付')).toBeVisible()
  await expect(card.getByRole('button', { name: '付款码' })).toBeHidden()
  await customer.close()
})

test.describe('in WeChat', () => {
  test.use({ userAgent: `${devices['Pixel 7'].userAgent} MicroMessenger/8.0.49` })

  test('a picture that can\'t be downloaded is shown, over the popup too, to be saved by a long press', async ({ page }) => {
    const { code } = await sellOnline(page)
    const picture = page.locator('#u-a-p img')
    const hint = page.getByText('长按图片可保存或发送')
    await code.getByText('保存').tap()
    await expect(hint).toBeVisible()
    await picture.tap()
    await expect(picture).toHaveCount(0)
    await expect(hint).toBeHidden()

    await code.getByText('关闭').tap()
    await top(page).getByRole('button', { name: '更多' }).tap()
    await press(page, '保存图片')
    await expect(hint).toBeVisible()
    // WeChat can't save a picture from a "blob:" address.
    await expect(picture).toHaveAttribute('src', /^data:image/)
  })
})

test('who takes less than he ordered is shown no code for the old amount', async ({ page }) => {
  const { code, card } = await sellOnline(page)
  await code.getByText('关闭').tap()
  await tapFoot(page, '修改')
  await lines(page).tap()
  await typeOver(top(page).getByRole('textbox').first(), '5')
  await tapFoot(page, '保存')
  await expect(card).toContainText('挂账金额 ￥-')
  const refusal = page.getByText('结算金额不能大于应收金额')
  await card.getByRole('button', { name: '付款码' }).tap()
  await expect(refusal).toBeVisible()

  // Sharing the link saves the bill as it is now. The detail page below has shown the code already, and must read the bill again.
  await top(page).getByRole('button', { name: '更多' }).tap()
  await press(page, '分享链接')
  await press(page, '保存')
  await expect(page.getByText('链接已复制')).toBeVisible()
  await backArrow(page).tap()
  await expect(top(page).getByText('销售单详情')).toBeVisible()
  await expect(card).toContainText('挂账金额 ￥-')
  await card.getByRole('button', { name: '付款码' }).tap()
  await expect(refusal).toBeVisible()
  await expect(code).toBeHidden()
})
