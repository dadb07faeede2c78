import type { Phone } from './rig'
import { BESIDE_THE_BOX, bottleCode, COVERS } from '../support/barcodes'
import { expect, test } from './rig'

const scanBox = (phone: Phone) => phone.page.locator('.entry input')

async function startCountOnHandheld(phone: Phone) {
  await phone.logIn('蒋芳')
  await phone.tapTab('我的')
  await phone.tap(page => page.locator('uni-switch'))
  await phone.open('/pages/inventoryCheck/add/index')
  await expect(scanBox(phone)).toBeFocused()
}

/** Some scanners press keys, others write into the focused field as an input method does. */
async function scan(phone: Phone, code: string, how: 'type' | 'insertText' = 'type') {
  await phone.page.keyboard[how](code)
  await phone.page.keyboard.press('Enter')
}

test('goods are counted, and the difference is booked', async ({ phone }) => {
  await phone.logIn()
  await phone.open('/pages/inventoryCheck/list/index')
  await phone.tap(page => page.getByLabel('新增单据'))
  await phone.tap('选择商品')
  await phone.tap(page => page.locator('.choosing-row').getByRole('textbox'))
  await phone.keys('3', '确定')
  await phone.tapFoot('添加完成')
  expect(await phone.text()).toContain('盘点商品: 1种')

  await phone.tapFoot('保存')
  await phone.at('inventoryCheck/detail/index')
  await phone.tapFoot('盈亏比对')
  await phone.at('inventoryProfitLoss/comparison')
  await phone.tapFoot('生成盈亏单')
  await phone.at('inventoryProfitLoss/add/add')
  expect(await phone.text()).toContain('盈亏金额处理')
})

for (const { cover, first, answer, line } of COVERS) {
  test(`scanning goes on under ${cover}, also with a code that its opening or closing cuts in two`, async ({ phone }) => {
    await startCountOnHandheld(phone)
    const codes: string[] = []
    let lookUp!: () => void
    const halfTyped = new Promise<void>(resolve => lookUp = resolve)
    phone.network.intercept('goods/price/mgnt/listPage', ({ body }, pass) => {
      codes.push(JSON.parse(body!).data.unitBarcode)
      return halfTyped.then(pass)
    })
    for (const code of first)
      await scan(phone, code)
    await phone.page.keyboard.type(bottleCode(908).slice(0, 5))
    lookUp()
    const button = await phone.see(page => page.getByText(answer))
    await scan(phone, bottleCode(908).slice(5))
    // A tap beside the answers doesn't take the scanner's field away.
    await phone.tap(page => page.getByText(/条码：|列表中已添加/))
    await scan(phone, 'B-7')
    await scan(phone, bottleCode(909), 'insertText')
    await expect.poll(() => codes).toContain(bottleCode(909))

    await phone.page.keyboard.type(bottleCode(910).slice(0, 5))
    await button.tap()
    await phone.at('inventoryCheck/add/index')
    await expect(scanBox(phone)).toBeFocused()
    await scan(phone, bottleCode(910).slice(5))
    await expect(phone.page.locator('.goods-card')).toHaveText([line, /908号.*数量:1瓶/, /909号.*数量:1瓶/, /910号.*数量:1瓶/])
    expect(codes).toEqual([...first, bottleCode(908), 'B-7', bottleCode(909), bottleCode(910)])
  })
}

test('codes arrive whatever is tapped beside the scan box, also in the middle of one', async ({ phone }) => {
  await startCountOnHandheld(phone)
  for (const [index, aim] of BESIDE_THE_BOX.entries()) {
    const code = bottleCode(901 + index)
    await phone.page.keyboard.type(code.slice(0, 6))
    await aim(phone.page).tap()
    await scan(phone, code.slice(6))
  }
  await expect(phone.page.locator('.goods-card')).toContainText(BESIDE_THE_BOX.map((_, index) => `${901 + index}号`))
})

test('on the goods of a bill each scan looks for another one, also while a quantity is typed', async ({ phone }) => {
  await phone.logIn('蒋芳')
  await phone.tapTab('我的')
  await phone.tap(page => page.locator('uni-switch'))
  await phone.open('/pages/sale/list/list?add=true')
  await phone.tap(page => page.locator('.customer-card, .selector-row, .card').first())
  await phone.at('sale/goods/select')
  const row = () => phone.page.locator('.goods-row')
  await scan(phone, bottleCode(901))
  await expect(row()).toContainText(['901号'])
  await phone.tap(() => row().getByRole('textbox').first())
  await phone.keys('3')
  await scan(phone, bottleCode(902))
  await expect(row()).toContainText(['902号'])
  await scan(phone, bottleCode(903))
  await expect(row()).toContainText(['903号'])
  expect(await phone.text()).toContain('选好了')
})

test('codes that follow each other without a pause stay apart, also behind one that has failed', async ({ phone }) => {
  await startCountOnHandheld(phone)
  const online = phone.network.intercept('goods/price/mgnt/listPage', () => Promise.reject(new Error('offline')))
  await scan(phone, bottleCode(900))
  await phone.at('pages/message')
  online()
  await phone.tap('知道了')
  await phone.at('inventoryCheck/add/index')
  await expect(scanBox(phone)).toHaveValue(bottleCode(900))
  await expect(scanBox(phone)).toBeFocused()

  const numbers = [905, 904, 903, 902, 901]
  for (const number of numbers)
    await scan(phone, bottleCode(number))
  await expect(phone.page.locator('.goods-card')).toContainText(numbers.map(number => `${number}号`))
  await expect(scanBox(phone)).toHaveValue('')
})
