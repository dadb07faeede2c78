import { letterSides } from '../keys.mjs'

export const name = 'A key in the name of goods with 30 flavours, against a plain input'
export const unit = 'ms'

export async function sides(bench) {
  const goods = await bench.open('app', 'pages/good/list/list')
  await goods.locator('.title-bar input').fill('彩糖棒棒糖')
  await goods.keyboard.press('Enter')
  await goods.getByText('彩糖棒棒糖', { exact: true }).tap()
  await goods.getByText('修改', { exact: true }).tap()
  await goods.locator('.form-row').filter({ hasText: '名称' }).locator('input, textarea').tap()

  return letterSides(bench, goods)
}
