import type { Page } from '@playwright/test'
import { text, top } from '../app'
import { searchList } from '../lists'
import { chooseCustomer, chooseOrder } from '../order'
import { cards, choose, fill, row, tap, typeNumber } from '../records'
import { tapFoot } from '../sale'
import { enterGoods, expect, expectStamp, openFunction } from './phone'

export async function addCustomer(page: Page, { name, paysPercent }: { name: string, paysPercent: number }) {
  await openFunction(page, '资料', '客户')
  await top(page).getByLabel('新增').tap()
  await fill(page, '客户名称', name)
  await choose(page, '所属片区', '望城片区')
  await tap(page, '结算')
  await typeNumber(row(top(page), '折扣率'), String(paysPercent))
  await tap(page, '保存')
  await expect(page).toHaveURL(/customer\/info/)
}

export async function takeOrder(page: Page, customer: string, goods: string, cases: number) {
  await openFunction(page, '开单', '销售订单')
  await chooseCustomer(page, customer)
  await enterGoods(page, goods, cases, '箱')
  await tapFoot(page, '去下单')
  await top(page).locator('.form-row').filter({ hasText: '预售主题' }).tap()
  await text(page, '年货节').tap()
  await tapFoot(page, '生效')
  await expectStamp(page, '已生效')
}

export async function sellFromOrder(page: Page, customer: string, cases: number) {
  await openFunction(page, '开单', '销售单')
  await chooseOrder(page, customer)
  await typeNumber(top(page).locator('.offer-row'), String(cases))
  await tapFoot(page, '确定')
  await tapFoot(page, '去下单')
  await tapFoot(page, '保存')
  await expectStamp(page, '已保存')
}

export async function approveSale(page: Page, customer: string) {
  await openFunction(page, '查单', '销售单')
  await searchList(page, customer)
  await cards(page).tap()
  await tapFoot(page, '审核')
  await expectStamp(page, '已审核')
}
