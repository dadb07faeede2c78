import type { Page } from '@playwright/test'
import { settled, text, top } from '../app'
import { debtFound, figureAfter, searchAccounts } from '../figures'
import { payAllInCash } from '../paying'
import { tapFoot } from '../sale'
import { distributionOf } from '../stock'
import { expect, expectStamp, openFunction } from './phone'

/** Also finds a customer who owes nothing. */
export async function debtOf(page: Page, customer: string): Promise<number> {
  await openFunction(page, '报表', '客户对账')
  await searchAccounts(page, customer)
  await text(page, '筛选').tap()
  await top(page).getByLabel('不展示余额都为0').tap()
  await tapFoot(page, '确定')
  await expect(page).not.toHaveURL(/filter/)
  await settled(page)
  return debtFound(page)
}

/** Receives all that the customer owes. Begins on the page where `debtOf` has found him. */
export async function receiveAll(page: Page, customer: string) {
  await text(page, customer).tap()
  await expect(top(page).getByText('待结算').first()).toBeVisible()
  await top(page).getByRole('checkbox', { name: '全选' }).tap()
  await tapFoot(page, '收款')
  await tapFoot(page, '下一步')
  await payAllInCash(page)
  await tapFoot(page, '保存')
  await expectStamp(page, '已保存')
  await tapFoot(page, '生效')
  await expectStamp(page, '已生效')
}

export async function stockOf(page: Page, goods: string) {
  await openFunction(page, '仓配', '库存查询')
  const bottles = await distributionOf(page, goods)
  return { bottles, worth: await figureAfter(top(page).getByRole('button', { name: '展开汇总' }), /成本金额：/) }
}

/** The row of the sale statistics for one kind of goods or one customer, however far down it is. */
export async function salesOf(page: Page, by: '按商品' | '按客户', name: string) {
  await openFunction(page, '报表', '销售统计')
  await text(page, by).tap()
  const row = top(page).locator('.count-item').filter({ hasText: name })
  await expect(async () => {
    await top(page).evaluate(({ ownerDocument }) => ownerDocument.defaultView!.scrollBy(0, 500))
    await settled(page)
    // The list may remove a row that it has drawn beyond the screen: only one in sight stays.
    await expect(row).toBeInViewport({ timeout: 300 })
  }).toPass({ intervals: [0] })
  return { amount: await figureAfter(row, /销售金额/), grossProfit: await figureAfter(row, /毛利/) }
}

/** Of the whole company, in this month. */
export async function companyFigures(page: Page) {
  await openFunction(page, '报表', '经营利润')
  const ofProfit = (label: RegExp) => figureAfter(top(page), label)
  const statement = {
    sales: await ofProfit(/主营业务收入/),
    costOfSales: await ofProfit(/主营业务成本/),
    letOff: await ofProfit(/财务费用/),
    losses: await ofProfit(/其他支出/),
    profit: await ofProfit(/利润\(元\)/),
  }
  await openFunction(page, '报表', '数据看板')
  // A block shows 0 until its report has come.
  const balanceOf = (name: string) => figureAfter(top(page), new RegExp(`${name}余额(?=\\s*￥[1-9])`))
  return { ...statement, funds: await balanceOf('资金'), owedToUs: await balanceOf('应收账款'), owedByUs: await balanceOf('应付账款') }
}
