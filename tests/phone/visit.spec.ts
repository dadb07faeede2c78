import { newShopOnRoute } from '../support/visit'
import { expect, test } from './rig'

const positionAllowed = () => ({ locationAuthorized: 'authorized' }) as UniApp.GetAppAuthorizeSettingResult

test('a visit is signed in, noted and signed out', async ({ phone, baseURL }) => {
  const shop = await newShopOnRoute(baseURL!, '吴桂兰')
  await phone.logIn('吴桂兰')
  await phone.open('/pages/visit/customer/list')
  await phone.see('请同意权限')
  phone.uni.getAppAuthorizeSetting = positionAllowed
  await phone.tap('同意')

  await phone.tap(shop)
  await phone.tapFoot('签到')
  await phone.tap('速记')
  await phone.tap(page => page.getByLabel('添加速记'))
  await phone.fill(page => page.locator('textarea'), '老板周五回来')
  await phone.tap('保存')
  await phone.at('shorthand/list')
  await phone.see('老板周五回来')
  await phone.pressBack()
  await phone.pressBack()
  await phone.tap(shop)
  // The list knows of the visit that is still open, and leads there.
  await phone.tap('确定')
  await phone.tapFoot('签退')
  await phone.pressBack()
  await phone.at('visit/customer/list')
  expect(await phone.text()).toContain(`${shop} 已拜访`)
})

test('a track is handed to the phone\'s own map', async ({ phone }) => {
  const drawn = (what: string) => phone.native.calls.filter(({ name }) => name === `plus.maps.${what}`).length
  await phone.logIn()
  phone.uni.getAppAuthorizeSetting = positionAllowed
  await phone.open('/pages/visit/map/staffMap/selectStaff')
  await phone.tap('李晓明')
  await phone.tapFoot('确定')
  await phone.at('staffMap/staffMap')
  await phone.tap('行动轨迹')
  await expect.poll(() => drawn('Polyline')).toBeGreaterThan(0)
  expect(drawn('Marker')).toBeGreaterThan(0)
})
