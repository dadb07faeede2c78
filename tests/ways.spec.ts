import type { Page } from '@playwright/test'
import { menuFor } from '../backend/system/menu'
import { rightsOfRole } from '../backend/system/rights'
import { expect, logIn, settled, tab, test, text, top } from './support/app'

/** By these words a function's page is known. One that isn't named here only has to open. */
const WORDS: Record<string, Record<string, string | undefined>> = {
  开单: {
    销售订单: '选择客户',
    销售单: '选择客户',
    销售退货单: '选择客户',
    采购单: '选择供应商',
    采购退货单: '选择供应商',
    调拨单: '调拨单新增',
    盘点单: '盘点单新增',
    盘点盈亏单: '盘点盈亏新增',
    收款单: '选择收款类型',
    批量收款: '可快速扫码添加单据',
    预收款: '预收款单新增',
    费用报销单: '费用单新增',
  },
  查单: {
    销售订单: '销售订单列表',
    销售单: '销售单列表',
    采购单: '采购单列表',
    调拨单: '调拨单列表',
    盘点单: '盘点单列表',
    盘点盈亏单: '盘点盈亏单列表',
    收款单: '收款单列表',
    预收款: '预收款单列表',
    费用报销单: '费用单',
  },
  仓配: { 库存查询: '不显示0库存商品', 配送单: '配送单', 我的配送: '我的配送单', 拣货任务: '待分配', 我的拣货: '我的拣货任务' },
  拜访: {
    客户拜访: '客户拜访',
    我的规划: '我的拜访规划',
    我的记录: '我的拜访记录',
    我的速记: '完结',
    拜访规划: '规划',
    拜访记录: '业务员拜访记录',
    客户地图: '客户地图',
    员工地图: '选择员工',
  },
  报表: {
    数据看板: '销售数据',
    销售统计: '按商品',
    销售排行: '销售排行',
    提成统计: '提成统计表',
    客户对账: '客户对账',
    客户预警: '客户分析预警',
    回款统计: '业务员回款统计',
    费用统计: '费用名称',
    经营利润: '利润(元)',
  },
  资料: { 商品: '商品列表', 客户: '客户列表', 连锁客户: '连锁客户列表', 部门员工: '部门员工列表', 操作员: '操作员列表', 商城用户: '用户管理' },
  办公: { 待办事项: '待办事项', 参数配置: '销售设置', 商城分享: '长按二维码可以保存到相册' },
}

/** These begin alike, with their party; only the goods page that they lead on to tells them apart. */
const GOODS_PAGES: Record<string, string | undefined> = {
  '开单/销售订单': '/pages/saleOrder/goods/select',
  '开单/销售单': '/pages/sale/goods/select',
  '开单/销售退货单': '/pages/sale/return/goodsSelect',
  '开单/采购单': '/pages/purchase/goods/select',
  '开单/采购退货单': '/pages/purchaseReturn/goods/select',
}

test.use({ permissions: ['geolocation'], geolocation: { latitude: 28.1975, longitude: 112.977 } })

async function returnTo(page: Page, address: RegExp) {
  await page.goBack()
  await expect(page).toHaveURL(address)
}

for (const { name: group, children: [{ children: functions }] } of menuFor(rightsOfRole('manager'))) {
  test(`every function of ${group} opens its page`, async ({ page }) => {
    test.slow()
    await logIn(page)
    await tab(page, '应用').tap()
    const tiles = top(page).locator('.group').filter({ has: page.locator('.name').getByText(group, { exact: true }) }).locator('.tile')
    await expect(tiles).toHaveText(functions.map(({ name }) => name))

    for (const [index, { name }] of functions.entries()) {
      const words = WORDS[group]?.[name]
      await test.step(name, async () => {
        await tiles.nth(index).tap()
        await expect(page).not.toHaveURL(/pages\/app$/)
        if (words)
          await expect(text(page, words).first()).toBeVisible()
        await settled(page)
        await expect(page).not.toHaveURL(/pages\/(?:message|modal)/)
        expect(decodeURIComponent(decodeURIComponent(page.url()))).toContain(GOODS_PAGES[`${group}/${name}`] ?? '/pages/')
        await returnTo(page, /pages\/app$/)
      })
    }
  })
}

/** By the list's own total, or by its cards where it shows none. */
async function countListed(page: Page): Promise<number> {
  const total = /(?:单据数：|共)\s*(\d+)\s*[笔条]/.exec(await top(page).textContent() ?? '')
  return total ? Number(total[1]) : top(page).locator('.swipe-rows .card, .revisit-card').count()
}

test('every to-do opens a list of just as many', async ({ page }) => {
  test.slow()
  await logIn(page)
  await top(page).getByRole('button', { name: '待办事项' }).tap()
  const toDos = top(page).locator('.entry')
  await expect(toDos.last()).toContainText('商城用户')
  const names = await toDos.locator('.name').allInnerTexts()
  expect(names).toEqual(expect.arrayContaining(['销售订单', '销售单', '销售退货单', '采购单', '采购退货单', '调拨单', '盘点单', '盘点盈亏单', '收款单', '预收款', '费用报销单', '市场活动回访']))

  for (const toDo of await toDos.all()) {
    const count = Number(await toDo.locator('.count').textContent())
    await test.step(String(await toDo.textContent()), async () => {
      await toDo.tap()
      await expect(page).not.toHaveURL(/undo$/)
      await expect(top(page).getByText(/^(?:没有更多数据了|上拉显示更多)$/)).toBeAttached()
      await expect.poll(() => countListed(page)).toBe(count)
      await returnTo(page, /undo$/)
    })
  }
})
