import { idOf } from '../backend/kit/make'
import { CATS } from '../src/common/config/bills'
import { expect, logIn, openPage, pressBack, settled, tab, test, text, top } from './support/app'
import { deliveryOn } from './support/delivery'
import { fillGoods, setTwoUnits } from './support/goods'
import { cards, fill, row, tap } from './support/records'
import { tapFoot } from './support/sale'

const sample = (kind: string, remarks: string) => idOf(kind, '东桥食品批发', remarks)

/** Steps after which the page reads its bill again. */
const STEPS = [
  { what: 'a saved advance', address: `collection/info/info?strictMode=false&id=${sample(CATS.ADVANCE_PAYMENT.code, '下月货款')}`, button: '生效', next: '取消生效' },
  { what: 'a saved transfer', address: `dispatch/detail/detail?id=${sample('DB', '补车仓的货')}`, button: '发货', next: '收货' },
  { what: 'a picking task', address: `picking/mine/detail?id=${idOf('picking task', sample('sale', '拣货：整散合拣'), 2)}`, button: '开始拣货', next: '拣货完成' },
]

for (const { what, address, button, next } of STEPS) {
  test(`${what} that has moved on doesn't offer the same step again when it can't be read`, async ({ page }) => {
    await logIn(page)
    const reading = page.waitForRequest(request => request.url().includes(address.split('id=')[1]))
    await openPage(page, `pages/${address}`)
    const { pathname } = new URL((await reading).url())
    await text(page, button).waitFor()
    await settled(page)

    await page.route(`**${pathname}*`, route => route.abort(), { times: 1 })
    await tapFoot(page, button)
    await text(page, '知道了').tap()
    await expect(top(page).locator('.pub-suspend').getByText(button, { exact: true })).toBeHidden()
    const again = text(page, '刷新')
    if (await again.isVisible())
      await again.tap()
    await expect(text(page, next)).toBeVisible()
  })
}

test('what a delivery has brought in is no 0 while nobody knows it', async ({ page }) => {
  await logIn(page)
  await page.route('**/delivery/detail/stats*', route => route.abort(), { times: 1 })
  await openPage(page, `pages/delivery/statistics/statistics?id=${deliveryOn('芙蓉午班线')}`)
  await text(page, '知道了').tap()
  await expect(text(page, '数据没有取到，请重试')).toBeVisible()
  await expect(top(page)).not.toContainText('¥0')
  await text(page, '刷新').tap()
  await expect(text(page, '收现款明细')).toBeVisible()
})

/** What is opened from a list, and the request that its page needs. */
const OPENED = [
  { what: 'a sale', list: '销售单', path: 'bill/sale/detail/byid' },
  { what: 'a new customer', list: '客户', button: '新增', path: 'customer/create' },
]

for (const { what, list, button, path } of OPENED) {
  test(`${what} that can't be had, or doesn't come, keeps nobody from his list`, async ({ page }) => {
    await logIn(page)
    await tab(page, '应用').tap()
    await text(page, list).last().tap()
    const card = cards(page).first()
    const opener = button ? top(page).getByLabel(button, { exact: true }) : card
    await card.waitFor()
    await settled(page)

    await page.route(`**/${path}*`, route => route.abort(), { times: 1 })
    await opener.tap()
    await text(page, '知道了').tap()
    await pressBack(page)
    await card.tap({ trial: true })

    const asked = page.waitForRequest(`**/${path}*`)
    await page.route(`**/${path}*`, () => {})
    await opener.tap()
    await asked
    await pressBack(page)
    await card.tap({ trial: true })
  })
}

test('goods that become a flavour before the types of price can be read keep their prices', async ({ page }) => {
  await logIn(page)
  await page.route('**/goods/price/type/list*', route => route.abort(), { times: 1 })
  await openPage(page, 'pages/good/addEdit/addEdit')
  await text(page, '知道了').tap()
  await fillGoods(page, '多味水')
  await fill(page, '编号', 'D100')
  await top(page).getByRole('switch', { name: '开启多口味' }).tap()
  await tap(page, '确定')
  await setTwoUnits(page, 24)
  await tap(page, '口味信息')
  await tap(page, '选择已有商品')
  await tap(page, '清泉天然水')
  await expect(row(top(page), '口味名称').locator('textarea')).toHaveValue('清泉天然水')
  const saved = page.waitForRequest('**/goods/save*')
  await tap(page, '保存')
  const [{ priceList }] = (await saved).postDataJSON().subGoodsList
  expect(priceList.find(({ fixedPricetypeId }: { fixedPricetypeId: string }) => fixedPricetypeId === '3').price).toBeGreaterThan(0)
})
