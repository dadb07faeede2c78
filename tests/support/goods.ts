import type { Page } from '@playwright/test'
import { expect, top } from './app'
import { choose, fill, row, sheet, tap, typeNumber } from './records'

export async function fillGoods(page: Page, name: string) {
  await fill(page, '名称', name)
  await choose(page, '分类', '茶饮料')
  await choose(page, '品牌', '云脚')
}

export async function setTwoUnits(page: Page, perCase = 12) {
  await row(top(page), '单位').tap()
  await tap(page, '2单位')
  await choose(page, '小单位', '瓶')
  await choose(page, '大单位', '箱')
  await typeNumber(row(sheet(page), '换算关系'), String(perCase))
  await sheet(page).getByText('确定').tap()
  await expect(row(top(page), '单位')).toContainText(`1箱=${perCase}瓶`)
}
