import { tmpdir } from 'node:os'
import { join } from 'node:path'
import process from 'node:process'
import { expect, test, top } from './support/app'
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
        // The headless shell has nobody to ask for the camera.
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
