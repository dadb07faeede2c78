import { tmpdir } from 'node:os'
import { join } from 'node:path'
import process from 'node:process'
import { expect, logIn, openPage, pressBack, test, text, top } from './support/app'
import { ean13, filmCodes } from './support/fake-camera'
import { KIT, openKit } from './support/showcase'

const CAN = '6901234567892'
const FILM = join(tmpdir(), `codes-${process.pid}.y4m`)

test.use({
  permissions: ['camera'],
  launchOptions: async ({ launchOptions }, use) => {
    filmCodes(FILM, [ean13(CAN)])
    await use({
      ...launchOptions,
      args: [
        ...launchOptions.args ?? [],
        '--use-fake-device-for-media-stream',
        // Allows the camera: without a window, the browser can't ask anybody.
        '--use-fake-ui-for-media-stream',
        `--use-file-for-fake-video-capture=${FILM}`,
      ],
    })
  },
})

test('a barcode before the camera reaches the button that asked for it', async ({ page }) => {
  const section = await openKit(page)
  await section('ScanBarcode').getByRole('button', { name: '扫码' }).tap()
  await expect(top(page).getByText('扫码成功')).toBeVisible({ timeout: 20_000 })
  await expect(top(page).getByText(CAN)).toBeVisible()
  await top(page).getByText('确定').tap()

  // In the search box the same scanner fills in the text.
  await section('Search').getByRole('button', { name: '扫码' }).tap()
  await expect(section('Search').locator('input')).toHaveValue(CAN, { timeout: 20_000 })
  await expect(page).toHaveURL(KIT)
})

test('codes that the camera has collected in a dead spot stay on the cashier\'s list', async ({ page }) => {
  await logIn(page, '周志强')
  await openPage(page, 'pages/receiptBatch/index')
  await top(page).locator('.scanning').getByRole('button', { name: '扫码' }).tap()
  await expect(top(page).getByText('已扫描(1)')).toBeVisible({ timeout: 20_000 })
  await page.route('**/batch/recepayment/bill*', route => route.abort())
  await text(page, '结束扫码').tap()
  await text(page, '知道了').tap()
  await pressBack(page)
  await expect(top(page).locator('.open-codes')).toContainText(`${CAN}等待网络`)
  await pressBack(page)
  await expect(text(page, '内容尚未保存，是否离开？')).toBeVisible()
  await text(page, '取消').tap()
  await page.unroute('**/batch/recepayment/bill*')
  await expect(top(page).locator('.open-codes')).toContainText('单据不存在')
})
