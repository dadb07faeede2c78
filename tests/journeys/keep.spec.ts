import type { Locator, Page } from '@playwright/test'
import { idOf } from '../../backend/kit/make'
import { ACTIONS } from '../../src/bills/core/actions'
import { CATS } from '../../src/common/config/bills'
import { backArrow, expect, logIn, openPage, pressBack, restart, settled, stored, test, text, top, walkTo } from '../support/app'
import { deliveryOn } from '../support/delivery'
import { chooseCustomer } from '../support/order'
import { payAllInCash, payCash } from '../support/paying'
import { fill, row, tap, typeNumber } from '../support/records'
import { ALL_SALES, findSale, key, keyIn, tapFoot } from '../support/sale'
import { beginTransfer } from '../support/stock'

const TENANT = '东桥食品批发'
const TEA = '竹影绿茶'
const BARCODE = '6927992030502'

const UNSAVED = '内容尚未保存，是否离开？'

/** In ms: longer than the pause in the typing after which the work is written to the phone. */
const WRITTEN = 700

const more = (page: Page) => top(page).getByRole('button', { name: '更多', exact: true }).tap()
const value = (page: Page, label: string) => row(top(page), label).locator('input, textarea')

test.beforeEach(({ page }) => logIn(page))

/** Kills the app, and starts it again on this page. */
const open = (page: Page, address: string) => restart(page, `pages/${address}`)

async function typeGoods(page: Page, quantity = '3') {
  await top(page).locator('.goods-row').getByRole('textbox').first().tap()
  await keyIn(page, quantity)
}

async function chooseSupplier(page: Page) {
  await tap(page, '湘江饮品有限公司')
  await top(page).getByText('（C01）').tap()
}

const oneLine = (page: Page) => expect(top(page).locator('.cart-bar .count')).toHaveText('1')

/** Types a code as a scanner does. */
async function scan(page: Page) {
  const box = top(page).locator('.entry input')
  await box.fill(BARCODE)
  await box.press('Enter')
}

const kinds = (page: Page, count: number) => expect(top(page).getByText(`盘点商品: ${count}种`)).toBeVisible({ timeout: 30_000 })

interface Work {
  address: string
  /** Goes from the page at `address` to the one on which the user types. */
  enter?: (page: Page) => Promise<unknown>
  type: (page: Page) => Promise<unknown>
  /** What must be there again after the answer 继续. */
  finds: (page: Page) => Promise<unknown>
}

function sold(address: string, customer = '阳光超市'): Work {
  return {
    address,
    type: async (page) => {
      await chooseCustomer(page, customer)
      await typeGoods(page)
    },
    finds: oneLine,
  }
}

function bought(address: string): Work {
  return {
    address,
    type: async (page) => {
      await chooseSupplier(page)
      await typeGoods(page)
    },
    finds: async (page) => {
      await top(page).getByText('已选: 湘江饮品有限公司').tap()
      await oneLine(page)
    },
  }
}

function summed(address: string): Work {
  return {
    address,
    type: page => fill(page, '摘要', '先记一笔'),
    finds: page => expect(value(page, '摘要')).toHaveValue('先记一笔'),
  }
}

const WORK: Record<string, Work> = {
  'a sale': sold('sale/list/list?add=true'),
  'a return': sold(`sale/list/list?add=true&billCatId=${CATS.SALE_RETURN.id}`),
  'an order': sold('saleOrder/list/list?add=true'),
  'a purchase': bought('purchase/list/index?add=true'),
  'a purchase return': bought('purchase/list/index?add=true&return=true'),
  'an advance': summed('collection/edit/edit?originUrl=pages/collection/list/list'),
  'a fee bill': summed('fee/edit/edit?originUrl=pages/fee/list/list'),
  'a receipt': {
    address: 'receipt/selectType/selectType',
    async type(page) {
      await tap(page, '收客户欠款')
      await chooseCustomer(page, '黑石铺超市')
      await tap(page, '全选')
      await tapFoot(page, '确定')
      await tapFoot(page, '下一步')
      await tap(page, '组合结算')
      await payCash(page, '60')
    },
    async finds(page) {
      await tap(page, '收客户欠款')
      await top(page).getByText('已选: 黑石铺超市').tap()
      await tapFoot(page, '确定')
      await tapFoot(page, '下一步')
      await expect(top(page).locator('.section-card').filter({ hasText: '资金账户' })).toContainText(/总部现金.*60/s)
    },
  },
  'capital that somebody pays in': {
    address: 'receipt/selectType/selectType',
    async type(page) {
      await tap(page, '收投入资本')
      await payCash(page, '60')
    },
    async finds(page) {
      await tap(page, '收投入资本')
      await expect(top(page).locator('.section-card').filter({ hasText: '资金账户' })).toContainText(/总部现金.*60/s)
    },
  },
  'capital that nobody has paid in yet': {
    address: 'receipt/selectType/selectType',
    async type(page) {
      await tap(page, '收投入资本')
      await tapFoot(page, '下一步')
      await typeNumber(row(top(page), '实收资本'), '500')
      for (const left of ['结算', '选择收款类型']) {
        await pressBack(page)
        await expect(text(page, left)).toBeVisible()
      }
    },
    async finds(page) {
      await tap(page, '收投入资本')
      await tapFoot(page, '下一步')
      await expect(row(top(page), '实收资本').getByRole('textbox')).toHaveText('500')
    },
  },
  'a transfer': {
    address: 'dispatch/list/list?add=true',
    async type(page) {
      await beginTransfer(page, '主仓库', '城东仓', TEA)
      await top(page).locator('.choosing-row').getByRole('textbox').first().tap()
      await keyIn(page, '2')
      await top(page).locator('.finish').tap()
      await expect(text(page, '调拨单新增')).toBeVisible()
    },
    finds: page => expect(top(page).getByText(TEA)).toBeVisible(),
  },
  'a copied transfer': {
    address: 'dispatch/list/list?add=true',
    async type(page) {
      await open(page, WORK['a changed transfer'].address)
      await more(page)
      await tap(page, '复制')
      await expect(text(page, '调拨单新增')).toBeVisible()
    },
    finds: page => expect(text(page, '调拨单新增')).toBeVisible(),
  },
  'a count': {
    address: 'inventoryCheck/list/index?add=true',
    async type(page) {
      await scan(page)
      await kinds(page, 1)
    },
    finds: page => kinds(page, 1),
  },
  'a profit/loss bill': {
    address: 'inventoryProfitLoss/index?add=true',
    async type(page) {
      await row(top(page), '盘点仓库').tap()
      await settled(page)
      await tap(page, '主仓库')
      await top(page).getByLabel('添加商品').tap()
      await top(page).locator('.choosing-row').first().getByRole('textbox').tap()
      await keyIn(page, '3')
      await top(page).locator('.finish').tap()
      await expect(top(page).locator('.good-card')).toHaveCount(1)
    },
    finds: page => expect(top(page).locator('.good-card')).toHaveCount(1),
  },
  'a changed count': {
    address: `inventoryCheck/add/index?id=${idOf('PD', TENANT, '粮油区')}`,
    async type(page) {
      await kinds(page, 2)
      await scan(page)
      await kinds(page, 3)
    },
    finds: page => kinds(page, 3),
  },
  'a changed transfer': {
    address: `dispatch/detail/detail?id=${idOf('DB', TENANT, '补车仓的货')}`,
    enter: page => tapFoot(page, '修改'),
    type: page => fill(page, '备注', '再加一箱'),
    finds: page => expect(value(page, '备注')).toHaveValue('再加一箱'),
  },
}

for (const [name, { address, enter, type, finds }] of Object.entries(WORK)) {
  test(`${name} outlives the app`, async ({ page }) => {
    await open(page, address)
    await enter?.(page)
    await type(page)
    await page.waitForTimeout(WRITTEN)
    await open(page, address)
    await enter?.(page)
    await expect(top(page).getByText(/^您当前有尚未保存的.*，是否继续编辑？$/)).toBeVisible()
    await tap(page, '继续')
    await finds(page)
  })
}

function fromVisit(button: string): Pick<Work, 'address' | 'enter'> {
  return {
    address: `visit/customer/detail?id=${idOf('customer', TENANT, '好邻居便利店')}`,
    enter: page => tap(page, button),
  }
}

/** Where sales begin. Each sale gets one line more than the one before, so that the test can tell them apart. */
const PLACES: Pick<Work, 'address' | 'enter' | 'type'>[] = [
  { address: 'sale/list/list?add=true', type: page => chooseCustomer(page, '阳光超市') },
  { ...fromVisit('访销开单'), type: async () => {} },
  { ...fromVisit('车销开单'), type: page => top(page).getByText('（C01）').tap() },
  {
    address: `delivery/payBill/payBill?id=${deliveryOn('开福午班线')}`,
    async enter(page) {
      await top(page).locator('.plain-card').nth(1).getByRole('button', { name: '更多' }).tap()
      await tap(page, '新增销售')
    },
    type: page => top(page).getByRole('button', { name: '添加商品' }).tap(),
  },
]

test('sales from the desk, a visit, a car and a delivery leave each other alone, and are all offered again', async ({ page }) => {
  test.slow()
  for (const [more, { address, enter, type }] of PLACES.entries()) {
    await open(page, address)
    await enter?.(page)
    await type(page)
    for (let place = 0; place <= more; place++) {
      await top(page).locator('.goods-row').nth(place).getByRole('textbox').first().tap()
      await keyIn(page, '2')
    }
    if (more === PLACES.length - 1)
      await tapFoot(page, '选好了')
    await page.waitForTimeout(WRITTEN)
  }
  for (const [more, { address, enter }] of PLACES.entries()) {
    await open(page, address)
    await enter?.(page)
    await tap(page, '继续')
    await expect(top(page).locator('.cart-bar .count').or(top(page).locator('.line-row').nth(more))).toBeVisible()
    if (more < PLACES.length - 1)
      await expect(top(page).locator('.cart-bar .count')).toHaveText(String(more + 1))
    else
      await expect(top(page).locator('.line-row')).toHaveCount(more + 1)
  }
})

test('a receipt on a visit stays the visited customer\'s, whoever is looked at for one at the desk', async ({ page }) => {
  const { address, enter } = fromVisit('收款')
  const bills = top(page).locator('.open-bill')
  async function tickFirst() {
    await bills.first().tap()
    await tapFoot(page, '确定')
    await expect(text(page, '已选单据')).toBeVisible()
  }
  await open(page, address)
  await enter!(page)
  await tickFirst()

  await open(page, 'receipt/selectType/selectType')
  await tap(page, '收客户欠款')
  await chooseCustomer(page, '黑石铺超市')
  await expect(bills.first()).toContainText('黑石铺超市')

  await open(page, address)
  await enter!(page)
  await tapFoot(page, '确定')
  await expect(text(page, '已选单据')).toBeVisible()
  await expect(bills).toHaveCount(1)
  await expect(bills).toContainText('好邻居便利店')
})

test('open bills that are ticked before signing in belong to the visit, and nothing stays of those that were only looked at', async ({ page }) => {
  const { address, enter } = fromVisit('收款')
  const bills = top(page).locator('.open-bill')
  await walkTo(page, { latitude: 28.1419, longitude: 112.953642 })
  await open(page, address)
  await enter!(page)
  await bills.first().tap()
  await backArrow(page).tap()

  await tapFoot(page, '签到')
  await expect(text(page, '签退')).toBeVisible()
  await settled(page)
  await enter!(page)
  await expect(top(page).locator('.choice-foot')).toContainText('已选：1笔')
  await tapFoot(page, '确定')
  await tapFoot(page, '下一步')
  await payAllInCash(page)
  const saving = page.waitForRequest('**/bill/receipt/save?*')
  await tapFoot(page, '保存')
  expect((await saving).postDataJSON().dataSourceId).toBeTruthy()
  await expect(text(page, '收款单详情')).toBeVisible()

  await backArrow(page).tap()
  await enter!(page)
  await expect(bills.first()).toBeVisible()
  await backArrow(page).tap()
  await expect(text(page, '签退')).toBeVisible()
  await expect.poll(() => stored(page, 'receipt-formModelvisit')).toBeUndefined()
})

/** Pays in capital, up to the last page. */
async function beginCapital(page: Page) {
  await open(page, 'receipt/selectType/selectType')
  await tap(page, '收投入资本')
  await payCash(page, '60')
  await tapFoot(page, '下一步')
  await expect(text(page, '收款单新增')).toBeVisible()
}

const idOfSaved = async (page: Page) => (await page.waitForRequest('**/bill/receipt/save?*')).postDataJSON().id

test('a new receipt waits while a saved one is corrected', async ({ page }) => {
  await beginCapital(page)
  const saved = idOfSaved(page)
  await tapFoot(page, '保存')
  await expect(text(page, '收款单详情')).toBeVisible()

  await beginCapital(page)
  await open(page, `receipt/edit/edit?type=edit&id=${await saved}&originUrl=pages/receipt/list/list`)
  await fill(page, '摘要', '改过的')
  await tapFoot(page, '保存')
  await expect(text(page, '收款单详情')).toBeVisible()

  await open(page, 'receipt/selectType/selectType')
  await tap(page, '继续')
  await WORK['capital that somebody pays in'].finds(page)
})

test('who saves a receipt on the way to the next one begins that anew', async ({ page }) => {
  await page.route('**/bill/receipt/create*', async (route) => {
    const response = await route.fetch()
    const body = await response.json()
    body.result.tblActions.tbAdd.push(ACTIONS.NEW.code)
    await route.fulfill({ response, json: body })
  })
  await beginCapital(page)
  await fill(page, '摘要', '第一笔')
  const first = idOfSaved(page)
  await more(page)
  await tap(page, '新增')
  await tap(page, '保存')
  await expect(text(page, '选择收款类型')).toBeVisible()
  await tap(page, '收投入资本')
  await payCash(page, '70')
  await tapFoot(page, '下一步')
  const second = idOfSaved(page)
  await tapFoot(page, '保存')
  expect(await second).not.toBe(await first)
})

/** Bills that get more goods. */
const GROWING: Record<string, Pick<Work, 'address' | 'enter'>> = {
  'a saved return': {
    address: ALL_SALES,
    enter: page => findSale(page, '上门取货的费用比货还多'),
  },
  'a sale at a customer\'s door': PLACES.at(-1)!,
  'a saved transfer': WORK['a changed transfer'],
}

for (const [name, { address, enter }] of Object.entries(GROWING)) {
  test(`goods that are typed for ${name} are still there after a back press`, async ({ page }) => {
    const field = (place: number) => top(page).locator('.goods-row, .choosing-row').nth(place).getByRole('textbox').first()
    const count = top(page).locator('.cart-bar .count')
    const addGoods = () => top(page).getByRole('button', { name: '添加商品' }).tap()
    await open(page, address)
    await enter?.(page)
    await addGoods()
    await field(0).tap()
    await keyIn(page, '3')
    const chosen = (await count.textContent())!
    await field(1).tap()
    await key(page, '4').tap()
    await backArrow(page).tap()

    await addGoods()
    await expect(field(1)).toHaveText('4')
    await expect(count).toHaveText(chosen)
  })
}

/** Forms whose content isn't kept on the phone, and a field to change on each. */
const FORMS: Record<string, Pick<Work, 'address' | 'enter'> & { field: (page: Page) => Locator }> = {
  'a saved transfer': { ...WORK['a changed transfer'], field: page => value(page, '备注') },
  'a saved advance': {
    address: `collection/edit/edit?id=${idOf(CATS.ADVANCE_PAYMENT.code, TENANT, '下月货款')}`,
    field: page => value(page, '摘要'),
  },
  'a new cloud printer': { address: 'print/cloud/printer-edit', field: page => value(page, '打印机校验码') },
  'the company': {
    address: 'system/company/company',
    field: page => top(page).locator('.form-field').filter({ hasText: '联系人' }).locator('input'),
  },
}

for (const [name, { address, enter, field }] of Object.entries(FORMS)) {
  test(`who goes back from ${name} is asked once, if he has changed something`, async ({ page }) => {
    async function begin() {
      await openPage(page, `pages/${address}`)
      await enter?.(page)
      await expect(field(page)).toBeVisible({ timeout: 30_000 })
      await settled(page)
    }
    await begin()
    const edited = page.url()
    await pressBack(page)
    await expect(page).not.toHaveURL(edited)

    await begin()
    await field(page).fill('改过的')
    await pressBack(page)
    await expect(text(page, UNSAVED)).toBeVisible()
    await tap(page, '取消')
    await expect(page).toHaveURL(edited)
    await pressBack(page)
    await tap(page, '确定')
    await expect(page).not.toHaveURL(edited)
  })
}

/** Saves what is on the screen, and tells under which id and number. */
async function save(page: Page) {
  const sent = page.waitForRequest(/\/save\?/)
  await tapFoot(page, '保存')
  const { id, billNo } = (await sent).postDataJSON()
  await expect(text(page, '采购单详情')).toBeVisible()
  return { id, billNo }
}

test('a parked copy never overwrites the purchase that was saved meanwhile', async ({ page }) => {
  await open(page, 'purchase/list/index?add=true')
  await chooseSupplier(page)
  await typeGoods(page)
  await tapFoot(page, '选好了')
  await tapFoot(page, '去下单')
  await more(page)
  await tap(page, '暂存')
  await expect(page.getByText('暂存成功')).toBeVisible()
  const first = await save(page)

  await open(page, 'purchase/list/index?add=true')
  await more(page)
  await tap(page, '调入')
  await tap(page, '草稿')
  await top(page).locator('.biz-draft-select .row').first().tap()
  await top(page).getByText('已选: 湘江饮品有限公司').tap()
  await tapFoot(page, '选好了')
  await tapFoot(page, '去下单')
  const second = await save(page)
  expect(second.id).not.toBe(first.id)
  expect(second.billNo).not.toBe(first.billNo)
})

test('an order that was parked is fetched back where its customer is chosen', async ({ page }) => {
  await open(page, 'saleOrder/list/list?add=true')
  await chooseCustomer(page, '阳光超市')
  await typeGoods(page)
  await tapFoot(page, '选好了')
  await tapFoot(page, '去下单')
  await more(page)
  await tap(page, '暂存')
  await expect(page.getByText('暂存成功')).toBeVisible()

  await open(page, 'saleOrder/list/list?add=true')
  await tap(page, '新建')
  await more(page)
  await tap(page, '调入')
  await top(page).locator('.biz-draft-select .row').first().tap()
  await oneLine(page)
})

for (const button of ['保存结算', '生效']) {
  test(`a payment that was handed back to a purchase stays until ${button}`, async ({ page }) => {
    await open(page, `purchase/detail/index?billId=${idOf(CATS.PURCHASE.code, TENANT, '竹影茶业', 51)}`)
    await tap(page, '去结算')
    await payCash(page, '60')
    await tapFoot(page, '确定')
    await expect(text(page, '￥60')).toHaveCount(2)

    const sent = page.waitForRequest(/payment\/save/)
    await tapFoot(page, button)
    expect((await sent).postDataJSON().billPayment).toMatchObject([{ paymentAmount: 60 }])
  })
}
