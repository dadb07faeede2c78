import type { Page } from '@playwright/test'
import { expect, logIn, openPage, settled, test, text, top } from '../support/app'
import { bottleCode, scan } from '../support/barcodes'
import { many } from '../support/lists'
import { phoneOf } from '../support/phone/phone'
import { row } from '../support/records'
import { DOUBLE_TAP } from '../support/sale'
import { becomeHandheld } from '../support/stock'
import { swipeLeft } from '../support/thumb'

/** A flick of the thumb: the page has moved on long before the script hears of it. */
async function flick(page: Page, by: number) {
  await top(page).evaluate(async (_, by) => {
    for (let frame = 0; frame < 10; frame++) {
      scrollBy(0, by / 10)
      await new Promise(requestAnimationFrame)
    }
  }, by)
  await settled(page)
}

/** How many rows the page holds, and those in sight with their places. They fill the screen. */
async function rows(page: Page, kind: string) {
  const all = await top(page).locator(kind).evaluateAll(rows => rows.map((row) => {
    const { top, bottom } = row.getBoundingClientRect()
    return { text: row.textContent!, top, bottom }
  }))
  const seen = all.filter(({ top, bottom }) => bottom > 200 && top < 700)
  expect(seen[0].top).toBeLessThan(220)
  expect(seen.at(-1)!.bottom).toBeGreaterThan(680)
  return { drawn: all.length, seen }
}

/** Scrolls on in steps, after each of which whatever is still in sight has moved by just as much. */
async function creep(page: Page, kind: string, step: number, steps: number) {
  let before = await rows(page, kind)
  for (let done = 0; done < steps; done++) {
    await flick(page, step)
    const after = await rows(page, kind)
    const both = after.seen.flatMap(row => before.seen.filter(({ text }) => text === row.text).map(({ top }) => row.top - top))
    expect(both).not.toEqual([])
    for (const moved of both)
      expect(moved).toBeCloseTo(-step, 0)
    before = after
  }
}

function answerMany(page: Page, path: string, count: number) {
  return page.route(`**/${path}*`, async route => route.fulfill({ json: many(await (await route.fetch()).json(), count) }))
}

for (const system of ['Android', 'iOS'] as const) {
  test.describe(system, () => {
    test.use({ system })

    test('flicks lead to the last row of a list', async ({ page }) => {
      await logIn(page)
      await openPage(page, 'pages/customer/list/list')
      await expect(async () => {
        await flick(page, 5000)
        expect(await text(page, '没有更多数据了').count()).toBe(1)
      }).toPass({ timeout: 40_000 })
      await flick(page, 5000)
      const { seen } = await rows(page, '.swipe-rows .card')
      expect(seen.at(-1)!.text).toMatch(/^68/)
    })

    test('in a long list of goods nothing jumps, neither below one that has grown nor after a leap', async ({ page }) => {
      await answerMany(page, 'goods/app/sale/list/page', 300)
      await logIn(page)
      await openPage(page, 'pages/sale/list/list?add=true')
      await text(page, '阳光超市').tap()

      await top(page).locator('.goods-row').nth(1).evaluate(row => row.style.paddingBottom = '90px')
      await creep(page, '.goods-row', 300, 8)
      await flick(page, 30_000)
      await creep(page, '.goods-row', -300, 12)
      await flick(page, -60_000)
      const { seen, drawn } = await rows(page, '.goods-row')
      expect(seen[0].text).toMatch(/^1清泉/)
      expect(drawn).toBeLessThan(20)
    })
  })
}

test('the script is not told of each frame of a scroll', async ({ page }) => {
  await logIn(page)
  await openPage(page, 'pages/customer/list/list')
  const heard: string[] = []
  phoneOf(page).native.events.on('plusMessage', ({ data }: { data: { args: { type: string } } }) => heard.push(data.args.type))
  await flick(page, 300)
  expect(heard).not.toContain('onPageScroll')
})

test('a selector holds only the rows near the screen', async ({ page }) => {
  await answerMany(page, 'customer/listPage', 2000)
  await logIn(page)
  await openPage(page, 'pages/components/customer/index')
  for (let flicks = 0; flicks < 5; flicks++) {
    await flick(page, 1000)
    expect((await rows(page, '.selector-row')).drawn).toBeLessThan(40)
  }
  await flick(page, 300_000)
  const { seen, drawn } = await rows(page, '.selector-row')
  expect(drawn).toBeLessThan(40)
  expect(seen.at(-1)!.bottom).toBeLessThan(844)
})

for (const { what, path, opens, rows, search, found } of [
  { what: 'a customer', path: 'pages/sale/list/list?add=true', rows: '.selector-row', search: '红星', found: '红星批发部' },
  { what: 'a brand', path: 'pages/good/addEdit/addEdit', opens: '品牌', rows: '.pub-popup--open .pub-selector .row', search: '小', found: '小奶桶' },
]) {
  test(`a tap on ${what} is not taken for one on what a search is just bringing to that place`, async ({ page }) => {
    await logIn(page)
    await openPage(page, path)
    if (opens)
      await row(top(page), opens).tap()
    const list = top(page).locator(rows)
    await list.first().waitFor()
    await settled(page)

    const { held, letGo } = phoneOf(page).windows.top.holdBack()
    await top(page).locator('.pub-search input').last().fill(search)
    await expect.poll(() => held.join()).toContain(found)
    await list.first().tap()
    await settled(page)
    letGo()
    await expect(list.first()).toContainText(found)
  })
}

test('two quick taps on 删除 remove one line', async ({ page }) => {
  await logIn(page, '蒋芳')
  await becomeHandheld(page)
  await openPage(page, 'pages/inventoryCheck/add/index')
  for (const number of [901, 902, 903])
    await scan(page, bottleCode(number))
  const lines = top(page).locator('.goods-card')
  await expect(lines).toHaveCount(3)
  await settled(page)
  await swipeLeft(page, lines.first())
  await settled(page)

  const { letGo } = phoneOf(page).windows.top.holdBack()
  const remove = text(page, '删除').first()
  await remove.tap()
  await settled(page)
  await remove.tap()
  await settled(page)
  letGo()
  await settled(page)
  await expect(lines).toHaveCount(2)
})

for (const { what, path, opens, rows, remove } of [
  { what: 'a batch', path: 'pages/components/biz/index', opens: '批次', rows: '.batch', remove: '.uni-swipe_button' },
  { what: 'a share of a fee', path: 'pages/purchase/settlement/fright/stevedoring', rows: '.share', remove: '[role=button][aria-label^=移除]' },
]) {
  test(`two quick taps remove ${what} that has just been typed, and not the next one`, async ({ page }) => {
    await logIn(page)
    await openPage(page, path)
    if (opens)
      await top(page).getByRole('button', { name: opens, exact: true }).tap()
    const typed = top(page).locator(rows)
    await typed.first().waitFor()
    while (await typed.count() < 4) {
      await page.waitForTimeout(DOUBLE_TAP)
      await text(page, '添加').tap()
      await settled(page)
    }
    const count = await typed.count()
    if (opens)
      await swipeLeft(page, typed.nth(1))
    await settled(page)

    const { letGo } = phoneOf(page).windows.top.holdBack()
    const { x, y, width, height } = (await typed.nth(1).locator(remove).last().boundingBox())!
    const tap = () => page.touchscreen.tap(x + width / 2, y + height / 2)
    await tap()
    await tap()
    await settled(page)
    letGo()
    await expect(typed).toHaveCount(count - 1)
  })
}
