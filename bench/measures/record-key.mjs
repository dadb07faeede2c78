import { work } from '../work.mjs'

export const name = 'A key in the name of goods with 30 flavours, against a plain input'
export const unit = 'ms'

/** Ten letters, and off with them again. */
const keyAt = count => count % 20 < 10 ? 'a' : 'Backspace'

export async function sides(bench) {
  const goods = await bench.open('app', 'pages/good/list/list')
  await goods.locator('.title-bar input').fill('彩糖棒棒糖')
  await goods.keyboard.press('Enter')
  await goods.getByText('彩糖棒棒糖', { exact: true }).tap()
  await goods.getByText('修改', { exact: true }).tap()
  await goods.locator('.form-row').filter({ hasText: '名称' }).locator('input').tap()

  const field = await bench.open('kit', 'pages/field')
  await field.locator('input').tap()

  return {
    app: () => work(goods, count => goods.keyboard.press(keyAt(count))),
    plain: () => work(field, count => field.keyboard.press(keyAt(count))),
  }
}
