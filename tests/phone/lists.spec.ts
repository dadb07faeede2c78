import type { Phone } from './rig'
import { many } from '../support/lists'
import { expect, test } from './rig'

/** A flick of the thumb: the page has moved on long before the script hears of it. */
async function flick(phone: Phone, by: number) {
  await phone.page.evaluate(async (by) => {
    for (let frame = 0; frame < 10; frame++) {
      scrollBy(0, by / 10)
      await new Promise(requestAnimationFrame)
    }
  }, by)
  await phone.settled()
}

/** How many rows the page holds, and those in sight with their places. They fill the screen. */
async function rows(phone: Phone, kind: string) {
  const all = await phone.page.locator(kind).evaluateAll(rows => rows.map((row) => {
    const { top, bottom } = row.getBoundingClientRect()
    return { text: row.textContent!, top, bottom }
  }))
  const seen = all.filter(({ top, bottom }) => bottom > 200 && top < 700)
  expect(seen[0].top).toBeLessThan(220)
  expect(seen.at(-1)!.bottom).toBeGreaterThan(680)
  return { drawn: all.length, seen }
}

/** Scrolls on in steps, after each of which whatever is still in sight has moved by just as much. */
async function creep(phone: Phone, kind: string, step: number, steps: number) {
  let before = await rows(phone, kind)
  for (let done = 0; done < steps; done++) {
    await flick(phone, step)
    const after = await rows(phone, kind)
    const both = after.seen.flatMap(row => before.seen.filter(({ text }) => text === row.text).map(({ top }) => row.top - top))
    expect(both).not.toEqual([])
    for (const moved of both)
      expect(moved).toBeCloseTo(-step, 0)
    before = after
  }
}

for (const system of ['Android', 'iOS'] as const) {
  test.describe(system, () => {
    test.use({ system })

    test('flicks lead to the last row of a list', async ({ phone }) => {
      await phone.logIn()
      await phone.open('/pages/customer/list/list')
      await expect(async () => {
        await flick(phone, 5000)
        expect(await phone.text()).toContain('没有更多数据了')
      }).toPass({ timeout: 40_000 })
      await flick(phone, 5000)
      const { seen } = await rows(phone, '.swipe-rows .card')
      expect(seen.at(-1)!.text).toMatch(/^68/)
    })

    test('in a long list of goods nothing jumps, neither below one that has grown nor after a leap', async ({ phone }) => {
      phone.network.intercept('goods/app/sale/list/page', async (_, pass) => Response.json(many(await (await pass()).json(), 300)))
      await phone.logIn()
      await phone.tap('开销售单')
      await phone.tap('阳光超市')

      await phone.page.locator('.goods-row').nth(1).evaluate(row => row.style.paddingBottom = '90px')
      await creep(phone, '.goods-row', 300, 8)
      await flick(phone, 30_000)
      await creep(phone, '.goods-row', -300, 12)
      await flick(phone, -60_000)
      const { seen, drawn } = await rows(phone, '.goods-row')
      expect(seen[0].text).toMatch(/^1清泉/)
      expect(drawn).toBeLessThan(20)
    })
  })
}

test('a selector holds only the rows near the screen', async ({ phone }) => {
  phone.network.intercept('customer/listPage', async (_, pass) => Response.json(many(await (await pass()).json(), 2000)))
  await phone.logIn()
  await phone.open('/pages/components/customer/index')
  for (let flicks = 0; flicks < 5; flicks++) {
    await flick(phone, 1000)
    expect((await rows(phone, '.selector-row')).drawn).toBeLessThan(40)
  }
  await flick(phone, 300_000)
  const { seen, drawn } = await rows(phone, '.selector-row')
  expect(drawn).toBeLessThan(40)
  expect(seen.at(-1)!.bottom).toBeLessThan(844)
})
