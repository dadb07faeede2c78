import type { Page } from '@playwright/test'
import { text, top } from '../app'
import { answer } from '../delivery'
import { letOff, payCash } from '../paying'
import { tapFoot } from '../sale'
import { enterGoods, expect, expectStamp, openFunction } from './phone'

const bills = (page: Page) => top(page).locator('.plain-card')

/** Sets out with what has just been picked, and opens the bills of the trip. */
export async function driveOff(page: Page, customer: string) {
  await openFunction(page, '仓配', '我的配送')
  await top(page).getByText('拣完即送').tap()
  await tapFoot(page, '出车')
  await answer(page, /配送单PS\d+，确定出车吗？/)
  await tapFoot(page, '对单缴款')
  await expect(page).toHaveURL(/payBill/)
  await expect(bills(page)).toContainText([customer])
}

/** On a sale that comes from an order, the driver can't enter what the customer refuses. So the goods go back by a return bill. */
export async function takeBack(page: Page, goods: string, bottles: number) {
  await bills(page).getByRole('button', { name: '更多' }).tap()
  await text(page, '新增退货').tap()
  await top(page).getByRole('button', { name: '添加商品' }).tap()
  await enterGoods(page, goods, bottles, '瓶')
  await tapFoot(page, '审核并引入配送单')
  await expect(bills(page)).toHaveCount(2)
}

export async function collect(page: Page, cash: number, odd: number) {
  const sale = bills(page).filter({ hasText: 'XS' })
  await sale.getByText('结算', { exact: true }).tap()
  await answer(page, '操作「结算」吗')
  await letOff(page, String(odd))
  await payCash(page, String(cash))
  await tapFoot(page, '保存结算')
  await expect(sale).toContainText('已结')
}

export async function finishTrip(page: Page) {
  await tapFoot(page, '配送完成')
  await expect(text(page, '本次结算金额')).toBeVisible()
  await tapFoot(page, '配送完成')
  await answer(page, '确定配送完成吗？')
  await expectStamp(page, '已配送')
}
