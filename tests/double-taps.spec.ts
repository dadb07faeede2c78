import type { Page } from '@playwright/test'
import { idOf } from '../backend/kit/make'
import { expect, logIn, settled, tab, test, text, top } from './support/app'
import { keyIn, sell } from './support/sale'
import { KIT } from './support/showcase'
import { tapTwice } from './support/thumb'

test.beforeEach(async ({ page }) => {
  await page.clock.install()
  await logIn(page)
})

test('two taps on the back arrow close one page', async ({ page }) => {
  await page.goto('/#/pages/components/index')
  await top(page).getByText('UNI组件').tap()
  await expect(page).toHaveURL(/uni\/index/)
  await tapTwice(page, page.locator('.uni-page-head-btn').first(), top(page).getByText('业务组件'))
  await expect(page).toHaveURL(/components\/index/)
})

test('the second tap on a button at the foot does not reach the tab below', async ({ page }) => {
  await tab(page, '我的').tap()
  await top(page).getByText('参数配置').tap()
  await tapTwice(page, top(page).getByText('取消', { exact: true }), tab(page, '我的'))
  await expect(page).toHaveURL(/mine\/index/)
})

/** Lists whose rows can be removed: how to open the list, its rows, and the label of the button that removes one. */
const REMOVALS: { what: string, open: (page: Page) => Promise<unknown>, rows: string, mark: RegExp }[] = [
  {
    what: 'a parked bill',
    async open(page) {
      let parked = ['1', '2', '3', '4'].map(cacheKey => ({ cacheKey, createTime: `2024-05-0${cacheKey} 09:00` }))
      await page.route('**/bill/sale/cache/list*', route => route.fulfill({ json: { success: true, result: parked } }))
      await page.route('**/bill/sale/cache/delete/**', (route) => {
        const gone = new URL(route.request().url()).searchParams.get('cacheKey')
        parked = parked.filter(({ cacheKey }) => cacheKey !== gone)
        return route.fulfill({ json: { success: true, result: null } })
      })
      await page.goto('/#/pages/sale/list/list?add=true')
      await top(page).getByRole('button', { name: '更多' }).tap()
      await text(page, '调入').tap()
      await text(page, '草稿').tap()
    },
    rows: '.biz-draft-select .row',
    mark: /删除草稿/,
  },
  {
    what: 'a chosen customer',
    async open(page) {
      const list = ['甲', '乙', '丙', '丁'].map((name, index) => ({ id: String(index + 1), name }))
      const params = encodeURIComponent(encodeURIComponent(JSON.stringify({ multiple: true, list })))
      await page.goto(`/#/pages/components/customer/index?params=${params}`)
      await top(page).getByText('已选:').tap()
    },
    rows: '.pub-popup--open .name',
    mark: /移除/,
  },
  {
    what: 'a common function',
    open: page => page.goto('/#/pages/mine/func'),
    rows: '.common-apps .cell',
    mark: /移除/,
  },
  {
    what: 'a picture',
    async open(page) {
      await page.goto(KIT)
      const strip = top(page).getByRole('region', { name: '默认用法', exact: true }).filter({ hasText: '添加图片' })
      const [chooser] = await Promise.all([page.waitForEvent('filechooser'), strip.getByText('添加图片').tap()])
      await chooser.setFiles(Array.from({ length: 4 }, () => 'src/static/img/face.png'))
      await expect(strip.locator('.picture')).toHaveCount(4)
    },
    rows: '.strip .picture:has(.remove)',
    mark: /删除/,
  },
  {
    what: 'an account of a mixed payment',
    async open(page) {
      await sell(page)
      await text(page, '组合结算').tap()
      for (let added = 0; added < 3; added++) {
        await top(page).getByLabel('添加资金账户').tap()
        await settled(page)
      }
    },
    rows: '.section-card .row',
    mark: /移除资金账户/,
  },
  {
    what: 'a line of the editor',
    async open(page) {
      await page.goto('/#/pages/sale/list/list?add=true')
      await text(page, '阳光超市').tap()
      await top(page).locator('.goods-row .name').first().tap()
      await keyIn(page, '1')
      for (let added = 0; added < 2; added++) {
        await text(page, '添加').tap()
        await keyIn(page, '1')
      }
    },
    rows: '.line-row',
    mark: /删除/,
  },
]

for (const { what, open, rows, mark } of REMOVALS) {
  test(`two taps take away one: ${what}`, async ({ page }) => {
    await open(page)
    const all = top(page).locator(rows).filter({ has: page.getByRole('button', { name: mark }) })
    await expect(all.nth(2)).toBeAttached()
    await settled(page)
    const count = await all.count()
    await tapTwice(page, all.first().getByRole('button', { name: mark }), all.first())
    await expect(all).toHaveCount(count - 1)
  })
}

test('two taps on 更多 leave its menu open', async ({ page }) => {
  await page.goto('/#/pages/sale/list/list?add=true')
  await tapTwice(page, top(page).getByRole('button', { name: '更多' }), top(page).locator('.pub-more-action'))
  await expect(top(page).locator('.pub-more-action')).toBeVisible()
})

test('two taps on 自定义 leave its calendar open', async ({ page }) => {
  await page.goto('/#/pages/report/saleRanking/index')
  await tapTwice(page, text(page, '自定义'), text(page, '确认'))
  await expect(text(page, '确认')).toBeVisible()
})

test('two taps on 确定 of a route leave the month plan as it is', async ({ page }) => {
  const saves: string[] = []
  page.on('request', request => request.url().includes('save/visit') && saves.push(request.url()))
  await page.goto(`/#/pages/visit/saleManager/editVisitPlan?employeeId=${idOf('employee', '东桥食品批发', '吴桂兰')}`)
  await top(page).locator('.route[role=button]').last().tap()
  const popup = top(page).locator('.pub-popup--open')
  await popup.getByText('休息').tap()
  await tapTwice(page, popup.getByText('确定'), top(page).locator('.pub-suspend').getByText('确定'))
  await expect(page).toHaveURL(/editVisitPlan/)
  expect(saves).toEqual([])
})
