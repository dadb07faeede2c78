import type { Page } from '@playwright/test'
import { awake, expect, logIn, openPage, restart, test, top } from '../support/app'
import { fillGoods, setTwoUnits } from '../support/goods'
import { cards, choose, fill, row, search, sheet, tap, typeNumber } from '../support/records'
import { tapFoot, typeOver } from '../support/sale'
import { swipeLeft } from '../support/thumb'

async function readMessage(page: Page) {
  await expect(page).toHaveURL(/pages\/message/)
  await top(page).getByText(/^(知道了|确定)$/).tap()
  await expect(page).not.toHaveURL(/pages\/message/)
}

test('a new shop is sold new goods, at the price just entered less its discount', { tag: '@iPhone' }, async ({ page }) => {
  const [shop, tea] = ['新开小店', '新到绿茶']
  await logIn(page)
  await openPage(page, 'pages/sale/list/list?add=true')
  await top(page).getByLabel(/^新增/).tap()
  await fill(page, '客户名称', shop)
  await tap(page, '结算')
  await typeNumber(row(top(page), '折扣率'), '90')
  await tap(page, '保存')
  await expect(row(top(page), '所属片区')).toContainText('请选择所属片区')
  await choose(page, '所属片区', '望城片区')
  await tap(page, '保存')

  await top(page).getByLabel('新增商品').tap()
  await tap(page, '价格管理')
  await expect(row(top(page), '单位')).toContainText('请填写单位信息')
  await fillGoods(page, tea)
  await setTwoUnits(page)
  await tap(page, '价格管理')
  await top(page).getByLabel('批发价 箱').tap()
  await typeNumber(row(sheet(page), '箱'), '100.5')
  await expect(row(sheet(page), '瓶')).toContainText('8.375')
  await sheet(page).getByText('确定').tap()
  await expect(top(page).getByLabel('团购价 箱')).toHaveText('95.48')
  await tap(page, '保存')

  await expect(page).toHaveURL(/goods\/select/)
  await top(page).locator('.search-bar input').fill(tea)
  await typeNumber(top(page).locator('.goods-row').filter({ hasText: tea }).locator('.quantity-line').filter({ hasText: '/箱' }).first(), '1')
  await tapFoot(page, '选好了')
  await tapFoot(page, '去下单')
  await expect(top(page).getByText(shop)).toBeVisible()
  await expect(top(page).locator('.due')).toContainText('90.45')
})

test('a bad network loses nothing that was typed, adds no customer twice, and saves no empty form', async ({ page }) => {
  const shop = '断网小店'
  await logIn(page)
  await page.route('**/customer/create**', route => route.abort(), { times: 1 })
  await page.route('**/customer/save**', route => route.fetch().then(() => route.abort()), { times: 1 })
  await openPage(page, 'pages/customer/list/list')
  await top(page).getByLabel('新增').tap()
  await readMessage(page)
  await fill(page, '客户名称', shop)
  await choose(page, '所属片区', '望城片区')
  await top(page).locator('.pub-navbar').getByText('联系人').tap()
  await fill(page, '电话1', '0731-1')
  await tap(page, '保存')

  await expect(page).toHaveURL(/customer\/info/)
  await expect(row(top(page), '客户名称')).toContainText(shop)
  await page.route('**/customer/getone**', route => route.abort(), { times: 1 })
  await tap(page, '修改')
  await readMessage(page)
  await expect(top(page).getByText('保存', { exact: true })).toHaveCount(0)
  await top(page).getByLabel('返回').tap()
  await expect(page).toHaveURL(/customer\/info/)
  await top(page).getByLabel('返回').tap()

  await search(page, shop)
  await expect(cards(page)).toHaveCount(1)
  await awake(page)
  await swipeLeft(page, cards(page).first())
  await tap(page, '删除')
  await tap(page, '确定')
  await expect(top(page).getByText('共 0 条')).toBeVisible()
})

test('a salesman changes the address of a customer and nothing else', async ({ page }) => {
  await logIn(page, '李晓明')
  await tap(page, '东桥食品批发')
  await expect(page).not.toHaveURL(/tenant/)
  await openPage(page, 'pages/customer/list/list')
  await search(page, '望城优选')
  await cards(page).filter({ hasText: '望城优选' }).first().tap()
  await tap(page, '修改')
  await expect(row(top(page), '客户名称').locator('textarea')).toBeDisabled()
  const address = '雷锋大道'
  await fill(page, '地址', address)
  await tap(page, '保存')
  await expect(page).toHaveURL(/customer\/info/)
  await expect(row(top(page), '地址')).toContainText(address)
})

test('a new chain gets a store and lets it go again', async ({ page }) => {
  const chain = '连锁&%'
  await logIn(page)
  await openPage(page, 'pages/chainCustomers/list/chainCustomersList/list')
  await top(page).getByLabel('新增').tap()
  await fill(page, '名称', chain)
  await fill(page, '联系电话', '073185001000')
  await choose(page, '结算方式', '账期')
  await tap(page, '保存')
  await expect(page).toHaveURL(/chainCustomers\/info/)
  await expect(row(top(page), '联系电话')).toContainText('073185001000')
  await expect(row(top(page), '账期天数')).toContainText('30')

  await tap(page, '查看门店')
  await expect(top(page).locator('.title-bar')).toContainText(chain)
  await tap(page, '添加')
  await top(page).getByLabel(/^新增/).tap()
  await fill(page, '客户名称', '新门店')
  await choose(page, '所属片区', '望城片区')
  await tap(page, '保存')
  await expect(cards(page)).toHaveText(/新门店/)
  await top(page).getByLabel('返回').tap()
  await expect(row(top(page), '门店数量')).toContainText('1')

  await tap(page, '查看门店')
  await cards(page).waitFor()
  await awake(page)
  await swipeLeft(page, cards(page))
  await tap(page, '移除')
  await tap(page, '确定')
  await expect(top(page).getByText('共 0 条')).toBeVisible()
})

test('goods with a new brand get flavours, which are priced together', async ({ page }) => {
  const [tea, brand] = ['多味茶', '新牌']
  await logIn(page)
  await openPage(page, 'pages/good/list/list')
  await top(page).getByLabel('新增').tap()
  await fillGoods(page, tea)
  await row(top(page), '品牌').tap()
  await sheet(page).getByLabel('新增').tap()
  await fill(page, '品牌名称', brand)
  await tap(page, '保存')
  await expect(row(top(page), '品牌')).toContainText(brand)

  await top(page).getByRole('switch', { name: '开启多口味' }).tap()
  await expect(page).toHaveURL(/modal/)
  await tap(page, '确定')
  await setTwoUnits(page)
  await tap(page, '口味信息')
  for (const name of ['柠檬', '茉莉']) {
    await tap(page, '添加口味')
    await top(page).locator('.pub-modal input').filter({ visible: true }).fill(name)
    await tap(page, '确定')
    await expect(row(top(page), '口味名称').last().locator('textarea')).toHaveValue(name)
  }
  await row(top(page), '重量(kg)').first().tap()
  await typeNumber(row(top(page), '箱').last(), '6')
  await tap(page, '确认')
  await expect(row(top(page), '重量(kg)').first()).toContainText(/瓶:\s0.5\s+;\s+箱:\s6/)

  await tap(page, '价格管理')
  await top(page).getByLabel('批发价 瓶').first().tap()
  await expect(page).toHaveURL(/subGoodsPricePage/)
  await typeNumber(top(page).locator('.pub-digital-input').first(), '2')
  await tap(page, '确认')
  await expect(top(page).getByLabel('批发价 箱')).toHaveText(['24', '24'])
  await tap(page, '保存')

  await cards(page).filter({ hasText: tea }).filter({ hasText: brand }).tap()
  await tap(page, '价格管理')
  await expect(top(page).locator('.price-table').filter({ hasText: '茉莉' })).toContainText(/餐饮价\s*2.1\s*25.2/)
})

test('stored goods get another price and a bigger case, as the next sale offers them, and are deleted', async ({ page }) => {
  const oranges = '甜山蜜橘'
  async function findGoods() {
    await restart(page, 'pages/good/list/list')
    await cards(page).first().waitFor()
    await search(page, oranges)
  }

  await logIn(page)
  await findGoods()
  await cards(page).filter({ hasText: oranges }).tap()
  await tap(page, '修改')
  await row(top(page), '单位').tap()
  await choose(page, '大单位', '件')
  await typeOver(row(sheet(page), '换算关系').getByRole('textbox'), '5')
  await sheet(page).getByText('确定').tap()
  await tap(page, '价格管理')
  await top(page).getByLabel('批发价 千克').tap()
  await typeOver(row(sheet(page), '千克').getByRole('textbox'), '6')
  await sheet(page).getByText('确定').tap()
  await tap(page, '保存')
  await expect(row(top(page), '单位')).toContainText('1件=5千克')

  await openPage(page, 'pages/sale/list/list?add=true')
  await tap(page, '百姓生活馆')
  await top(page).locator('.search-bar input').fill(oranges)
  await expect(top(page).locator('.goods-row', { hasText: oranges })).toHaveText(/￥6\s*\/千克.*￥30\s*\/件/)

  await findGoods()
  await expect(cards(page)).toHaveCount(1)
  await swipeLeft(page, cards(page))
  await tap(page, '删除')
  await tap(page, '确定')
  await expect(top(page).getByText('共 0 条')).toBeVisible()
  await findGoods()
  await expect(top(page).getByText('共 0 条')).toBeVisible()
})
