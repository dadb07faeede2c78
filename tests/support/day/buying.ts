import type { Page } from '@playwright/test'
import { text, top } from '../app'
import { fillGoods, setTwoUnits } from '../goods'
import { searchList } from '../lists'
import { cards, row, sheet, tap, typeNumber } from '../records'
import { tapFoot } from '../sale'
import { expect, expectStamp, openFunction } from './phone'

interface NewGoods {
  name: string
  bottlesPerCase: number
  /** Per case, like `price`. */
  cost: number
  price: number
}

export async function addGoods(page: Page, { name, bottlesPerCase, cost, price }: NewGoods) {
  await openFunction(page, '资料', '商品')
  await top(page).getByLabel('新增').tap()
  await fillGoods(page, name)
  await setTwoUnits(page, bottlesPerCase)
  await tap(page, '价格管理')
  for (const [type, amount] of [['参考采购价', cost], ['批发价', price]]) {
    await top(page).getByLabel(`${type} 箱`).tap()
    await typeNumber(row(sheet(page), '箱'), String(amount))
    await sheet(page).getByText('确定').tap()
    await expect(top(page).getByLabel(`${type} 箱`)).toHaveText(String(amount))
  }
  await tap(page, '保存')
  await expect(cards(page).filter({ hasText: name })).toBeVisible()
}

export async function buy(page: Page, goods: string, cases: number, warehouse: string) {
  await openFunction(page, '开单', '采购单')
  await text(page, '湘江饮品有限公司').tap()
  await top(page).getByText(new RegExp(`^\\s*${warehouse}`)).tap()
  await top(page).locator('.goods-row').first().waitFor()
  await searchList(page, goods)
  await typeNumber(top(page).locator('.goods-row').filter({ hasText: goods }), String(cases))
  await tapFoot(page, '选好了')
  await tapFoot(page, '去下单')
  await tapFoot(page, '保存')
  await expectStamp(page, '已保存')
  await tapFoot(page, '生效')
  await expectStamp(page, '已生效')
}
