import type { Locator, Page } from '@playwright/test'
import { idOf } from '../backend/kit/make'
import { CATS } from '../src/common/config/bills'
import { expect, logIn, loseAnswer, loseRequest, settled, test, text, top } from './support/app'
import { searchList } from './support/lists'
import { cards, fill } from './support/records'
import { DOUBLE_TAP, tapFoot } from './support/sale'

const sample = (kind: string, remarks: string) => idOf(kind, '东桥食品批发', remarks)

interface Write {
  what: string
  /** 王建国 when left out. */
  user?: string
  /** How to get to where it is sent. */
  open: (page: Page) => Promise<unknown>
  /** Sends it. */
  button: (page: Page) => Locator
  /** Of the question that comes first. */
  agree?: string
  /** The end of its path. */
  path: string
  /** What is seen once it is done. */
  ends: (page: Page) => Promise<unknown>
  /** Tried a second time with a request that never reaches the server. */
  orRequest?: boolean
}

const at = (address: string) => (page: Page) => page.goto(`/#/pages/${address}`)
const foot = (button: string) => (page: Page) => top(page).locator('.pub-suspend').getByText(button, { exact: true })
const shows = (words: string) => (page: Page) => expect(text(page, words).first()).toBeVisible()

/** A step of a saved bill, after which it offers the `next` one. */
function step(what: string, address: string, button: string, path: string, next: string): Write {
  return { what, open: at(address), button: foot(button), path, ends: shows(next) }
}

const WRITES: Write[] = [
  step('a saved transfer', `dispatch/detail/detail?id=${sample('DB', '补车仓的货')}`, '发货', 'dispatch/send', '收货'),
  step('a saved count', `inventoryCheck/detail/index?id=${sample('PD', '饮料区')}`, '盈亏比对', 'inventory/compare', '取消比对'),
  step('a saved loss', `inventoryProfitLoss/detail?billId=${sample('YK', '运输破损，物流承担一部分')}`, '生效', 'loss/save', '取消生效'),
  step('a saved advance', `collection/info/info?strictMode=false&id=${sample(CATS.ADVANCE_PAYMENT.code, '下月货款')}`, '生效', 'receipts/active', '取消生效'),
  {
    what: 'a new chain of customers',
    open: async (page) => {
      await at('chainCustomers/list/chainCustomersList/list')(page)
      await top(page).getByLabel('新增').tap()
      await fill(page, '名称', '北桥连锁')
      await fill(page, '联系电话', '073185001000')
    },
    button: foot('保存'),
    path: 'linkage/save',
    ends: async (page) => {
      await at('chainCustomers/list/chainCustomersList/list')(page)
      await searchList(page, '北桥连锁')
      await expect(cards(page)).toHaveCount(1)
    },
    orRequest: true,
  },
]

async function send(page: Page, { button, agree }: Write) {
  await button(page).waitFor()
  await page.waitForTimeout(DOUBLE_TAP)
  await button(page).tap()
  if (agree)
    await text(page, agree).last().tap()
  await settled(page)
}

const LOSSES = { answer: loseAnswer, request: loseRequest }

for (const write of WRITES) {
  for (const lost of write.orRequest ? ['answer', 'request'] as const : ['answer'] as const) {
    test(`${write.what}, whose ${lost} is lost`, async ({ page }) => {
      await logIn(page, write.user)
      await write.open(page)
      await LOSSES[lost](page, write.path)
      await Promise.all([page.waitForRequest(`**/${write.path}*`), send(page, write)])

      const message = text(page, '知道了')
      if (await message.isVisible()) {
        await message.tap()
        await settled(page)
        if (await write.button(page).isVisible())
          await send(page, write)
      }
      await expect(message).toBeHidden()
      await write.ends(page)
    })
  }
}

test('a refused transfer is read again without a second message, and keeps the time that was typed', async ({ page }) => {
  await logIn(page)
  await page.goto(`/#/pages/dispatch/detail/detail?id=${sample('DB', '在路上，带批次')}`)
  const time = top(page).locator('.form-row', { hasText: '业务日期' })
  await time.getByLabel('清空').tap()

  const refusal = (message: string) => ({ json: { success: false, message } })
  await page.route('**/dispatch/receive*', route => route.fulfill(refusal('仓库正在盘点')), { times: 1 })
  await page.route('**/dispatch/detail/byid*', route => route.fulfill(refusal('系统繁忙')), { times: 1 })
  await tapFoot(page, '收货')
  await expect(text(page, '仓库正在盘点')).toBeVisible()
  const read = page.waitForResponse('**/dispatch/detail/byid*')
  await text(page, '知道了').tap()
  await read

  const sent = page.waitForRequest('**/dispatch/receive*')
  await tapFoot(page, '收货')
  expect((await sent).postDataJSON()).toMatchObject([{ businessTime: '' }])
})
