import { expect, test } from './rig'

for (const system of ['Android', 'iOS'] as const) {
  test.describe(system, () => {
    test.use({ system })

    test('from the launch page to a sale paid in cash', async ({ phone }) => {
      phone.network.intercept('msg/latest/published', () => Response.json({ success: true, result: null }))
      await phone.start()
      await phone.at('login/login')
      await phone.fill(page => page.locator('input').nth(0), '13800000001')
      await phone.fill(page => page.locator('input').nth(1), '123456')
      await phone.tap('登录')
      await phone.tap('同意并登录')

      await phone.tap('开销售单')
      await phone.tap('阳光超市')
      await phone.tap(page => page.locator('.goods-row').getByRole('textbox'))
      await phone.keys('1', '2', '确定')
      await phone.tapFoot('选好了')
      await phone.tapFoot('去下单')
      const due = Number((await (await phone.see(page => page.locator('.due'))).textContent())!.replace(/[^\d.]/g, ''))
      expect(due).toBeGreaterThan(0)
      await phone.tapFoot('保存并结算')

      await phone.tap('入现金账户')
      await phone.tap('总部现金')
      await phone.tap('全')
      await phone.keys('确定')
      await phone.tap(page => page.locator('.pub-popup').getByText('确定'))
      await phone.at('sale/detail/detail')
      expect(await phone.text()).toMatch(new RegExp(`挂账金额 ￥0 .*总部现金 ￥${due}`))

      await phone.pressBack()
      await phone.at('home/index')
    })
  })
}
