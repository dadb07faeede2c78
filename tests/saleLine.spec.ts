import type { Page } from '@playwright/test'
import { expect, logIn, test, top } from './support/app'
import { typeNumber } from './support/records'
import { keyIn } from './support/sale'

/** The value below a label; a gift has labels of its own. */
const cell = (page: Page, label: string) => top(page).locator('.line-cell').filter({ has: page.getByText(label, { exact: true }) }).first()

const fill = (page: Page, label: string, number: string) => typeNumber(cell(page, label), number)

/** Opens the page of goods that are to go on a new bill; it waits for a quantity at once. */
async function chooseGoods(page: Page, name: string, quantity: string) {
  await logIn(page)
  await page.goto('/#/pages/sale/list/list?add=true')
  await top(page).getByText('阳光超市', { exact: true }).tap()
  await top(page).locator('.search-bar input').fill(name)
  await top(page).locator('.goods-row').getByText(name, { exact: true }).first().tap()
  await keyIn(page, quantity)
}

const add = (page: Page) => top(page).getByText('加入已选商品').tap()

const lines = (page: Page) => top(page).locator('.goods-list-item').filter({ visible: true })

test('a chosen line gets another quantity and a gift, and loses the gift again', async ({ page }) => {
  await chooseGoods(page, '清泉天然水', '3')
  await add(page)
  await top(page).getByText('选好了').tap()
  await expect(lines(page)).toHaveCount(1)
  await expect(lines(page)).toContainText('3箱')

  await lines(page).tap()
  await fill(page, '数量', '12')
  await fill(page, '赠送', '6')
  const amount = await cell(page, '销售金额').locator('.sum').textContent()
  await top(page).getByText('保存', { exact: true }).tap()
  await expect(lines(page)).toHaveCount(2)
  await expect(lines(page).first()).toContainText('12箱')
  await expect(lines(page).first()).toContainText(amount!.trim())
  await expect(lines(page).last()).toContainText('6瓶')
  await expect(lines(page).last()).toContainText('赠送')

  // A gift opens with the goods that it came with.
  await lines(page).last().tap()
  await expect(cell(page, '数量')).toContainText('12')
  await fill(page, '赠送', '0')
  await top(page).getByText('保存', { exact: true }).tap()
  await expect(lines(page)).toHaveCount(1)
})

test('what can\'t be taken over stays where it was typed', async ({ page }) => {
  await page.route('**/sys/sort/gen/id*', route => route.abort())
  await chooseGoods(page, '晨露纯牛奶', '-2')
  await add(page)
  await expect(page.locator('uni-toast')).toContainText('请录入批次')

  await fill(page, '数量', '4')
  await add(page)
  await top(page).getByText('知道了').tap()
  await page.unroute('**/sys/sort/gen/id*')
  await expect(cell(page, '数量')).toContainText('4')
  await add(page)
  await expect(top(page).locator('.cart-bar .count')).toHaveText('1')
})

test('a line that was only looked at outlives the editing of goods that come along', async ({ page }) => {
  await chooseGoods(page, '洞庭春浓香白酒', '2')
  await add(page)
  await top(page).getByText('选好了').tap()
  await lines(page).tap()
  await expect(cell(page, '数量')).toContainText('2')
  await top(page).getByRole('button', { name: '返回' }).tap()

  await top(page).getByText('关联商品', { exact: true }).tap()
  await lines(page).filter({ hasText: '江畔年货礼盒' }).tap()
  await cell(page, '备注').locator('textarea').fill('放在最上面')
  await top(page).getByText('保存', { exact: true }).tap()
  await top(page).getByText('确定', { exact: true }).tap()
  await expect(lines(page).filter({ hasText: '洞庭春浓香白酒' })).toHaveCount(1)
  await expect(lines(page).filter({ hasText: '江畔年货礼盒' })).toHaveCount(1)
})
