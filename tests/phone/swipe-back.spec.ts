import type { Page } from '@playwright/test'
import { expect, logIn, openPage, pressBack, test, text, top } from '../support/app'
import { searchList } from '../support/lists'
import { beginBatch, beginReceipt, enterFee, row } from '../support/money'
import { payAllInCash, payCash } from '../support/paying'
import { phoneOf } from '../support/phone/phone'
import { typeNumber } from '../support/records'
import { key, keyIn, sell, tapFoot } from '../support/sale'

test.use({ system: 'iOS' })

async function chooseGoods(page: Page, list: string, party: string) {
  await openPage(page, `pages/${list}add=true`)
  await text(page, party).tap()
  await top(page).locator('.goods-row').getByRole('textbox').first().tap()
  await keyIn(page, '2')
  await tapFoot(page, '选好了')
  await tapFoot(page, '去下单')
}

interface Making { bill: string, shownAs: string, make: (page: Page) => Promise<void> }

/** Each begins on the home tab, and ends where the saved bill is shown. */
const MAKINGS: Making[] = [
  {
    bill: 'a sale on account',
    shownAs: '销售单详情',
    async make(page) {
      await chooseGoods(page, 'sale/list/list?', '阳光超市')
      await tapFoot(page, '保存')
    },
  },
  {
    bill: 'a sale paid in cash',
    shownAs: '销售单详情',
    async make(page) {
      await sell(page)
      await text(page, '入现金账户').tap()
      await text(page, '总部现金').tap()
      await text(page, '全').tap()
      await key(page, '确定').tap()
      await top(page).locator('.pub-popup').getByText('确定').tap()
    },
  },
  {
    bill: 'an order',
    shownAs: '销售订单详情',
    async make(page) {
      await chooseGoods(page, 'saleOrder/list/list?', '阳光超市')
      await row(page, '预售主题').tap()
      await text(page, '中秋礼盒').tap()
      await tapFoot(page, '保存')
    },
  },
  {
    bill: 'a return',
    shownAs: '销售退货单详情',
    async make(page) {
      await chooseGoods(page, 'sale/list/list?billCatId=6&', '阳光超市')
      await tapFoot(page, '保存')
    },
  },
  {
    bill: 'a purchase',
    shownAs: '采购单详情',
    async make(page) {
      await openPage(page, 'pages/purchase/list/index?add=true')
      await text(page, '湘江饮品有限公司').tap()
      await top(page).getByText('（C01）').tap()
      await top(page).locator('.goods-row').getByRole('textbox').first().tap()
      await keyIn(page, '5')
      await tapFoot(page, '选好了')
      await tapFoot(page, '去下单')
      await tapFoot(page, '保存')
    },
  },
  {
    bill: 'a receipt',
    shownAs: '收款单详情',
    async make(page) {
      await beginReceipt(page, '侯家塘餐馆')
      await text(page, '全选').tap()
      await tapFoot(page, '确定')
      await tapFoot(page, '下一步')
      await payAllInCash(page)
      await tapFoot(page, '生效')
    },
  },
  {
    bill: 'an advance',
    shownAs: '预收款单详情',
    async make(page) {
      await openPage(page, 'pages/collection/edit/edit?originUrl=pages/home/index')
      await row(page, '客户').tap()
      await searchList(page, '蓉园酒家')
      await text(page, '蓉园酒家').tap()
      await row(page, '摘要').locator('input').fill('存三百')
      await typeNumber(row(page, '预收金额'), '300')
      await payCash(page, '300')
      await tapFoot(page, '生效')
    },
  },
  {
    bill: 'a fee bill',
    shownAs: '费用单详情',
    async make(page) {
      await enterFee(page)
      await payCash(page, '88')
      await tapFoot(page, '生效')
    },
  },
]

for (const { bill, shownAs, make } of MAKINGS) {
  test(`a swipe back from ${bill} leads past the pages on which it was made`, async ({ page }) => {
    await logIn(page)
    await make(page)
    await expect(text(page, shownAs)).toBeVisible()
    const phone = phoneOf(page)
    const { route } = phone
    await phone.swipeBack()
    await expect(page).toHaveURL(/home\/index/)
    expect([...phone.windows.byId.values()].map(view => view.route)).not.toContain(route)
  })
}

test('a swipe back closes one page, be it a form, the camera or a plain one', async ({ page }) => {
  await logIn(page)
  await chooseGoods(page, 'sale/list/list?', '阳光超市')
  await phoneOf(page).swipeBack()
  await expect(page).toHaveURL(/sale\/add\/goodsList/)
  await phoneOf(page).swipeBack()
  await expect(page).toHaveURL(/sale\/goods\/select/)
  await top(page).getByRole('button', { name: '扫码' }).tap()
  await expect(page).toHaveURL(/scan-barcode\/index/)
  await phoneOf(page).swipeBack()
  await expect(page).toHaveURL(/sale\/goods\/select/)
})

test('a bill that is about to open anew waits for the finger that swipes it away', async ({ page }) => {
  await logIn(page)
  await MAKINGS[0].make(page)
  await tapFoot(page, '审核')
  const phone = phoneOf(page)
  await expect.poll(() => phone.native.toasts).toContain('审核成功')
  await phone.swipeBack(2500)
  await expect(page).toHaveURL(/home\/index/)
  expect(phone.windows.top.route).toBe('pages/home/index')
})

test('a swipe back that comes while a tapped page is opening leaves both where they are', async ({ page }) => {
  await logIn(page)
  await openPage(page, 'pages/customer/list/list')
  const { engine, windows } = phoneOf(page)
  const list = windows.top
  const stack = () => engine.framework.getCurrentPages().length
  const before = stack()
  await top(page).locator('.swipe-rows .card').first().tap()
  // Waits until the framework lists the new page, which it shows only a little later.
  await expect.poll(stack, { intervals: [5] }).toBe(before + 1)
  await list.swipeBack()
  await expect(page).toHaveURL(/customer\/info/)
  await pressBack(page)
  await expect(page).toHaveURL(/customer\/list/)
})

test('the login page can\'t be swiped away, also after a refusal', async ({ page }) => {
  const phone = phoneOf(page)
  await phone.start()
  await expect(page).toHaveURL(/login/)
  const [number, password] = [0, 1].map(place => top(page).locator('input').nth(place))
  await number.fill('13800000000')
  await password.fill('not this one')
  await text(page, '登录').first().tap()
  await text(page, '同意并登录').tap()
  await text(page, '知道了').tap()
  await expect(text(page, '登录').first()).toBeVisible()
  await phone.swipeBack()
  expect(phone.engine.framework.getCurrentPages()).toHaveLength(1)
})

test('a swipe back obeys a popup, as the back key does', async ({ page }) => {
  await logIn(page)
  await chooseGoods(page, 'sale/list/list?', '阳光超市')
  await row(page, '仓库').tap()
  await expect(top(page).locator('.pub-popup--open')).toHaveCount(1)
  await phoneOf(page).swipeBack()
  await expect(top(page).locator('.pub-popup--open')).toHaveCount(0)
  await expect(page).toHaveURL(/sale\/add\/add/)
})

test('a message that leads on can\'t be swiped away', async ({ page }) => {
  await logIn(page)
  await beginBatch(page)
  await tapFoot(page, '直接生效')
  await expect(text(page, '批量收款成功')).toBeVisible()
  await phoneOf(page).swipeBack()
  await text(page, '知道了').tap()
  await expect(page).toHaveURL(/home\/index/)
})
