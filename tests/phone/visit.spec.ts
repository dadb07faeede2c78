import { expect, logIn, openPage, pressBack, test, text, top, walkTo } from '../support/app'
import { phoneOf } from '../support/phone/phone'
import { tapFoot } from '../support/sale'
import { newShopOnRoute } from '../support/visit'

const HERE = { latitude: 28.2, longitude: 112.9 }

test('whoever lets the app know the position signs in, writes a note and signs out', async ({ page, baseURL }) => {
  const shop = await newShopOnRoute(baseURL!, '吴桂兰')
  await logIn(page, '吴桂兰')
  await openPage(page, 'pages/visit/customer/list')
  await expect(text(page, '请同意权限')).toBeVisible()
  await walkTo(page, HERE)
  await text(page, '同意').tap()

  await text(page, shop).tap()
  await tapFoot(page, '签到')
  await text(page, '速记').tap()
  await top(page).getByLabel('添加速记').tap()
  await top(page).locator('textarea').fill('老板周五回来')
  await text(page, '保存').tap()
  await expect(text(page, '老板周五回来')).toBeVisible()
  await pressBack(page)
  await pressBack(page)
  await text(page, shop).tap()
  // The list knows of the visit that is still open, and leads there.
  await text(page, '确定').tap()
  await tapFoot(page, '签退')
  await pressBack(page)
  await expect(top(page).locator('.visit-card', { hasText: shop })).toContainText('已拜访')
})

test('who lets the app know the position only at the shop signs in with its address, however slow the network is', async ({ page, baseURL }) => {
  const shop = await newShopOnRoute(baseURL!, '吴桂兰')
  await logIn(page, '吴桂兰')
  await openPage(page, 'pages/visit/customer/list')
  await text(page, '拒绝').tap()
  await text(page, shop).tap()
  await expect(text(page, '签到')).toBeVisible()

  const { native } = phoneOf(page)
  let letGo = () => {}
  await page.route('**/customer/visit/detail*', route => letGo = () => route.continue(), { times: 1 })
  const { getCurrentPosition } = native.plus.geolocation as { getCurrentPosition: (...asked: unknown[]) => void }
  Object.assign(native.plus.geolocation, {
    getCurrentPosition(...asked: unknown[]) {
      if ('locationAuthorized' in native.rights)
        return getCurrentPosition(...asked)
      // Android hides the app while it asks for the permission. After that, the page loads its data again.
      native.events.emit('pause')
      native.rights = { locationAuthorized: 'authorized' }
      native.events.emit('resume')
      setTimeout(() => getCurrentPosition(...asked), 1000)
    },
  })
  const signIn = page.waitForRequest('**/signin/commit*')
  await tapFoot(page, '签到')
  await text(page, '同意').tap()
  expect((await signIn).postDataJSON()).toMatchObject({ addressDetail: '湖南省长沙市' })
  letGo()
  await expect(text(page, '签退')).toBeVisible()
})

test('who can\'t be found as he signs in reads why, if the phone says so in words', async ({ page, baseURL }) => {
  const shop = await newShopOnRoute(baseURL!, '吴桂兰')
  await logIn(page, '吴桂兰')
  const { engine, native } = phoneOf(page)
  native.rights = { locationAuthorized: 'authorized' }
  await openPage(page, 'pages/visit/customer/list')
  await text(page, shop).tap()
  for (const [message, shown] of [
    ['[geolocation:12]缺少定位权限 请到http://example.com/查看错误码说明,错误详细信息:#1206', '缺少定位权限'],
    ['The operation couldn’t be completed. (kCLErrorDomain error 0.)', '当前定位失败~'],
  ]) {
    Object.assign(native.plus.geolocation, {
      getCurrentPosition: (_: () => void, failed: () => void) => engine.answer(failed, { code: 2, message }),
    })
    await tapFoot(page, '签到')
    await expect.poll(() => native.toasts).toContain(shown)
  }
})

test('a track is handed to the phone\'s own map', async ({ page }) => {
  const drawn = (what: string) => phoneOf(page).native.calls.filter(({ name }) => name === `plus.maps.${what}`).length
  await walkTo(page, HERE)
  await logIn(page)
  await openPage(page, 'pages/visit/map/staffMap/selectStaff')
  await text(page, '李晓明').tap()
  await tapFoot(page, '确定')
  await text(page, '行动轨迹').tap()
  await expect.poll(() => drawn('Polyline')).toBeGreaterThan(0)
  expect(drawn('Marker')).toBeGreaterThan(0)
})

test('who refuses the position for a map is asked once', async ({ page }) => {
  await logIn(page)
  const { engine, native } = phoneOf(page)
  Object.assign(native.plus.geolocation, {
    getCurrentPosition(_: () => void, failed: () => void) {
      // Android hides the app while it asks.
      native.events.emit('pause')
      native.events.emit('resume')
      engine.answer(failed, { code: 2, message: 'denied' })
    },
  })
  await openPage(page, 'pages/visit/map/customerMap/customerMap')
  await text(page, '同意').tap()
  await expect(page).toHaveURL(/home/)
})

for (const system of ['Android', 'iOS'] as const) {
  test.describe(system, () => {
    test.use({ system })

    test('a sign-in asks an Android phone to be exact, and does without an address that an iPhone can\'t find', async ({ page, baseURL }) => {
      const shop = await newShopOnRoute(baseURL!, '吴桂兰')
      await logIn(page, '吴桂兰')
      const { engine, native } = phoneOf(page)
      /** Whether each request for an exact position asked for the address too. The list of customers asks for neither. */
      const exact = new Set<boolean>()
      Object.assign(native.plus.geolocation, {
        getCurrentPosition(done: () => void, failed: () => void, { enableHighAccuracy, geocode }: PlusGeolocationPositionOptions) {
          if (enableHighAccuracy)
            exact.add(geocode!)
          geocode && system === 'iOS'
            ? engine.answer(failed, { code: -1502, message: '不能获取到位置' })
            : engine.answer(done, { coordsType: 'gcj02', coords: HERE })
        },
      })
      native.rights = { locationAuthorized: 'authorized' }
      await openPage(page, 'pages/visit/customer/list')
      await text(page, shop).tap()
      await tapFoot(page, '签到')
      await expect(text(page, '签退')).toBeVisible()
      expect([...exact]).toEqual(system === 'Android' ? [true] : [])
    })
  })
}
