import type { Phone } from './rig'
import { expect, test } from './rig'

test.use({ system: 'iOS' })

async function chooseGoods(phone: Phone, list: string, party: string) {
  await phone.open(`/pages/${list}?add=true`)
  await phone.tap(party)
  await phone.tap(page => page.locator('.goods-row').getByRole('textbox'))
  await phone.keys('2', '确定')
  await phone.tapFoot('选好了')
  await phone.tapFoot('去下单')
}

async function payInCash(phone: Phone) {
  await phone.tap('入现金账户')
  await phone.tap('总部现金')
}

interface Making { bill: string, shownAt: string, make: (phone: Phone) => Promise<void> }

/** Each begins on the home tab, and ends where the saved bill is shown. */
const MAKINGS: Making[] = [
  {
    bill: 'a sale on account',
    shownAt: 'sale/detail/detail',
    async make(phone) {
      await chooseGoods(phone, 'sale/list/list', '阳光超市')
      await phone.tapFoot('保存')
    },
  },
  {
    bill: 'a sale paid in cash',
    shownAt: 'sale/detail/detail',
    async make(phone) {
      await chooseGoods(phone, 'sale/list/list', '阳光超市')
      await phone.tapFoot('保存并结算')
      await payInCash(phone)
      await phone.tap('全')
      await phone.keys('确定')
      await phone.tap(page => page.locator('.pub-popup').getByText('确定'))
    },
  },
  {
    bill: 'an order',
    shownAt: 'saleOrder/detail/detail',
    async make(phone) {
      await chooseGoods(phone, 'saleOrder/list/list', '阳光超市')
      await phone.tap(page => page.locator('.form-row').filter({ hasText: '预售主题' }))
      await phone.tap('中秋礼盒')
      await phone.tapFoot('保存')
    },
  },
  {
    bill: 'a purchase',
    shownAt: 'purchase/detail/index',
    async make(phone) {
      await phone.open('/pages/purchase/list/index?add=true')
      await phone.tap('湘江饮品有限公司')
      await phone.tap(page => page.getByText('（C01）'))
      await phone.tap(page => page.locator('.goods-row').getByRole('textbox'))
      await phone.keys('5', '确定')
      await phone.tapFoot('选好了')
      await phone.tapFoot('去下单')
      await phone.tapFoot('保存')
    },
  },
  {
    bill: 'a receipt',
    shownAt: 'receipt/info/info',
    async make(phone) {
      await phone.open('/pages/receipt/selectType/selectType')
      await phone.tap('收客户欠款')
      await phone.fill(page => page.locator('.pub-search input'), '侯家塘')
      await phone.page.locator('.pub-search input').press('Enter')
      await phone.tap('侯家塘餐馆')
      await phone.tap(page => page.locator('.choice-foot .all'))
      await phone.tapFoot('确定')
      await phone.tapFoot('下一步')
      await payInCash(phone)
      await phone.tap(page => page.locator('.pub-popup').getByText('确定'))
      await phone.tapFoot('生效')
    },
  },
]

for (const { bill, shownAt, make } of MAKINGS) {
  test(`a swipe back from ${bill} leads past the pages on which it was made`, async ({ phone }) => {
    await phone.logIn()
    await make(phone)
    await phone.at(shownAt)
    await phone.swipeBack()
    await phone.at('home/index')
    expect([...phone.windows.byId.values()].map(({ route }) => route).filter(route => route.endsWith(shownAt))).toEqual([])
  })
}

test('a swipe back closes one page, be it a form, the camera or a plain one', async ({ phone }) => {
  await phone.logIn()
  await chooseGoods(phone, 'sale/list/list', '阳光超市')
  await phone.swipeBack()
  await phone.at('sale/add/goodsList')
  await phone.swipeBack()
  await phone.at('sale/goods/select')
  await phone.tap(page => page.getByRole('button', { name: '扫码' }))
  await phone.at('scan-barcode/index')
  await phone.swipeBack()
  await phone.at('sale/goods/select')
})

test('a swipe back obeys a popup, as the back key does', async ({ phone }) => {
  await phone.logIn()
  await chooseGoods(phone, 'sale/list/list', '阳光超市')
  const { route } = phone
  await phone.tap(page => page.locator('.form-row').filter({ hasText: '仓库' }))
  await phone.swipeBack()
  expect(phone.route).toBe(route)
  await expect(phone.page.locator('.pub-popup--open')).toHaveCount(0)
})
