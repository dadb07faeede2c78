import type { Page } from '@playwright/test'
import type { SaleBillRow } from '../src/api/bill'
import type { PurchaseRow } from '../src/api/purchase'
import dayjs from 'dayjs'
import { round, sumBy } from 'es-toolkit'
import { Client } from '../backend/testing/client'
import { STATES } from '../src/bills/core/actions'
import { CATS } from '../src/common/config/bills'
import { expect, logIn, openPage, settled, test, text, top } from './support/app'
import { DOUBLE_TAP, pressKeys } from './support/sale'

const GOODS = 300

/** The goods of the sample data over and over: some have one unit, some three, and so they differ in height. */
async function offerManyGoods(page: Page) {
  await page.route('**/goods/app/sale/list/page**', async (route) => {
    const answer = await (await route.fetch()).json()
    const { records } = answer.result
    answer.result.records = Array.from({ length: GOODS }, (_, index) => {
      const goods = records[index % records.length]
      return { ...goods, id: `${goods.id}-${index}`, goodsId: `${goods.goodsId}-${index}` }
    })
    answer.result.total = GOODS
    await route.fulfill({ json: answer })
  })
}

/** Scrolls, and tells which rows are on the screen two frames later, with their places there. */
function scroll(page: Page, to: { by: number } | { top: number }) {
  return page.evaluate(async (to) => {
    scrollTo(0, 'by' in to ? scrollY + to.by : to.top)
    for (let frame = 0; frame < 3; frame++)
      await new Promise(requestAnimationFrame)
    const rows = [...document.querySelectorAll('.goods-row')].map((row) => {
      const { top, bottom } = row.getBoundingClientRect()
      return { number: Number(row.querySelector('.number')!.textContent), top, bottom }
    })
    return rows.filter(({ top, bottom }) => bottom > 200 && top < 700)
  }, to)
}

test('in a long list of goods nothing jumps, is blank or gets lost', async ({ page }) => {
  await offerManyGoods(page)
  await logIn(page)
  await page.goto('/#/pages/sale/list/list?add=true')
  await top(page).getByText('阳光超市', { exact: true }).tap()
  const field = top(page).locator('.goods-row').first().getByRole('textbox').first()
  await field.tap()
  await pressKeys(page, '7')

  // Switches off scroll anchoring, which the web views of iOS and of older scanners don't have.
  await page.addStyleTag({ content: '* { overflow-anchor: none }' })
  // Jumps down past rows that have never been drawn, and scrolls back up over them.
  let before = await scroll(page, { top: 30_000 })
  for (let step = 0; step < 40; step++) {
    const after = await scroll(page, { by: -150 })
    expect(after[0].top).toBeLessThanOrEqual(200)
    expect(after.at(-1)!.bottom).toBeGreaterThanOrEqual(700)
    for (const { number, top } of after) {
      const row = before.find(row => row.number === number)
      if (row)
        expect(top - row.top).toBeCloseTo(150, 0)
    }
    before = after
  }
  expect(await top(page).locator('.goods-row').count()).toBeLessThan(30)

  expect((await scroll(page, { top: 0 }))[0].number).toBe(1)
  await expect(field).toHaveText('7')
})

test('more goods arrive below those in sight, and the last of them can be brought above the keyboard', async ({ page }) => {
  await logIn(page)
  await page.goto('/#/pages/sale/list/list?add=true')
  await top(page).getByText('阳光超市', { exact: true }).tap()
  const rows = top(page).locator('.goods-row')
  await rows.first().getByRole('textbox').first().tap()
  const more = '**/goods/app/sale/list/page**'
  let answer = () => {}
  const held = new Promise<void>(resolve => answer = resolve)
  await page.route(more, async (route) => {
    await held
    await route.continue()
  })
  const asked = page.waitForRequest(more)
  await scroll(page, { top: 30_000 })
  await asked
  const [last] = (await scroll(page, { top: 30_000 })).slice(-1)
  const bar = (await top(page).locator('.cart-bar .bar').boundingBox())!
  expect(last.bottom).toBeLessThanOrEqual(bar.y)

  const length = await page.evaluate(() => document.documentElement.scrollHeight)
  answer()
  await expect.poll(() => page.evaluate(() => document.documentElement.scrollHeight)).toBeGreaterThan(length + 500)
  const after = await scroll(page, { by: 0 })
  expect(after.find(({ number }) => number === last.number)?.top).toBeCloseTo(last.top, 0)
})

for (const [label, request] of [['车型', 'custom/material/listByDictCode'], ['用户分组', 'getUserGroupList']]) {
  test(`a long list behind ${label} is read once, however far somebody scrolls`, async ({ page }) => {
    let readings = 0
    await page.route(`**/${request}*`, async (route) => {
      readings++
      const response = await route.fetch()
      const body = (await response.text()).replace(/\[(.*)\]/, (_, rows) => `[${Array.from({ length: 20 }).fill(rows)}]`)
      await route.fulfill({ response, body })
    })
    await logIn(page)
    await page.goto('/#/pages/components/biz/index')
    await top(page).locator('.pub-filter-item').getByText(label, { exact: true }).tap()
    const options = top(page).locator('.pub-popup--open .row')
    for (const end of ['last', 'first', 'last'] as const) {
      await options[end]().scrollIntoViewIfNeeded()
      await settled(page)
    }
    expect(await options.count()).toBeGreaterThan(50)
    expect(readings).toBe(1)
  })
}

/** The 15th to the 22nd: a month's sheet also shows some days of the months around it, but none with these numbers. */
async function chooseDaysOfLastMonth(page: Page) {
  const calendar = top(page).locator('.uni-calendar')
  await text(page, '自定义').tap()
  await calendar.locator('.uni-calendar__header-btn-box').first().tap()
  for (const day of ['15', '22']) {
    await page.waitForTimeout(DOUBLE_TAP)
    await calendar.getByText(day, { exact: true }).tap()
  }
  await text(page, '确认').tap()
}

type Row = PurchaseRow & Partial<SaleBillRow>

const SUMMED = [
  {
    what: 'sales',
    list: 'sale/list/list',
    cat: CATS.SALE,
    worth: ({ saleAmount = 0, feeAmount = 0, eraseOddAmount = 0 }: Row) => saleAmount + feeAmount - Number(eraseOddAmount),
  },
  {
    what: 'purchases',
    list: 'purchase/list/index',
    cat: CATS.PURCHASE,
    worth: ({ payableAmount = 0, billCatId }: Row) => billCatId === CATS.PURCHASE_RETURN.id ? -payableAmount : payableAmount,
  },
]

for (const { what, list, cat, worth } of SUMMED) {
  test(`the sums under a list are those of all its ${what}, and of some days of last month once these are chosen`, async ({ page, baseURL }) => {
    const client = await new Client({ request: (path, init) => fetch(baseURL + path, init) }).logIn('王建国')
    const state = STATES.VALID.code
    const { records } = await client.get<{ records: Row[] }>(`${cat.baseUrl}/list/page`, { data: { state }, page: { size: 1000 } })
    const month = dayjs().subtract(1, 'month').format('YYYY-MM')
    const chosen = records.filter(({ createTime = '' }) => createTime >= `${month}-15` && createTime < `${month}-23`)
    const sumOf = (bills: Row[]) => round(sumBy(bills, worth), 2)
    const bar = top(page).locator('.totals-bar')
    const expectSums = (bills: Row[]) => expect(bar).toHaveText(`单据数：${bills.length}笔 单据金额： ¥${sumOf(bills)}`)

    await logIn(page)
    await openPage(page, `pages/${list}?dateRangeKind=90&state=${state}`)
    await expectSums(records)
    await text(page, '不限').tap()
    await chooseDaysOfLastMonth(page)
    await expectSums(chosen)
    await bar.tap()
    await expect(top(page).locator('.figure-rows')).toContainText(`已生效${chosen.length}笔单据金额¥${sumOf(chosen)}退款金额`)
  })
}
