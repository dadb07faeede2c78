import { expect, logIn, openPage, test, text, top } from '../support/app'
import { bottleCode, scan } from '../support/barcodes'
import { phoneOf } from '../support/phone/phone'
import { key } from '../support/sale'
import { becomeHandheld } from '../support/stock'

test.beforeEach(async ({ page }) => {
  await logIn(page, '蒋芳')
  await becomeHandheld(page)
})

test('on the goods of a bill each scan looks for another one, also while a quantity is typed', async ({ page }) => {
  const row = top(page).locator('.goods-row')
  await openPage(page, 'pages/sale/list/list?add=true')
  await top(page).locator('.customer-card, .selector-row, .card').first().tap()
  await expect(page).toHaveURL(/sale\/goods\/select/)
  await row.first().waitFor()
  await scan(page, bottleCode(901))
  await expect(row).toContainText(['901号'])
  await row.getByRole('textbox').first().tap()
  await key(page, '3').tap()
  await scan(page, bottleCode(902))
  await expect(row).toContainText(['902号'])
  // Right behind each other: the script hasn't heard of the first yet.
  await scan(page, bottleCode(903))
  await scan(page, bottleCode(904))
  await expect(row).toContainText(['904号'])
  await expect(text(page, '选好了')).toBeVisible()
})

test('a tap on the code box finds it ready for the system\'s keyboard, before the app hears of the tap', async ({ page }) => {
  await openPage(page, 'pages/sale/list/list?add=true')
  await top(page).locator('.customer-card, .selector-row, .card').first().tap()
  const box = top(page).locator('.awaits-codes input')
  await expect(box).toHaveAttribute('inputmode', 'none')
  const touched = await box.evaluate((box: HTMLInputElement) => {
    const touches = [new Touch({ identifier: 1, target: box })]
    box.dispatchEvent(new TouchEvent('touchstart', { bubbles: true, touches, changedTouches: touches }))
    return box.inputMode
  })
  expect(touched).toBe('text')
})

test('the code box of new goods has the focus, and the system\'s keyboard only after a tap', async ({ page }) => {
  await openPage(page, 'pages/good/addEdit/addEdit')
  const box = top(page).locator('.library-row input')
  await expect(box).toBeFocused()
  expect(phoneOf(page).native.calls.map(({ name }) => name)).not.toContain('plus.key.showSoftKeybord')
  await expect(box).toHaveAttribute('inputmode', 'none')
  await box.tap()
  await expect(box).toHaveAttribute('inputmode', 'text')
})

for (const system of ['Android', 'iOS'] as const) {
  test.describe(system, () => {
    test.use({ system })

    test('the lamp, which goes out with the camera, is lit again whenever that starts', async ({ page }) => {
      const { engine, native } = phoneOf(page)
      const callsOf = (name: string) => native.calls.filter(call => call.name.startsWith(name))
      await openPage(page, 'pages/receiptBatch/index')
      await top(page).locator('.scanning').getByRole('button', { name: '扫码' }).tap()
      await expect.poll(() => callsOf('scanner.start').length).toBeGreaterThan(0)
      const [, torch] = callsOf('plus.nativeObj.View.addEventListener')
      engine.answer(torch.args[1] as () => void)
      await expect.poll(() => callsOf('scanner.setFlash')).toHaveLength(1)
      const scanner = callsOf('plus.barcode.create')[0].args.at(-1) as { onmarked: (type: number, code: string) => void }
      engine.answer(() => scanner.onmarked(1, bottleCode(901)))
      await expect.poll(() => callsOf('scanner.setFlash')).toHaveLength(2)
      expect(callsOf('scanner.').slice(-2)).toMatchObject([{ name: 'scanner.start' }, { name: 'scanner.setFlash', args: [true] }])
    })
  })
}
