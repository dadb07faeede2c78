import type { Page, Request } from '@playwright/test'
import type { BillCat } from '../src/common/config/bills'
import { idOf } from '../backend/kit/make'
import { Client } from '../backend/testing/client'
import { CATS } from '../src/common/config/bills'
import { expect, logIn, loseAnswer, loseNetwork, loseRequest, openPage, pressBack, restart, settled, tab, test, text, top } from './support/app'
import { enterFee, row, section } from './support/money'
import { payCash } from './support/paying'
import { sheet, typeNumber } from './support/records'
import * as stockBills from './support/resent-stock'
import { DOUBLE_TAP, keyIn, openSale, tapFoot, typeOver } from './support/sale'
import '../backend/app'

// Whatever gets lost on the way, and whoever saves the bill in between: the server has what the page shows, or the user is told.

interface Kind {
  cat: BillCat
  /** Who logs in; 王建国 when left out. */
  user?: string
  /** The page that begins a new bill. */
  start: string
  /** Fills in the new bill, from the page `start` on to the one that saves it. */
  enter: (page: Page) => Promise<unknown>
  /** Changes one figure, a quantity or an amount, of the new bill or of a saved one on its edit page. */
  correct: (page: Page, figure: string, isNew?: boolean) => Promise<unknown>
  /** The same figure on the stored bill. */
  figure: (stored: Stored) => unknown
  /** The button that puts it into effect while it is corrected. */
  closing?: string
}

/** What is read of a stored bill, whatever its kind. */
interface Stored {
  billDetail: { unitQuantity: unknown }[]
  receivableAmount?: unknown
  advanceReceiptsAmount?: unknown
  reimburseAmount?: unknown
}

function trade(cat: BillCat, start: string, party: string, closing?: string): Kind {
  return {
    cat,
    start,
    async enter(page) {
      await text(page, party).tap()
      if ([CATS.PURCHASE, CATS.PURCHASE_RETURN].includes(cat))
        await top(page).getByText('（C01）').tap()
      await top(page).locator('.goods-row').getByRole('textbox').first().tap()
      await keyIn(page, '5')
      await tapFoot(page, '选好了')
      await tapFoot(page, '去下单')
    },
    async correct(page, figure, isNew) {
      if (isNew)
        await pressBack(page)
      await top(page).locator('.goods-list-item .quantity').tap()
      await typeOver(top(page).locator('.field:not(.disabled)').first(), figure)
      await tapFoot(page, '保存')
      if (isNew)
        await tapFoot(page, '去下单')
    },
    figure: ({ billDetail: [line] }) => line.unitQuantity,
    closing,
  }
}

const order = trade(CATS.SALE_ORDER, 'pages/saleOrder/list/list?add=true', '阳光超市', '生效')

function stock(cat: BillCat, { start, add }: typeof stockBills.COUNT, closing?: string): Kind {
  return {
    cat,
    user: stockBills.OWNER,
    start,
    enter: page => add(page, stockBills.FIRST, true),
    async correct(page, figure) {
      await top(page).getByText(stockBills.FIRST).tap()
      await typeOver(top(page).getByRole('textbox').first(), figure)
      await top(page).locator('.pub-suspend').getByText(/^确[定认]$/).tap()
    },
    figure: ({ billDetail: [line] }) => line.unitQuantity,
    closing,
  }
}

const cash = (page: Page) => section(page, '资金账户').getByRole('textbox').first()

const KINDS: Kind[] = [
  trade(CATS.SALE, 'pages/sale/list/list?add=true', '阳光超市', '审核'),
  trade(CATS.SALE_RETURN, 'pages/sale/list/list?add=true&billCatId=6', '阳光超市'),
  {
    ...order,
    async enter(page) {
      await order.enter(page)
      await row(page, '预售主题').tap()
      await text(page, '年货节').tap()
    },
  },
  trade(CATS.PURCHASE, 'pages/purchase/list/index?add=true', '湘江饮品有限公司', '生效'),
  trade(CATS.PURCHASE_RETURN, 'pages/purchase/list/index?add=true&return=true', '湘江饮品有限公司'),
  stock(CATS.DISPATCH, stockBills.TRANSFER, '发货'),
  stock(CATS.INVENTORY, stockBills.COUNT),
  stock(CATS.INVENTORY_PROFIT_LOSS, stockBills.PROFIT_LOSS),
  {
    cat: CATS.RECEIPT,
    start: 'pages/receipt/selectType/selectType',
    async enter(page) {
      await text(page, '收投入资本').tap()
      await payCash(page, '5')
      await tapFoot(page, '下一步')
    },
    async correct(page, figure, isNew) {
      await (isNew ? pressBack(page) : text(page, '修改').tap())
      await typeOver(cash(page), figure)
      await tapFoot(page, isNew ? '下一步' : '确定')
      if (!isNew)
        await typeOver(row(page, '实收资本').getByRole('textbox'), figure)
    },
    figure: ({ receivableAmount }) => receivableAmount,
    closing: '生效',
  },
  {
    cat: CATS.ADVANCE_PAYMENT,
    start: 'pages/collection/edit/edit?originUrl=pages/collection/list/list',
    async enter(page) {
      await row(page, '客户').tap()
      await text(page, '阳光超市').tap()
      await row(page, '摘要').locator('input').fill('预存')
      await typeNumber(row(page, '预收金额'), '5')
      await payCash(page, '5')
    },
    async correct(page, figure) {
      await typeOver(row(page, '预收金额').getByRole('textbox'), figure)
      await typeOver(cash(page), figure)
    },
    figure: ({ advanceReceiptsAmount }) => advanceReceiptsAmount,
    closing: '生效',
  },
  {
    cat: CATS.FEE_EXPENSE,
    start: 'pages/fee/edit/edit?originUrl=pages/fee/list/list',
    async enter(page) {
      await enterFee(page)
      await payCash(page, '88')
    },
    async correct(page, figure) {
      await top(page).locator('.swipe-rows').getByText('差旅费').tap()
      await typeOver(row(page, '金额').getByRole('textbox').first(), figure)
      await top(page).locator('.pub-modal').getByText('确定').tap()
      await typeOver(cash(page), figure)
    },
    figure: ({ reimburseAmount }) => reimburseAmount,
    closing: '生效',
  },
]

/** The address of a page that shows a stored bill. */
const IS_STORED = /\/(?:detail|info)\b/

const pathOf = ({ cat }: Kind) => `${cat.baseUrl.slice(1)}/save`

/** Logs in on a second phone, for what a colleague does meanwhile. */
function logInBeside(baseURL: string, user?: string) {
  const client = new Client({ request: (path, init) => fetch(baseURL + path, init) })
  return user ? client.logIn(user, stockBills.TENANT) : client.logIn('王建国')
}

async function beside(baseURL: string, { cat, user, figure }: Kind) {
  const client = await logInBeside(baseURL, user)
  const read = (id: string) => client.get<Stored>(`${cat.baseUrl}/detail/byid?id=${id}`)
  return {
    figureOf: async (id: string) => Number(figure(await read(id))),
    addRemark: async (id: string) => client.get(`${cat.baseUrl}/save?tradeActionKind=20&ignoreError=true`, { ...await read(id), remarks: '周六送' }),
  }
}

/** Answers the id of the bill that is sent. */
async function send(page: Page, kind: Kind, button = '保存'): Promise<string> {
  const sent = page.waitForRequest(`**/${pathOf(kind)}?*`)
  await tapFoot(page, button)
  return (await sent).postDataJSON().id
}

async function readMessage(page: Page) {
  await text(page, '知道了').tap()
  await settled(page)
}

async function begin(page: Page, { user, start, enter }: Kind) {
  await logIn(page, user)
  await openPage(page, start)
  await enter(page)
}

async function openSaved(page: Page, kind: Kind): Promise<string> {
  await begin(page, kind)
  const id = await send(page, kind)
  await tapFoot(page, '修改')
  await settled(page)
  return id
}

/** Holds requests back. After the returned function is called, the next request follows them to the server, and its answer is lost. */
async function holdRequests(page: Page, path: string) {
  const held: Request[] = []
  await page.route(`**/${path}?*`, (route) => {
    held.push(route.request())
    return route.abort()
  })
  return async () => {
    await page.unroute(`**/${path}?*`)
    await page.route(`**/${path}?*`, async (route) => {
      for (const request of held)
        await page.request.fetch(request)
      await route.fetch()
      await route.abort()
    }, { times: 1 })
  }
}

function otherwise(value: unknown, name = ''): unknown {
  if (Array.isArray(value))
    return value.map(entry => otherwise(entry))
  if (typeof value === 'object' && value !== null)
    return { ...Object.fromEntries(Object.entries(value).map(([name, field]) => [name, otherwise(field, name)])), version: 3 }
  if (typeof value === 'number' && /amount|price|quantity/i.test(name))
    return Number.isInteger(value) ? value.toFixed(2) : String(value)
  return value === '' ? null : value
}

/** The server writes figures as "5.00" and empty fields as null, and has fields that the app doesn't know. */
async function writeOtherwise(page: Page) {
  await page.route(/\/(?:byid|save)\?/, async (route) => {
    const response = await route.fetch()
    const { result, ...rest } = await response.json()
    await route.fulfill({ response, json: { ...rest, result: otherwise(result) } })
  })
}

for (const kind of KINDS) {
  const { cat: { name, code }, start, correct, closing } = kind
  const what = `${name} (${code})`

  test(`${what}: a correction is lost, and a colleague has saved a remark meanwhile`, async ({ page, baseURL }) => {
    const colleague = await beside(baseURL!, kind)
    const id = await openSaved(page, kind)
    await correct(page, '7')
    await colleague.addRemark(id)
    await loseRequest(page, pathOf(kind))
    await tapFoot(page, '保存')
    await expect(page).toHaveURL(IS_STORED)
    expect(await colleague.figureOf(id)).toBe(7)
  })

  test(`${what}: the first save arrives unheard, its correction is lost, and the app is killed`, async ({ page, baseURL }) => {
    const { figureOf } = await beside(baseURL!, kind)
    await begin(page, kind)
    const restoreNetwork = await loseNetwork(page, pathOf(kind))
    const id = await send(page, kind)
    await readMessage(page)
    await restoreNetwork()
    await correct(page, '7', true)
    await page.route(`**/${pathOf(kind)}?*`, route => route.abort())
    await send(page, kind)
    await readMessage(page)
    expect(await figureOf(id)).not.toBe(7)
    await page.unroute(`**/${pathOf(kind)}?*`)
    await restart(page, start)
    await text(page, '继续').tap()
    await tapFoot(page, '保存')
    await expect(page).toHaveURL(IS_STORED)
    expect(await figureOf(id)).toBe(7)
  })

  test(`${what}: nobody is asked about one that was opened by mistake, nor about changes when he has made none`, async ({ page }) => {
    await logIn(page, kind.user)
    await openPage(page, start)
    await settled(page)
    await pressBack(page)
    await openPage(page, start)
    await kind.enter(page)
    const restoreNetwork = await loseNetwork(page, pathOf(kind))
    await send(page, kind)
    await readMessage(page)
    await restoreNetwork()
    await restart(page, start)
    await text(page, '继续').tap()
    await text(page, '保存').waitFor()
    await settled(page)
    await pressBack(page)
    await expect(tab(page, '首页')).toBeVisible()
  })

  if (!closing)
    continue

  test(`${what}: it takes effect as it was before its correction, since both requests arrive late`, async ({ page, baseURL }) => {
    const { figureOf } = await beside(baseURL!, kind)
    const id = await openSaved(page, kind)
    await correct(page, '6')
    const letThrough = await holdRequests(page, pathOf(kind))
    await tapFoot(page, closing)
    await readMessage(page)
    await correct(page, '7')
    await letThrough()
    await tapFoot(page, closing)
    await expect(top(page).getByText('之后的修改没有保存。')).toBeVisible()
    expect(await figureOf(id)).toBe(6)
  })

  test(`${what}: a server that writes the same in another way raises no question`, async ({ page, baseURL }) => {
    const { figureOf } = await beside(baseURL!, kind)
    await writeOtherwise(page)
    const id = await openSaved(page, kind)
    await pressBack(page)
    await tapFoot(page, '修改')
    await settled(page)
    await correct(page, '7')
    await loseAnswer(page, pathOf(kind))
    await tapFoot(page, closing)
    await expect(page).toHaveURL(IS_STORED)
    expect(await figureOf(id)).toBe(7)
  })
}

test('a payment that was to take effect with a purchase isn\'t taken for booked, since a colleague was quicker', async ({ page, baseURL }) => {
  const id = idOf(CATS.PURCHASE.code, '东桥食品批发', '竹影茶业', 51)
  const colleague = await logInBeside(baseURL!)
  await logIn(page)
  await openPage(page, `pages/purchase/detail/index?billId=${id}`)
  await text(page, '去结算').tap()
  await payCash(page, '60')
  await tapFoot(page, '确定')
  await expect(text(page, '￥60')).toHaveCount(2)
  await colleague.get('bill/purchase/active', [{ billId: id, billCatId: CATS.PURCHASE.id }])
  await loseRequest(page, 'purchase/payment/save')
  await tapFoot(page, '生效')
  await expect(text(page, '您上次提交的采购单已生效，内容可能有出入，请核对。')).toBeVisible()
})

test('an order whose quantity is typed back to what it was has nothing to save', async ({ page }) => {
  const ordered = KINDS.find(({ cat }) => cat === CATS.SALE_ORDER)!
  await openSaved(page, ordered)
  await ordered.correct(page, '6')
  await ordered.correct(page, '5')
  await settled(page)
  await pressBack(page)
  await expect(page).toHaveURL(IS_STORED)
})

async function chooseDay(page: Page, day: string) {
  await row(page, '业务日期').tap()
  await sheet(page).locator('.days', { has: page.locator('.selected') }).getByText(day, { exact: true }).tap()
  await page.waitForTimeout(DOUBLE_TAP)
  await sheet(page).getByText('确定', { exact: true }).tap()
}

test('who lets a sale take effect at another date than the first time hears at which it has', async ({ page }) => {
  await logIn(page)
  await openSale(page, '审核后付了一半')
  await text(page, '单据编号').tap()
  await chooseDay(page, '11')
  const restoreNetwork = await loseNetwork(page, 'bill/sale/active')
  await tapFoot(page, '生效')
  await readMessage(page)
  await restoreNetwork()
  await chooseDay(page, '12')
  await tapFoot(page, '生效')
  await expect(top(page).getByText(/已生效，业务日期为\d{4}-\d\d-11 .*，请核对。/)).toBeVisible()
})
