import type { Page } from '@playwright/test'
import type { Page as Found } from '../../backend/kit/records'
import type { StockBill } from '../../src/api/stockModel'
import { Client } from '../../backend/testing/client'
import { expect, logIn, loseNetwork, openPage, pressBack, restart, settled, text, top } from './app'
import { bottleCode } from './barcodes'
import { searchList } from './lists'
import { DOUBLE_TAP, keyIn, tapFoot } from './sale'
import { beginTransfer } from './stock'
import '../../backend/app'

export const OWNER = '蒋芳'
export const TENANT = '万全百货仓储'

/** There is plenty of both in store. */
export const [FIRST, ADDED] = ['日用百货923号', '日用百货924号']

interface Kind {
  name: string
  /** The beginning of its requests' paths. */
  api: string
  /** The page that begins a new one. */
  start: string
  add: (page: Page, goods: string, isFirst: boolean) => Promise<unknown>
}

async function typeQuantity(page: Page) {
  await top(page).locator('.choosing-row').getByRole('textbox').tap()
  await keyIn(page, '1')
  await top(page).locator('.finish').tap()
}

async function addGoods(page: Page, goods: string) {
  await top(page).getByLabel('添加商品').tap()
  await top(page).locator('.choosing-row').first().waitFor()
  await searchList(page, goods)
  await typeQuantity(page)
}

export const TRANSFER: Kind = {
  name: '调拨单',
  api: 'bill/dispatch',
  start: 'pages/dispatch/list/list?add=true',
  async add(page, goods, isFirst) {
    if (!isFirst)
      return addGoods(page, goods)
    await beginTransfer(page, '主仓库', '城东仓', goods)
    await typeQuantity(page)
  },
}

export const COUNT: Kind = {
  name: '盘点单',
  api: 'bill/inventory',
  start: 'pages/inventoryCheck/list/index?add=true',
  async add(page, goods) {
    await top(page).locator('.entry input').tap()
    await page.keyboard.type(bottleCode(Number(/\d+/.exec(goods))))
    await page.keyboard.press('Enter')
  },
}

export const PROFIT_LOSS: Kind = {
  name: '盘点盈亏单',
  api: 'bill/inventory/profit/loss',
  start: 'pages/inventoryProfitLoss/index?add=true',
  add: addGoods,
}

/** How the entry of a bill is ended. */
export interface End {
  kind: Kind
  button: string
  /** The path of the request whose answer is lost. */
  path: string
  /** What has become of the bill, if it can't be changed any more. */
  state?: string
  /** The user has saved the bill before, and is now changing it. */
  isSaved?: boolean
}

/** What the user does between the two tries; if undefined, he just taps again. */
export const PAUSES = {
  'on the same page': undefined,
  'after another page': async (page: Page, { start }: Kind) => {
    await pressBack(page)
    await openPage(page, start)
  },
  'after a restart': (page: Page, { start }: Kind) => restart(page, start),
}

/** The bills that the server gets from now on, each by its goods. */
async function watchBills(baseURL: string, { api }: Kind) {
  const client = await new Client({ request: (path, init) => fetch(baseURL + path, init) }).logIn(OWNER, TENANT)
  const list = async () => (await client.get<Found<StockBill>>(`${api}/list/page`, { data: {}, page: { current: 1, size: 100 } })).records
  const before = new Set((await list()).map(({ billId }) => billId))
  return async () => {
    const fresh = (await list()).filter(({ billId }) => !before.has(billId))
    const bills = await Promise.all(fresh.map(({ billId }) => client.get<StockBill>(`${api}/detail/byid?id=${billId}`)))
    return bills.map(({ billDetail }) => billDetail.map(({ name }) => name).join()).sort()
  }
}

const shows = (page: Page, goods: string, isShown = true) => expect(top(page).getByText(goods)).toHaveCount(isShown ? 1 : 0)

/** Sends a bill whose answer is lost, and reads the message while there is no network. */
export async function loseFirstTry(page: Page, baseURL: string, { kind, button, path, isSaved }: End) {
  const bills = await watchBills(baseURL, kind)
  await logIn(page, OWNER)
  await openPage(page, kind.start)
  await kind.add(page, FIRST, true)
  await shows(page, FIRST)
  if (isSaved) {
    await tapFoot(page, '保存')
    await tapFoot(page, '修改')
    await shows(page, FIRST)
  }
  const restoreNetwork = await loseNetwork(page, path)
  await tapFoot(page, button)
  await text(page, '知道了').tap()
  await settled(page)
  await restoreNetwork()
  return bills
}

export async function sendUnchanged(page: Page, baseURL: string, end: End) {
  const bills = await loseFirstTry(page, baseURL, end)
  await tapFoot(page, end.button)
  await expect(page).toHaveURL(/detail|comparison/)
  expect(await bills()).toEqual([FIRST])
}

/** Goods that are added after the first try end up on the same bill. If that can't be changed any more, the user is offered a new one. */
export async function sendWithMore(page: Page, baseURL: string, end: End, when: keyof typeof PAUSES) {
  const { kind, button, state, isSaved } = end
  const pause = PAUSES[when]
  const bills = await loseFirstTry(page, baseURL, end)
  await kind.add(page, ADDED, false)
  await shows(page, ADDED)
  await page.waitForTimeout(DOUBLE_TAP)
  await (pause ? pause(page, kind) : tapFoot(page, button))
  if (pause || state) {
    const question = pause
      ? `您上次提交的单据${state ? `${state}，之后添加的1种商品没有保存，是否继续录入？` : '已保存，之后的修改没有保存，是否继续编辑？'}`
      : `您上次提交的${kind.name}${state}，之后的修改没有保存。是否将之后添加的1种商品录入新的${kind.name}？`
    await expect(text(page, question)).toBeVisible()
    await text(page, pause ? '继续' : '继续录入').tap()
    await shows(page, FIRST, !state)
    await shows(page, ADDED)
    await tapFoot(page, state && isSaved ? '保存' : button)
  }
  await expect.poll(bills).toEqual(state ? [FIRST, ADDED] : [`${FIRST},${ADDED}`])
  await expect(page).toHaveURL(/detail/)
}

/** A bill that was sent, then emptied and filled with other goods, is corrected: no second one comes of it. */
export async function sendOther(page: Page, baseURL: string, end: End) {
  const { kind, button } = end
  const bills = await loseFirstTry(page, baseURL, end)
  await text(page, '清空').tap()
  await text(page, '确定').tap()
  await kind.add(page, ADDED, false)
  await shows(page, ADDED)
  await tapFoot(page, button)
  await expect.poll(bills).toEqual([ADDED])
}
