import type { Locator, Page } from '@playwright/test'
import { idOf } from '../../backend/kit/make'
import { CATS } from '../../src/common/config/bills'
import { expect, logIn, loseNetwork, openPage, pathOf, pressBack, restart, settled, test, text, top } from '../support/app'
import { deliveryOn } from '../support/delivery'
import { searchList } from '../support/lists'
import { row } from '../support/records'
import { key, keyIn, openSale, sell, tapFoot, typeOver } from '../support/sale'

// In most of these tests the server gets what is sent first, but its answer is lost: the app can't know whether it was saved.

const sample = (kind: string, remarks: string) => idOf(kind, '东桥食品批发', remarks)
const NEW_SALE = 'pages/sale/list/list?add=true'
const NEW_RETURN = 'pages/sale/list/list?add=true&billCatId=6'

const lines = (page: Page) => top(page).locator('.goods-list-item')
const quantities = (page: Page) => top(page).locator('.goods-row').getByRole('textbox')

async function takeGoods(page: Page, quantity: string) {
  await quantities(page).first().tap()
  await keyIn(page, quantity)
  await tapFoot(page, '选好了')
  await tapFoot(page, '去下单')
}

async function beginSale(page: Page) {
  await openPage(page, NEW_SALE)
  await text(page, '阳光超市').tap()
  await takeGoods(page, '5')
}

async function beginCarSale(page: Page) {
  await openPage(page, `pages/visit/customer/detail?id=${sample('customer', '好邻居便利店')}`)
  await text(page, '车销开单').tap()
  await top(page).getByText('主仓库').first().tap()
  await takeGoods(page, '5')
}

async function changeFirstLine(page: Page, quantity: string) {
  await lines(page).first().tap()
  await typeOver(top(page).locator('.field:not(.disabled)').first(), quantity)
  await tapFoot(page, '保存')
}

/** Changes a new bill, whose lines are on the page below. */
async function changeBelow(page: Page, quantity: string) {
  await pressBack(page)
  await changeFirstLine(page, quantity)
  await tapFoot(page, '去下单')
}

/** Sends what is on the page. The server gets it, but its answer is lost. Returns the id of the bill. */
async function sendInVain(page: Page, path: string, button: string): Promise<string> {
  const restoreNetwork = await loseNetwork(page, path)
  const sent = page.waitForRequest(`**/${path}*`)
  await tapFoot(page, button)
  await text(page, '知道了').tap()
  await settled(page)
  await restoreNetwork()
  return (await sent).postDataJSON().id
}

async function goBackTo(page: Page, ...titles: string[]) {
  for (const title of titles) {
    await pressBack(page)
    await expect(top(page).getByText(title).first()).toBeVisible()
  }
}

interface Resent {
  what: string
  open: (page: Page) => Promise<unknown>
  path: string
  button: string
  change: (page: Page) => Promise<unknown>
  /** What the user is told, if the bill is approved by now and can't be changed any more. */
  told?: string
  /** What is seen in the end. */
  ends: (page: Page) => Promise<unknown>
}

const RESENT: Resent[] = [
  {
    what: 'a new sale from the car',
    open: beginCarSale,
    path: 'bill/sale/save',
    button: '审核',
    change: page => changeBelow(page, '2'),
    told: '您上次提交的销售单已审核，之后的修改没有保存。',
    ends: page => expect(lines(page).first()).toContainText('5瓶'),
  },
  {
    what: 'a saved sale',
    open: page => openSale(page, '买二送一'),
    path: 'bill/sale/save',
    button: '审核',
    change: page => changeFirstLine(page, '7'),
    told: '您上次提交的销售单已审核，之后的修改没有保存。',
    ends: page => expect(lines(page).first()).not.toContainText('7瓶'),
  },
  {
    what: 'a new sale that is only saved',
    open: beginSale,
    path: 'bill/sale/save',
    button: '保存',
    change: page => changeBelow(page, '2'),
    ends: page => expect(lines(page).first()).toContainText('2瓶'),
  },
  {
    what: 'a sale that is corrected at the door',
    async open(page) {
      await openPage(page, `pages/delivery/payBill/payBill?id=${deliveryOn('芙蓉午班线')}`)
      await text(page, '改单').first().tap()
      await changeFirstLine(page, '50')
    },
    path: 'single/payment/modify',
    button: '改单保存',
    change: page => changeFirstLine(page, '60'),
    async ends(page) {
      await text(page, '改单').first().tap()
      await expect(lines(page).first()).toContainText('￥60')
    },
  },
  {
    what: 'a sale that is added at the door',
    async open(page) {
      await openPage(page, `pages/delivery/payBill/payBill?id=${deliveryOn('开福午班线')}`)
      await top(page).getByRole('button', { name: '更多' }).first().tap()
      await text(page, '新增销售').tap()
      await top(page).getByRole('button', { name: '添加商品' }).tap()
      await quantities(page).first().tap()
      await keyIn(page, '6')
      await tapFoot(page, '选好了')
    },
    path: 'single/payment/sale/save',
    button: '审核并引入配送单',
    change: page => changeFirstLine(page, '8'),
    told: '您上次提交的销售单已审核，之后的修改没有保存。',
    async ends(page) {
      await expect(lines(page).first()).toContainText('6瓶')
      await pressBack(page)
      await expect(page).toHaveURL(/delivery\/payBill/)
    },
  },
]

for (const { what, open, path, button, change, told, ends } of RESENT) {
  test(`${what}, changed before it is sent again`, async ({ page }) => {
    await logIn(page)
    await open(page)
    await sendInVain(page, path, button)
    await change(page)
    await tapFoot(page, button)
    if (told) {
      await expect(text(page, told)).toBeVisible()
      await text(page, '查看单据').tap()
    }
    await ends(page)
    await expect(text(page, '知道了')).toBeHidden()
  })
}

/** One page of each kind that asks before it is left, and a field there that isn't empty. */
const CORRECTED: Record<string, { open: (page: Page) => Promise<unknown>, field: (page: Page) => Locator, path: string }> = {
  'a saved sale': {
    open: page => openSale(page, '买二送一'),
    field: page => top(page).locator('textarea').last(),
    path: 'bill/sale/save',
  },
  'a saved transfer': {
    async open(page) {
      await openPage(page, `pages/dispatch/detail/detail?id=${sample('DB', '补车仓的货')}`)
      await tapFoot(page, '修改')
    },
    field: page => row(top(page), '备注').locator('input, textarea'),
    path: 'dispatch/save',
  },
  'a saved advance': {
    open: page => openPage(page, `pages/collection/edit/edit?id=${sample(CATS.ADVANCE_PAYMENT.code, '下月货款')}`),
    field: page => row(top(page), '摘要').locator('input, textarea'),
    path: 'receipts/save',
  },
  'a customer': {
    open: page => openPage(page, `pages/customer/edit/edit?id=${sample('customer', '阳光超市')}`),
    field: page => row(top(page), '联系人').locator('input'),
    path: 'customer/save',
  },
  'the company': {
    open: page => openPage(page, 'pages/system/company/company'),
    field: page => top(page).locator('.form-field').filter({ hasText: '联系人' }).locator('input'),
    path: 'cust/company',
  },
}

for (const [name, { open, field, path }] of Object.entries(CORRECTED)) {
  test(`who puts ${name} back as it was, after a save without an answer, is asked before he leaves`, async ({ page }) => {
    await logIn(page)
    await open(page)
    await expect(field(page)).toHaveValue(/./)
    const loaded = await field(page).inputValue()
    await field(page).fill('改过的')
    await sendInVain(page, path, '保存')
    await field(page).fill(loaded)
    await pressBack(page)
    await expect(text(page, '内容尚未保存，是否离开？')).toBeVisible()
  })
}

test('what was added to a sale after it was approved goes on a new one', async ({ page }) => {
  await logIn(page)
  await beginCarSale(page)
  await sendInVain(page, 'bill/sale/save', '审核')
  await pressBack(page)
  await pressBack(page)
  await quantities(page).nth(1).tap()
  await keyIn(page, '3')
  await tapFoot(page, '选好了')
  await tapFoot(page, '去下单')
  await tapFoot(page, '审核')
  await text(page, '继续录入').tap()
  await tapFoot(page, '审核')
  await expect(lines(page)).toHaveCount(1)
  await expect(lines(page)).toContainText('3')
})

test('a paid sale that has arrived before the app ended keeps its payment', async ({ page }) => {
  await logIn(page)
  await sell(page)
  const restoreNetwork = await loseNetwork(page, 'bill/sale/save')
  await text(page, '入现金账户').tap()
  await text(page, '总部现金').tap()
  await text(page, '全').tap()
  await key(page, '确定').tap()
  await expect(key(page, '确定')).toBeHidden()
  await top(page).locator('.pub-popup').filter({ visible: true }).getByText('确定').tap()
  await text(page, '知道了').waitFor()
  await restoreNetwork()
  await restart(page, NEW_SALE)
  await text(page, '继续').tap()
  await tapFoot(page, '保存')
  await expect(text(page, '销售单详情')).toBeVisible()
  await expect(top(page).getByText('总部现金')).toBeVisible()
})

test('what was added to an arrived sale on its edit page goes on a new one, and nothing is left of the first', async ({ page }) => {
  await logIn(page)
  await beginSale(page)
  await sendInVain(page, 'bill/sale/save', '保存')
  await pressBack(page)
  await changeFirstLine(page, '2')
  // The change is still there after two restarts, though the server doesn't have it yet.
  for (let start = 0; start < 2; start++) {
    await restart(page, NEW_SALE)
    await text(page, '继续').tap()
    await expect(lines(page)).toContainText('2瓶')
  }
  await sendInVain(page, 'bill/sale/save', '审核')
  await text(page, '加商品').tap()
  await quantities(page).nth(1).tap()
  await keyIn(page, '3')
  await tapFoot(page, '选好了')
  await tapFoot(page, '审核')
  await text(page, '继续录入').tap()
  await expect(text(page, '销售单新增')).toBeVisible()
  await tapFoot(page, '保存')
  await expect(text(page, '销售单详情')).toBeVisible()
  await openPage(page, NEW_SALE)
  await expect(text(page, '选择客户')).toBeVisible()
})

async function returnWholeSale(page: Page) {
  await openPage(page, NEW_RETURN)
  await top(page).getByRole('button', { name: '更多' }).tap()
  await text(page, '调入').tap()
  await text(page, '销售单').tap()
  await expect(text(page, '下一步')).toBeVisible()
  await searchList(page, '带赠品，可整单退')
  await top(page).locator('.source-card').tap()
  await expect(top(page).locator('.source-card')).toBeChecked()
  await tapFoot(page, '下一步')
  await text(page, '全选').tap()
  await tapFoot(page, '确定')
  await expect(top(page).locator('.chosen-row')).toHaveCount(3)
  await tapFoot(page, '去下单')
}

test('a return that has arrived stays as it is, whoever backs out of it and begins the next one', async ({ page }) => {
  await logIn(page)
  await returnWholeSale(page)
  const restoreNetwork = await loseNetwork(page, 'return/save')
  await tapFoot(page, '保存')
  await text(page, '知道了').tap()
  await settled(page)
  await goBackTo(page, '已选商品', '全选', '下一步', '选择客户')
  await restoreNetwork()
  await openPage(page, NEW_RETURN)
  await expect(text(page, '您上次提交的单据已保存，是否继续编辑？')).toBeVisible()
  await text(page, '继续').tap()
  await expect(text(page, '销售退货单修改')).toBeVisible()
  await expect(lines(page)).toHaveCount(3)
})

test('a return is still there when the login has ended at its save', async ({ page }) => {
  await logIn(page)
  await returnWholeSale(page)
  await page.route('**/return/save*', route => route.fulfill({ json: { code: '4A01', message: '登录已失效', success: false, result: null } }), { times: 1 })
  await tapFoot(page, '保存')
  await expect(page).toHaveURL(/login/)
  await text(page, '王建国').tap()
  await expect(page).not.toHaveURL(/login/)
  await openPage(page, NEW_RETURN)
  await text(page, '继续').tap()
  await expect(top(page).locator('.chosen-row')).toHaveCount(3)
})

test('an approved sale whose answer was lost is shown after a restart, and not called changed', async ({ page }) => {
  await logIn(page)
  await beginCarSale(page)
  const restoreNetwork = await loseNetwork(page, 'bill/sale/save')
  await tapFoot(page, '审核')
  await text(page, '知道了').waitFor()
  await restoreNetwork()
  await restart(page, `pages/visit/customer/detail?id=${sample('customer', '好邻居便利店')}`)
  await text(page, '车销开单').tap()
  await expect(text(page, '您上次提交的单据已审核，是否查看？')).toBeVisible()
  await text(page, '继续').tap()
  await expect(text(page, '销售单详情')).toBeVisible()
})

test('who looks whether his sale has arrived finds it as it was, and the next customer\'s becomes another', async ({ page }) => {
  await logIn(page)
  await beginSale(page)
  const id = await sendInVain(page, 'bill/sale/save', '保存')
  await goBackTo(page, '已选商品', '选好了', '选择客户')
  await text(page, '红星批发部').tap()
  await text(page, '确定').last().tap()
  await expect(text(page, '选好了')).toBeVisible()
  await settled(page)

  await openPage(page, `pages/sale/detail/detail?billId=${id}`)
  await tapFoot(page, '修改')
  await expect(text(page, '阳光超市')).toBeVisible()
  await tapFoot(page, '保存')
  await expect(text(page, '销售单详情')).toBeVisible()
  await expect(text(page, '阳光超市')).toBeVisible()

  await openPage(page, NEW_SALE)
  await expect(text(page, '您上次提交的单据已保存，之后添加的1种商品没有保存，是否继续录入？')).toBeVisible()
})

/** How the user begins the next return after one whose answer was lost: the pages he goes back to, and his next tap. */
const NEXT_RETURNS: Record<string, { back: string[], on: (page: Page) => Promise<unknown> }> = {
  'begun anew': { back: ['已选商品', '全选', '下一步', '选择客户'], on: page => text(page, '销售单').tap() },
  'ticked in its place': { back: ['已选商品', '全选', '下一步'], on: page => top(page).locator('.source-card').first().tap() },
}

for (const [how, { back, on }] of Object.entries(NEXT_RETURNS)) {
  test(`what comes back of the next sale, ${how}, isn't taken for the return that has arrived, not even after a restart`, async ({ page }) => {
    const takeBack = async (sale: number) => {
      await expect(text(page, '下一步')).toBeVisible()
      await searchList(page, '阳光超市')
      await top(page).locator('.source-card').nth(sale).tap()
      await tapFoot(page, '下一步')
      await top(page).locator('.offer-row').nth(sale).tap()
      await tapFoot(page, '确定')
      await expect(top(page).locator('.chosen-row')).toHaveCount(1)
    }
    await logIn(page)
    await openPage(page, NEW_RETURN)
    await top(page).getByRole('button', { name: '更多' }).tap()
    await text(page, '调入').tap()
    await text(page, '销售单').tap()
    await takeBack(0)
    await tapFoot(page, '去下单')
    await sendInVain(page, 'return/save', '保存')
    await goBackTo(page, ...back)
    await on(page)
    await takeBack(1)
    await restart(page, NEW_RETURN)
    await expect(text(page, '您上次提交的单据已保存，之后添加的1种商品没有保存，是否继续录入？')).toBeVisible()
  })
}

test('nobody can leave a page while it sends', async ({ page }) => {
  await logIn(page)
  await openPage(page, `pages/dispatch/detail/detail?id=${sample('DB', '补车仓的货')}`)
  await tapFoot(page, '修改')
  await settled(page)
  await row(top(page), '备注').locator('input, textarea').fill('周六送')
  let letThrough = () => {}
  await page.route('**/dispatch/save*', async (route) => {
    await new Promise<void>(resolve => letThrough = resolve)
    await route.continue()
  }, { times: 1 })
  const sent = page.waitForRequest('**/dispatch/save*')
  await tapFoot(page, '保存')
  await sent
  await pressBack(page)
  expect(pathOf(page)).toContain('dispatch/add/add')
  letThrough()
  await expect(top(page).getByText('周六送')).toBeVisible()
  expect(pathOf(page)).toContain('dispatch/detail')
})
