import type { Page } from '@playwright/test'
import { expect, test } from './support/app'
import { openKit } from './support/showcase'

const PHOTO = 'src/static/img/face.png'
const UPLOAD = '**/sys/file/info/oss/upload*'

async function openStrip(page: Page) {
  const strip = (await openKit(page))('默认用法').filter({ hasText: '添加图片' })
  async function add(...photos: string[]) {
    const [chooser] = await Promise.all([page.waitForEvent('filechooser'), strip.getByText('添加图片').tap()])
    await chooser.setFiles(photos)
  }
  return { strip, add, pictures: strip.locator('.picture') }
}

test('pictures are uploaded, shown and removed', async ({ page }) => {
  // Nobody answers the browser's question for the position.
  await page.addInitScript(() => navigator.geolocation.getCurrentPosition = () => {})
  const { strip, add, pictures } = await openStrip(page)
  await add(PHOTO, PHOTO)
  await expect(pictures).toHaveCount(2)
  await expect(strip.getByText('主图')).toHaveCount(1)
  // The address under which the back end has stored the picture.
  const address = await pictures.first().locator('img').getAttribute('src')
  expect((await page.request.get(address!)).headers()['content-type']).toMatch(/^image/)

  await strip.getByRole('button', { name: '删除' }).first().tap()
  await expect(pictures).toHaveCount(1)

  // A picture that fills the screen has its menu above it.
  await pictures.tap()
  await page.locator('#u-a-p img').click({ button: 'right' })
  await page.locator('uni-actionsheet').getByText('删除').tap()
  await expect(pictures).toHaveCount(0)
})

test('a refused picture and a dead network are told, lose no picture and leave the strip usable', async ({ page }) => {
  const { add, pictures } = await openStrip(page)
  await add(PHOTO)
  await expect(pictures).toHaveCount(1)

  await page.route(UPLOAD, route => route.fulfill({ json: { success: false, message: '空间已满', code: '500' } }), { times: 1 })
  await add(PHOTO)
  await expect(page.getByText('第1图片上传失败')).toBeVisible()
  await expect(pictures).toHaveCount(1)
  await expect(page.getByText('第1图片上传失败')).toBeHidden()

  await page.route(UPLOAD, route => route.abort('internetdisconnected'), { times: 1 })
  await add(PHOTO)
  await expect(page.getByText('第1图片上传失败')).toBeVisible()
  await expect(pictures).toHaveCount(1)

  await add(PHOTO)
  await expect(pictures).toHaveCount(2)
})
