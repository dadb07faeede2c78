import type { Page } from '@playwright/test'
import type { BillCat } from '../src/common/config/bills'
import { idOf } from '../backend/kit/make'
import { CATS } from '../src/common/config/bills'
import { expect, logIn, loseNetwork, openPage, pressBack, restart, settled, test, text, top } from './support/app'
import { searchList } from './support/lists'
import { beginBatch, beginReceipt, enterFee, row, section, unpaidBill } from './support/money'
import { payAllInCash, payCash } from './support/paying'
import { typeNumber } from './support/records'
import { sell, tapFoot, typeOver } from './support/sale'
import { holdBack } from './support/tenants'

// In these tests the user's first try reaches the server, but the answer is lost. There is no network until he has read the error message.

const ADVANCES = 'pages/collection/edit/edit?originUrl=pages/collection/list/list'
const RECEIPTS = 'pages/receipt/selectType/selectType'

const cash = (page: Page) => section(page, '资金账户').getByRole('textbox').first()

async function beginAdvance(page: Page) {
  await openPage(page, ADVANCES)
  await chooseCustomer(page, '蓉园酒家')
  await row(page, '摘要').locator('input').fill('预存')
  await typeNumber(row(page, '预收金额'), '300')
  await payCash(page, '300')
}

async function chooseCustomer(page: Page, name: string) {
  await row(page, '客户').tap()
  await searchList(page, name)
  await text(page, name).tap()
}

async function changeAdvance(page: Page) {
  await typeOver(row(page, '预收金额').getByRole('textbox'), '500')
  await typeOver(cash(page), '500')
}

async function payBill(page: Page, amount: string) {
  await unpaidBill(page, amount).tap()
  await tapFoot(page, '确定')
  await payChosen(page)
}

async function payPartly(page: Page) {
  await unpaidBill(page, '432.6').tap()
  await typeOver(row(page, '本次收款').getByRole('textbox'), '400')
  await top(page).locator('.pub-modal').getByText('确定').tap()
  await payChosen(page)
}

async function payChosen(page: Page) {
  await tapFoot(page, '下一步')
  await payAllInCash(page)
  await expect(text(page, '收款单新增')).toBeVisible()
}

async function beginCapital(page: Page) {
  await openPage(page, RECEIPTS)
  await text(page, '收投入资本').tap()
  await payCash(page, '68')
  await tapFoot(page, '下一步')
}

async function changeFee(page: Page) {
  await top(page).locator('.swipe-rows').getByText('差旅费').tap()
  await typeOver(row(page, '金额').getByRole('textbox').first(), '100')
  await top(page).locator('.pub-modal').getByText('确定').tap()
}

interface Kind {
  what: string
  cat: BillCat
  begin: (page: Page) => Promise<unknown>
  /** The page that begins a new one. */
  start: string
  path: string
  change: (page: Page) => Promise<unknown>
  /** What the detail page shows of the bill as it was sent first, and as it was changed after that. */
  shows: [string, string]
}

const KINDS: Kind[] = [
  {
    what: 'a receipt whose cash was corrected',
    cat: CATS.RECEIPT,
    begin: beginCapital,
    start: RECEIPTS,
    path: 'bill/receipt/save',
    async change(page) {
      await pressBack(page)
      await typeOver(cash(page), '3')
      await tapFoot(page, '下一步')
    },
    shows: ['￥68', '￥3'],
  },
  {
    what: 'a receipt that pays less of a bill',
    cat: CATS.RECEIPT,
    async begin(page) {
      await beginReceipt(page, '红星批发部')
      await payBill(page, '432.6')
    },
    start: RECEIPTS,
    path: 'bill/receipt/save',
    async change(page) {
      await pressBack(page)
      await pressBack(page)
      await payPartly(page)
    },
    shows: ['收客户欠款432.6', '收客户欠款400'],
  },
  { what: 'an advance', cat: CATS.ADVANCE_PAYMENT, begin: beginAdvance, start: ADVANCES, path: 'advance/receipts/save', change: changeAdvance, shows: ['300', '500'] },
  {
    what: 'a fee bill',
    cat: CATS.FEE_EXPENSE,
    async begin(page) {
      await enterFee(page)
      await payCash(page, '88')
    },
    start: 'pages/fee/edit/edit?originUrl=pages/fee/list/list',
    path: 'fee/expense/save',
    async change(page) {
      await changeFee(page)
      await typeOver(cash(page), '100')
    },
    shows: ['¥88', '¥100'],
  },
]

/** Sends what is on the page. The server gets it, but its answer is lost. There is network again once the user has read the message. */
async function sendInVain(page: Page, path: string, button: string) {
  const restoreNetwork = await loseNetwork(page, path)
  await tapFoot(page, button)
  await text(page, '知道了').tap()
  await settled(page)
  await restoreNetwork()
}

/** Expects the detail page of the stored bill, with this state and this content. */
async function expectStored(page: Page, state: string, content: string) {
  await expect(top(page).locator('.title-bar')).toContainText('详情')
  await expect(top(page)).toContainText(state)
  await expect(top(page)).toContainText(content)
}

for (const { what, cat, begin, start, path, change, shows: [first, changed] } of KINDS) {
  test(`${what}: it is saved again with the change`, async ({ page }) => {
    await logIn(page)
    await begin(page)
    await sendInVain(page, path, '保存')
    await change(page)
    await tapFoot(page, '保存')
    await expectStored(page, '已保存', changed)
  })

  test(`${what}: the user is told that the change came too late`, async ({ page }) => {
    await logIn(page)
    await begin(page)
    await sendInVain(page, path, '生效')
    await change(page)
    await tapFoot(page, '生效')
    await expect(text(page, `您上次提交的${cat.name}已生效，之后的修改没有保存。`)).toBeVisible()
    await text(page, '查看单据').tap()
    await expectStored(page, '已生效', first)
  })

  test(`${what}: unchanged, and found again after a restart`, async ({ page }) => {
    await logIn(page)
    await begin(page)
    await sendInVain(page, path, '生效')
    await restart(page, start)
    await expect(text(page, '您上次提交的单据已生效，是否查看？')).toBeVisible()
    await text(page, '继续').tap()
    await expectStored(page, '已生效', first)
  })
}

test('the next bill of a customer, added to a receipt that is in effect, is paid by a new one', async ({ page }) => {
  await logIn(page)
  await beginReceipt(page, '红星批发部')
  await unpaidBill(page, '432.6').tap()
  await tapFoot(page, '确定')
  await payPartly(page)
  await sendInVain(page, 'bill/receipt/save', '生效')
  await pressBack(page)
  await pressBack(page)
  await text(page, '添加单据').tap()
  await expect(top(page)).toContainText('400 → 32.6')
  await text(page, '知道了').tap()
  await unpaidBill(page, '1356.32').tap()
  await tapFoot(page, '确定')
  await expect(top(page).locator('.open-bill')).toHaveCount(2)
  await payChosen(page)
  await tapFoot(page, '生效')
  await expect(text(page, '您上次提交的收款单已生效，之后的修改没有保存。是否将之后添加的1张单据录入新的收款单？')).toBeVisible()
  await text(page, '继续录入').tap()
  await expect(text(page, '已选单据')).toBeVisible()
  await expect(top(page).locator('.open-bill')).toContainText(['1356.32'])
  await payChosen(page)
  await tapFoot(page, '生效')
  await expectStored(page, '已生效', '收客户欠款1356.32')
})

test('a receipt in effect without an answer can\'t be saved from another page, and the user hears why', async ({ page }) => {
  await logIn(page)
  await beginCapital(page)
  await sendInVain(page, 'bill/receipt/save', '生效')
  await pressBack(page)
  await tapFoot(page, '下一步')
  await tapFoot(page, '保存')
  await expect(text(page, '您上次提交的收款单已生效。')).toBeVisible()
  await text(page, '查看单据').tap()
  await expectStored(page, '已生效', '￥68')
})

test('the next receipt on a visit leaves one alone that has arrived without an answer', async ({ page }) => {
  const shop = `pages/visit/customer/detail?id=${idOf('customer', '东桥食品批发', '红星批发部')}`
  const idOfNext = async () => (await page.waitForRequest('**/bill/receipt/save?*')).postDataJSON().id
  await logIn(page)
  await restart(page, shop)
  await text(page, '收款').tap()
  await payBill(page, '432.6')
  const first = idOfNext()
  await sendInVain(page, 'bill/receipt/save', '保存')

  await restart(page, shop)
  await text(page, '收款').tap()
  await expect(text(page, '您上次提交的单据已保存，是否继续编辑？')).toBeVisible()
  await text(page, '新建').tap()
  await payBill(page, '1356.32')
  const next = idOfNext()
  await tapFoot(page, '保存')
  expect(await next).not.toBe(await first)
  await expectStored(page, '已保存', '收客户欠款1356.32')
})

test('another customer\'s advance is a new one', async ({ page }) => {
  await logIn(page)
  await beginAdvance(page)
  const idOfNext = async (button: string) => {
    const saving = page.waitForRequest('**/advance/receipts/save?*')
    await tapFoot(page, button)
    return (await saving).postDataJSON().id
  }
  const restoreNetwork = await loseNetwork(page, 'advance/receipts/save')
  const first = await idOfNext('保存')
  await text(page, '知道了').tap()
  await settled(page)
  await restoreNetwork()
  await chooseCustomer(page, '红星批发部')
  await text(page, '确定').tap()
  await tapFoot(page, '保存')
  await expect(text(page, '您上次提交的预收款已保存，之后的修改没有保存。是否将之后添加的红星批发部的300元录入新的预收款？')).toBeVisible()
  await text(page, '继续录入').tap()
  expect(await idOfNext('保存')).not.toBe(first)
  await expectStored(page, '已保存', '红星批发部')
})

for (const [what, kept] of [['leaves alone another that waits', '蓉园酒家'], ['is kept if no other waits', '红星批发部']]) {
  test(`a new advance that follows from a saved one ${what}`, async ({ page }) => {
    const waits = kept === '蓉园酒家'
    await logIn(page)
    if (waits)
      await beginAdvance(page)
    await openPage(page, 'pages/collection/list/list')
    await restart(page, `pages/collection/edit/edit?id=${idOf(CATS.ADVANCE_PAYMENT.code, '东桥食品批发', '下月货款')}`)
    await expect(text(page, '圭塘饭馆')).toBeVisible()
    await sendInVain(page, 'advance/receipts/save', '生效')
    await chooseCustomer(page, '红星批发部')
    await text(page, '确定').tap()
    await tapFoot(page, '生效')
    await text(page, '继续录入').tap()
    await expect(text(page, '预收款单新增')).toBeVisible()
    if (waits) {
      await pressBack(page)
      await expect(text(page, '内容尚未保存，是否离开？')).toBeVisible()
    }
    await restart(page, ADVANCES)
    await text(page, '继续').tap()
    await expect(text(page, kept)).toBeVisible()
  })
}

test('who looks whether his advance has arrived finds it as it was, and the next customer\'s is still to be saved', async ({ page }) => {
  await logIn(page)
  await beginAdvance(page)
  const sent = page.waitForRequest('**/advance/receipts/save?*')
  await sendInVain(page, 'advance/receipts/save', '保存')
  await chooseCustomer(page, '红星批发部')
  await text(page, '确定').tap()
  await expect(row(page, '客户')).toContainText('红星批发部')
  await openPage(page, 'pages/collection/list/list')
  await restart(page, `pages/collection/edit/edit?id=${(await sent).postDataJSON().id}&type=edit&originUrl=pages/collection/list/list`)
  await expect(text(page, '蓉园酒家')).toBeVisible()
  await tapFoot(page, '保存')
  await expectStored(page, '已保存', '蓉园酒家')
  await restart(page, ADVANCES)
  await text(page, '继续').tap()
  await expect(text(page, '红星批发部')).toBeVisible()
})

test('who goes on with a bill that has arrived has what the server has, and what he typed since', async ({ page }) => {
  await logIn(page)
  await beginAdvance(page)
  await sendInVain(page, 'advance/receipts/save', '保存')
  await changeAdvance(page)
  await restart(page, ADVANCES)
  await expect(text(page, '您上次提交的单据已保存，之后的修改没有保存，是否继续编辑？')).toBeVisible()
  await text(page, '继续').tap()
  await expect(text(page, '预收款单修改')).toBeVisible()
  await expect(cash(page)).toContainText('500')
  await tapFoot(page, '保存')
  await expectStored(page, '已保存', '500')
})

test('a batch without an answer is checked before its bills are paid again after a restart', async ({ page }) => {
  await logIn(page)
  await beginBatch(page)
  await sendInVain(page, 'batch/recepayment', '直接生效')
  await restart(page)
  await beginBatch(page)
  await tapFoot(page, '直接生效')
  await text(page, '确认并刷新').tap()
  await expect(top(page).locator('.open-bill')).toContainText('可收金额: ¥699.2')
  await tapFoot(page, '下一步')
  await tapFoot(page, '直接生效')
  await expect(text(page, '批量收款成功')).toBeVisible()
})

test('a batch opened by a bookmark doesn\'t offer its bills again once they are booked', async ({ page }) => {
  await logIn(page)
  await page.goto('about:blank')
  await beginBatch(page)
  await tapFoot(page, '直接生效')
  await text(page, '知道了').tap()
  await expect(text(page, '什么都还没有')).toBeVisible()
})

test('a batch that is booked isn\'t booked again by who reloads the message and goes back', async ({ page }) => {
  await logIn(page)
  await beginBatch(page)
  await tapFoot(page, '直接生效')
  await expect(text(page, '批量收款成功')).toBeVisible()
  await page.reload()
  await expect(text(page, '常用功能')).toBeVisible()
  await page.goBack()
  await tapFoot(page, '直接生效')
  await expect(page.getByText('请选择结算单据')).toBeVisible()
})

test('a batch that is booked while the browser goes back and forward isn\'t offered again', async ({ page }) => {
  await logIn(page)
  await beginBatch(page)
  const booking = await holdBack(page, 'receipt/batch/recepayment', 1)
  await tapFoot(page, '直接生效')
  await booking.asked()
  await page.goBack()
  await expect(top(page).locator('.open-bill')).toHaveCount(1)
  await page.goForward()
  await expect(page).toHaveURL(/settlement/)
  await booking.release()
  await text(page, '知道了').tap()
  await page.goBack()
  await expect(text(page, '什么都还没有')).toBeVisible()
})

test('a fee bill that is settled as it takes effect: the user is told that the change came too late', async ({ page }) => {
  await logIn(page, '周志强')
  await enterFee(page)
  await row(page, '经手人').tap()
  await text(page, '李晓明').tap()
  await tapFoot(page, '生效')
  await payCash(page, '88')
  const restoreNetwork = await loseNetwork(page, 'fee/expense/save')
  await tapFoot(page, '生效')
  await text(page, '知道了').tap()
  await settled(page)
  await pressBack(page)
  await text(page, '确定').tap()
  await restoreNetwork()
  await changeFee(page)
  await tapFoot(page, '生效')
  await payCash(page, '100')
  await tapFoot(page, '生效')
  await text(page, '查看单据').tap()
  await expectStored(page, '已生效', '¥88')
  await restart(page, 'pages/fee/edit/edit?originUrl=pages/fee/list/list')
  await expect(text(page, '费用单新增')).toBeVisible()
  await expect(text(page, '继续')).toBeHidden()
})

/** Bills that are saved where they are paid. */
const PAID = [
  {
    what: 'a sale',
    pay: sell,
    // All of it on account.
    send: async (page: Page) => {
      await tapFoot(page, '确定')
      await text(page, '确定').last().tap()
    },
    path: 'bill/sale/save',
    state: '已保存',
    start: 'pages/sale/list/list?add=true',
    next: '选择客户',
  },
  {
    what: 'a fee bill',
    user: '周志强',
    async pay(page: Page) {
      await enterFee(page)
      await row(page, '经手人').tap()
      await text(page, '李晓明').tap()
      await tapFoot(page, '生效')
      await payCash(page, '88')
    },
    send: (page: Page) => tapFoot(page, '生效'),
    path: 'fee/expense/save',
    state: '已生效',
    start: 'pages/fee/edit/edit?originUrl=pages/fee/list/list',
    next: '费用单新增',
  },
]

for (const { what, user, pay, send, path, state, start, next } of PAID) {
  test(`who goes back from the payment of ${what} that has arrived sees that, and isn't asked about it again`, async ({ page }) => {
    await logIn(page, user)
    await pay(page)
    const restoreNetwork = await loseNetwork(page, path)
    await send(page)
    await text(page, '知道了').tap()
    await settled(page)
    await restoreNetwork()
    await pressBack(page)
    await expectStored(page, state, '详情')
    await restart(page, start)
    await expect(text(page, next)).toBeVisible()
    await expect(text(page, '继续')).toBeHidden()
  })
}
