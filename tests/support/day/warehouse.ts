import type { Page } from '@playwright/test'
import { text, top } from '../app'
import { answer } from '../delivery'
import { searchList } from '../lists'
import { tap, typeNumber } from '../records'
import { DOUBLE_TAP, tapFoot } from '../sale'
import { beginTransfer, switchToBottles } from '../stock'
import { expect, expectStamp, openFunction } from './phone'

export async function transfer(page: Page, goods: string, cases: number, from: string, to: string) {
  await openFunction(page, '开单', '调拨单')
  await beginTransfer(page, from, to, goods)
  await typeNumber(top(page).locator('.choosing-row'), String(cases))
  await top(page).locator('.finish').tap()
  await tapFoot(page, '发货')
  await expect(page).toHaveURL(/dispatch\/detail/)
  await tapFoot(page, '收货')
  await expect(text(page, '取消生效')).toBeVisible()
}

async function openTask(page: Page, list: string, goods: string) {
  await openFunction(page, '仓配', list)
  await searchList(page, goods)
  await top(page).locator('.task-card').getByText(/^JH/).tap()
}

export async function assignTask(page: Page, goods: string, picker: string) {
  await openTask(page, '拣货任务', goods)
  await tapFoot(page, '指定任务归属人')
  await tap(page, '请选择')
  await tap(page, picker)
  await tap(page, '保存')
  await expectStamp(page, '待拣货')
}

export async function pick(page: Page, goods: string, cases: number) {
  await openTask(page, '我的拣货', goods)
  await tapFoot(page, '开始拣货')
  await expect(text(page, '拣货任务信息')).toBeVisible()
  await top(page).locator('.task-row').filter({ hasText: `整货:${cases}箱` }).tap()
  await answer(page, '是否完成拣货？')
  await expect(text(page, '请确认拣货完成信息')).toBeVisible()
  await page.waitForTimeout(DOUBLE_TAP)
  await tap(page, '确定')
  await expectStamp(page, '已拣货')
}

/** Counts in his own warehouse, and ends on the comparison with the books. */
export async function count(page: Page, goods: string, bottles: number) {
  await openFunction(page, '开单', '盘点单')
  await tap(page, '选择商品')
  await top(page).locator('.choosing-row').first().waitFor()
  await searchList(page, goods)
  await switchToBottles(page)
  await typeNumber(top(page).locator('.choosing-row'), String(bottles))
  await tapFoot(page, '添加完成')
  await tapFoot(page, '保存')
  await expect(page).toHaveURL(/inventoryCheck\/detail/)
  await tapFoot(page, '盈亏比对')
  await expect(page).toHaveURL(/comparison/)
}

export async function bookDifference(page: Page) {
  await tapFoot(page, '生成盈亏单')
  await expect(page).toHaveURL(/inventoryProfitLoss\/add/)
  await tapFoot(page, '生效')
  await expectStamp(page, '已生效')
}
