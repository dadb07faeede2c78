import type { Page } from '@playwright/test'
import { expect, logIn, pressBack, test, text, top } from './support/app'
import { chooseOrder } from './support/order'
import { keyIn, pressKeys, tapFoot } from './support/sale'
import { holdBack } from './support/tenants'

async function openGoods(page: Page, customer = '阳光超市') {
  await page.goto('/#/pages/sale/list/list?add=true')
  await top(page).getByText(customer, { exact: true }).tap()
  await expect(top(page).locator('.goods-row').first()).toBeVisible()
}

/** The first field of the goods that a search finds. */
async function find(page: Page, name: string) {
  await top(page).locator('.search-bar input').fill(name)
  const rows = top(page).locator('.goods-row')
  await expect(rows).toHaveCount(1)
  await expect(rows).toContainText(name)
  return rows.getByRole('textbox').first()
}

test('what is typed outlives searches and the app, and gets onto the bill once', async ({ page }) => {
  await logIn(page)
  await openGoods(page)
  await (await find(page, '100%橙汁')).tap()
  await pressKeys(page, '12')
  await (await find(page, '蜜语果汁')).tap()
  await pressKeys(page, '3')
  await expect(await find(page, '100%橙汁')).toHaveText('12')

  // The app stores what was typed once the typing has paused.
  await page.waitForTimeout(600)
  await page.reload()
  await expect(await find(page, '100%橙汁')).toHaveText('12')

  await top(page).getByText('选好了').evaluate((button: HTMLElement) => {
    button.click()
    button.click()
  })
  await expect(top(page).locator('.goods-list-item')).toHaveText([/100%橙汁.*12瓶/, /蜜语果汁.*3瓶/])
  await page.goBack()
  await expect(top(page).locator('.cart-bar .count')).toHaveText('2')
})

test('a flavour keeps its name when its unit is chosen by hand', async ({ page }) => {
  await logIn(page)
  await openGoods(page)
  await top(page).getByRole('button', { name: '选择口味' }).first().tap()
  await top(page).locator('.total').getByRole('textbox').first().tap()
  await keyIn(page, '1')
  const flavour = top(page).locator('.flavour-row', { hasText: '苹果味' })
  await flavour.locator('.unit').first().tap()
  await top(page).locator('.pub-popup--open').getByText('箱', { exact: true }).tap()
  await flavour.getByRole('textbox').first().tap()
  await keyIn(page, '1')
  await tapFoot(page, '加入已选商品')
  await tapFoot(page, '选好了')
  await expect(top(page).locator('.goods-list-item')).toHaveText(/苹果味.*1箱/)
})

test('a key press draws the field that it is typed into, and nothing else', async ({ page }) => {
  await logIn(page)
  await openGoods(page)
  const field = top(page).getByRole('textbox').nth(4)
  await field.tap()
  await pressKeys(page, '1')
  const drawn = await page.evaluateHandle(() => {
    const places = new Set<Element | null>()
    new MutationObserver(changes => changes.forEach(({ target }) => {
      const element = target instanceof Element ? target : target.parentElement
      if (!element?.closest('.digital-keyboard'))
        places.add(element!.closest('.pub-digital-input'))
    })).observe(document.body, { subtree: true, childList: true, characterData: true, attributes: true })
    return places
  })
  await pressKeys(page, '23')
  await expect(field).toHaveText('123')
  expect(await drawn.evaluate(places => [...places].map(place => place?.textContent))).toEqual(['123'])
})

test('another customer gets his own prices, also for what was only typed', async ({ page }) => {
  await logIn(page)
  await openGoods(page)
  await (await find(page, '清泉桶装水')).tap()
  await keyIn(page, '2')
  await (await find(page, '山涧纯净水')).tap()
  await pressKeys(page, '5')
  await top(page).getByRole('button', { name: '返回' }).tap()
  await top(page).getByText('百姓生活馆', { exact: true }).tap()
  await top(page).getByText('确定', { exact: true }).tap()
  await top(page).getByText('选好了').tap()
  await expect(top(page).locator('.goods-list-item')).toHaveText([/清泉桶装水.*￥9.*2桶.*￥18/, /山涧纯净水.*￥0\.6.*5瓶.*￥3/])
})

test('what is typed for one store of a chain isn\'t bought by another', async ({ page }) => {
  await logIn(page)
  await page.goto('/#/pages/sale/list/list?add=true')
  await chooseOrder(page, '连锁品牌专款')
  const quantity = top(page).locator('.goods-row').getByRole('textbox').first()
  await text(page, '大学城超市一店').tap()
  await quantity.tap()
  await pressKeys(page, '3')
  // The app stores what was typed once the typing has paused.
  await page.waitForTimeout(600)
  await pressBack(page)
  await text(page, '大学城超市二店').tap()
  await text(page, '确定').tap()
  await expect(quantity).toHaveText('录入数量')
})

test('a brand that is tapped before the order has told which ones it pays for stays chosen', async ({ page }) => {
  await logIn(page)
  await page.goto('/#/pages/sale/list/list?add=true')
  await chooseOrder(page, '清泉专项款')
  await top(page).locator('.goods-row').getByRole('textbox').first().tap()
  await keyIn(page, '2')
  await tapFoot(page, '选好了')
  await tapFoot(page, '去下单')
  await tapFoot(page, '保存')
  await tapFoot(page, '修改')

  const order = await holdBack(page, 'sale/order/detail/byid', 1)
  await top(page).getByRole('button', { name: '添加商品' }).tap()
  const brands = top(page).locator('.biz-brand-flat-select').getByRole('checkbox')
  const brand = brands.filter({ hasText: '山涧' })
  await brand.tap()
  await order.release()
  await expect(brands).toHaveCount(2)
  await expect(brand).toBeChecked()
})
