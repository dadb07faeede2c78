import type { Phone } from './rig'
import { idOf } from '../../backend/kit/make'
import { expect, test } from './rig'

/** She may change prices in the first of her tenants, and not in the second. */
const TWO_TENANTS = '罗玉梅'
const FIRST = '湘江食品配送'
const SECOND = '长青商贸'

const USER = 'sys/user/init'

async function logInto(phone: Phone, user: string, tenant?: string) {
  phone.network.intercept('msg/latest/published', () => Response.json({ success: true, result: null }))
  await phone.start()
  await phone.at('login/login')
  await phone.tap(user)
  if (tenant)
    await phone.tap(tenant)
  await phone.at('home/index')
}

/** Opens the app again with the stored login. */
async function reopen(phone: Phone, prepare: (phone: Phone) => void): Promise<Phone> {
  const reopened = await phone.closeApp()
  reopened.network.intercept('msg/latest/published', () => Response.json({ success: true, result: null }))
  prepare(reopened)
  await reopened.start()
  return reopened
}

/** The server answers what is asked from now on, but nothing arrives before it is let through. */
function holdBack(phone: Phone) {
  let release = () => {}
  const released = new Promise<void>(resolve => release = resolve)
  const pass = phone.network.intercept(USER, async (_, ask) => {
    const response = await ask()
    await released
    return response
  })
  return { pass, release }
}

async function chooseGoods(phone: Phone) {
  await phone.open('/pages/sale/list/list?add=true')
  await phone.tap('阳光超市')
}

async function seesFixedPrice(phone: Phone) {
  await phone.tap(page => page.locator('.goods-row .name'))
  const price = await phone.see(page => page.locator('.line-cell').filter({ has: page.getByText('单价', { exact: true }) }))
  await expect(price.getByRole('textbox')).toBeDisabled()
  expect(await phone.text()).not.toContain('价格选择')
}

async function end(phone: Phone) {
  await phone.stop()
  expect(phone.errors).toEqual([])
}

test('a start without network gives no right', async ({ phone }) => {
  await logInto(phone, TWO_TENANTS, SECOND)
  let isOffline = true
  const reopened = await reopen(phone, ({ network }) => network.intercept('/api/', (_, pass) => {
    if (isOffline)
      throw new Error('no network')
    return pass()
  }))
  await reopened.tap('知道了')
  isOffline = false
  await chooseGoods(reopened)
  await seesFixedPrice(reopened)
  await end(reopened)
})

test('a late answer takes nobody back to the tenant that he has left, and his sale neither', async ({ phone }) => {
  await logInto(phone, TWO_TENANTS, FIRST)
  let user!: ReturnType<typeof holdBack>
  const reopened = await reopen(phone, phone => user = holdBack(phone))
  await expect.poll(() => reopened.network.requests.filter(({ url }) => url.includes(USER)).length).toBe(2)
  user.pass()
  await reopened.tapTab('我的')
  await reopened.tap('账套切换')
  await reopened.tap(SECOND)
  await reopened.at('home/index')

  await chooseGoods(reopened)
  user.release()
  await reopened.tap(page => page.locator('.goods-row').getByRole('textbox'))
  await reopened.keys('1', '2', '确定')
  await reopened.tapFoot('选好了')
  await reopened.tapFoot('去下单')
  await reopened.tapFoot('保存')
  const saved = () => reopened.network.requests.find(({ url }) => url.includes('bill/sale/save'))
  await expect.poll(() => saved()?.headers['X-Tenant-Id']).toBe(idOf('tenant', SECOND))
  await end(reopened)
})

test('a late answer gives nobody the rights of the last user', async ({ phone }) => {
  await logInto(phone, '王建国')
  let user!: ReturnType<typeof holdBack>
  const reopened = await reopen(phone, phone => user = holdBack(phone))
  await expect.poll(() => reopened.network.requests.filter(({ url }) => url.includes(USER)).length).toBe(2)
  user.pass()
  await reopened.tapTab('我的')
  await reopened.tap('退出登录')
  await reopened.tap('确定')
  await reopened.at('login/login')
  await reopened.tap('赵小兵')
  await reopened.at('home/index')
  user.release()
  await reopened.settled()

  await reopened.tapTab('我的')
  await reopened.see(page => page.getByText('赵小兵'))
  expect(await reopened.text()).not.toContain('参数配置')
  await end(reopened)
})
