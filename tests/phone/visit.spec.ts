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
