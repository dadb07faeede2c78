import type { Page } from '@playwright/test'
import { logIn, restart, settled, tab, text, top, expect as usually } from '../app'
import { searchList } from '../lists'
import { typeNumber } from '../records'
import { tapFoot } from '../sale'

/** A day has hundreds of waits, and the machine may be very busy during one of them: so each may take long. */
export const expect = usually.configure({ timeout: 30_000 })

/** From a page without tabs the app is started anew, as after an hour in the pocket. */
async function start(page: Page, name: '应用' | '我的') {
  if (!await tab(page, name).isVisible()) {
    await restart(page)
  }
  await tab(page, name).tap()
}

export async function passPhoneTo(page: Page, name: string) {
  await start(page, '我的')
  await text(page, '退出登录').tap()
  await top(page).getByRole('button', { name: '确定' }).tap()
  await expect(page).toHaveURL(/login/)
  await logIn(page, name)
  await expect(tab(page, '首页')).toBeVisible()
}

/** By its tile, which is missing for a user without the right to it. */
export async function openFunction(page: Page, group: string, name: string) {
  await start(page, '应用')
  const heading = page.locator('.name').getByText(group, { exact: true })
  await top(page).locator('.group').filter({ has: heading }).getByText(name, { exact: true }).tap()
  await expect(page).not.toHaveURL(/pages\/app/)
  await settled(page)
}

/** On the goods page of a bill. */
export async function enterGoods(page: Page, name: string, quantity: number, unit: '箱' | '瓶') {
  await top(page).locator('.goods-row').first().waitFor()
  await searchList(page, name)
  const lines = top(page).locator('.goods-row').filter({ hasText: name }).locator('.quantity-line')
  await typeNumber(lines.filter({ hasText: `/${unit}` }), String(quantity))
  await tapFoot(page, '选好了')
}

/** A bill's page shows its stamp. */
export const expectStamp = (page: Page, state: string) => expect(top(page).locator('.biz-bill-status')).toHaveText(state)
