import type { Page } from '@playwright/test'
import { Buffer } from 'node:buffer'
import { expect, logIn, openPage, test, text, top } from '../support/app'
import { phoneOf } from '../support/phone/phone'

/** Exif's note that the picture is to be turned by a quarter. */
const TURNED = 'FFE100224578696600004D4D002A00000008000101120003000000010006000000000000'

/** Taken upright, and stored as the sensor lies in the phone: 40 by 30. */
async function uprightPhoto(page: Page): Promise<string> {
  const stored = await page.evaluate(() => Object.assign(document.createElement('canvas'), { width: 40, height: 30 }).toDataURL('image/jpeg'))
  const [, content] = stored.split(',')
  const bytes = Buffer.from(content, 'base64')
  return `data:image/jpeg;base64,${Buffer.concat([bytes.subarray(0, 2), Buffer.from(TURNED, 'hex'), bytes.subarray(2)]).toString('base64')}`
}

test('a photo that was taken upright stays as tall as it was, also the first one from the album', async ({ page }) => {
  await logIn(page)
  const phone = phoneOf(page)
  const { engine, native: { plus } } = phone
  const path = await uprightPhoto(page)
  const rights: string[] = []
  Object.assign(plus.android, {
    requestPermissions(granted: string[], done: () => void) {
      rights.push(...granted)
      engine.answer(done, { granted })
    },
  })
  // On Android 13, unless the app has asked for the permission first, the album reports a refusal even if the user agrees.
  Object.assign(plus.gallery, {
    pick: (done: () => void, failed: () => void) =>
      rights.includes('android.permission.READ_MEDIA_IMAGES') ? engine.answer(done, { files: [path] }) : engine.answer(failed, { code: 12, message: 'No Permission' }),
  })
  Object.assign(plus.io, {
    resolveLocalFileSystemURL: (file: string, found: (entry: object) => void) =>
      file === path && engine.answer(() => found({ getMetadata: (done: () => void) => engine.answer(done, { size: 1000 }) })),
  })
  const drawn: { width: number, height: number }[] = []
  Object.assign(phone.uni, {
    getImageInfo: async () => phone.engine.fromPhone({ width: 40, height: 30 }),
    canvasToTempFilePath({ width, height, success }: { width: number, height: number, success: (file: object) => void }) {
      drawn.push({ width, height })
      success({ tempFilePath: path })
    },
    uploadFile: async () => ({ statusCode: 500 }),
  })
  await openPage(page, 'pages/components/pub/index')
  await text(page, '添加图片').first().tap()
  await page.locator('.sheet').getByText('从相册选择').tap()
  await expect.poll(() => drawn).toEqual([{ width: 390, height: 520 }])
})

for (const [system, refusal] of [
  ['Android', { errMsg: 'chooseImage:fail No Permission', code: 11 }],
  ['iOS', { errMsg: 'chooseImage:fail No filming permission' }],
] as const) {
  test.describe(system, () => {
    test.use({ system })

    test('a refused camera leads to the settings', async ({ page }) => {
      await logIn(page)
      const phone = phoneOf(page)
      Object.assign(phone.uni, { chooseImage: () => Promise.reject(phone.engine.fromPhone(refusal)) })
      await openPage(page, 'pages/components/pub/index')
      await text(page, '添加图片').first().tap()
      await expect(text(page, '获取摄像头权限失败, 是否前往设置？')).toBeVisible()
    })
  })
}

test('on phones of a maker that doesn\'t explain a right a second time, whoever refuses one is told where to allow it', async ({ page }) => {
  const { engine, native } = phoneOf(page)
  native.brand = 'HUAWEI'
  await logIn(page)
  const [completed] = native.calls.find(({ name }) => name === 'permissionListener.onComplete')!.args
  // Android may report a refused permission as "undetermined".
  Object.assign(native.plus.navigator, { checkPermission: () => 'undetermined' })
  engine.answer(completed as () => void, ['android.permission.CAMERA'])
  await expect(text(page, '权限已经被拒绝，请前往设置中开启')).toBeVisible()
})

test.describe('an iPhone', () => {
  test.use({ system: 'iOS' })

  test('saves a picture that was fetched under a Chinese name', async ({ page }) => {
    await logIn(page)
    const { engine, native: { plus, toasts } } = phoneOf(page)
    Object.assign(plus.io, { resolveLocalFileSystemURL: (_: string, __: unknown, missing: () => void) => engine.answer(missing) })
    Object.assign(plus.downloader, {
      createDownload: (_: string, { filename }: { filename: string }, done: (file: object, status: number) => void) => ({
        addEventListener() {},
        start: () => engine.answer(() => done({ filename, downloadedSize: 1, getResponseHeader: () => 'image/jpeg' }, 200)),
      }),
    })
    // An iPhone before iOS 17 saves no picture whose path has Chinese in it.
    Object.assign(plus.gallery, {
      save: (path: string, saved: () => void, refused: (reason: object) => void) =>
        engine.answer(/^[\w:/.-]+$/.test(path) ? saved : refused, {}),
    })
    await openPage(page, 'pages/mine/shopBarCode')
    await top(page).locator('.picture').evaluate(picture =>
      picture.dispatchEvent(Object.assign(new CustomEvent('longpress', { bubbles: true }), { touches: [], changedTouches: [] })))
    await expect.poll(() => toasts).toContain('二维码保存成功')
  })
})
