import type { Locator, Page } from '@playwright/test'
import { barcodeOf } from '../../backend/master/goods'

/** The code on a bottle of the big warehouse's numbered goods. */
export const bottleCode = (number: number) => `690${String(number).padStart(10, '0')}`

export const goodsName = (number: number) => `日用百货${number}号`

/** Types a code into whatever has the focus, as a hand-held scanner does. */
export async function scan(page: Page, code: string) {
  await page.keyboard.type(code)
  await page.keyboard.press('Enter')
}

/** The open number keyboard knows a scanner by its speed. So this sends each key without waiting until a busy page has handled the last. */
export const scanQuickly = (page: Page, code: string, end = 'Enter') => Promise.all([...code, end].map(key => page.keyboard.press(key)))

export const MILK_CARTON_CODE = barcodeOf('晨露纯牛奶', '250ml', 0)

/** One code that stands on the cases of all flavours of a juice. */
export const SHARED_CODE = barcodeOf('蜜语果汁【】', '250ml', 1)

/** What covers the scan box of a stock count after the codes in `first`, what is tapped there, and the line that the bill then has. */
export const COVERS = [
  { cover: 'a question', first: [bottleCode(907), bottleCode(907)], answer: '确定', line: /907号.*数量:2瓶/ },
  { cover: 'the match page', first: [SHARED_CODE], answer: '葡萄味', line: /葡萄味.*数量:1箱/ },
]

/** What is tapped on a new count while somebody scans, in this order. */
export const BESIDE_THE_BOX: ((page: Page | Locator) => Locator)[] = [
  page => page.getByLabel('收起表头'),
  page => page.getByLabel('展开表头'),
  page => page.getByText('盘点方式').first(),
  page => page.locator('.pub-popup--open').getByText('局部盘点'),
  page => page.getByText('经手人').first(),
  page => page.locator('.pub-popup--open').getByLabel('关闭'),
]
