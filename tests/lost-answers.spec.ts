import type { Locator, Page } from '@playwright/test'
import dayjs from 'dayjs'
import { idOf } from '../backend/kit/make'
import { CATS } from '../src/common/config/bills'
import { expect, logIn, loseAnswer, loseNetwork, loseRequest, openPage, pressBack, restart, settled, test, text, top } from './support/app'
import { bottleCode } from './support/barcodes'
import { deliveryOn } from './support/delivery'
import { searchList } from './support/lists'
import { beginBatch, beginReceipt, enterFee, receivePart, row } from './support/money'
import { payAllInCash, payCash } from './support/paying'
import { addPhoto, cards, fill, search, sheet, tap } from './support/records'
import { DOUBLE_TAP, keyIn, openSale, sell, tapFoot } from './support/sale'
import { becomeHandheld, beginTransfer } from './support/stock'
import { swipeLeft } from './support/thumb'

const sample = (kind: string, remarks: string) => idOf(kind, '东桥食品批发', remarks)

interface Write {
  what: string
  /** Who logs in; 王建国 when left out. */
  user?: string
  /** Opens the page, and does all that comes before the tap on `button`. */
  open: (page: Page) => Promise<unknown>
  /** The button that sends the request. */
  button: (page: Page) => Locator
  /** The buttons that answer the questions before it is sent. */
  agree?: string | string[]
  /** The end of the request's path. */
  path: string
  /** The title of the message that reports its success. */
  says?: string
  /** What is seen once it is done. */
  ends: (page: Page) => Promise<unknown>
  /** Whether a second test loses the request itself, not only its answer. */
  orRequest?: boolean
}

const at = (address: string) => (page: Page) => page.goto(`/#/pages/${address}`)
const foot = (button: string) => (page: Page) => top(page).locator('.pub-suspend').getByText(button, { exact: true })
const shows = (words: string) => (page: Page) => expect(text(page, words).first()).toBeVisible()

/** A step of a saved bill, after which it offers the `next` one. */
function step(what: string, address: string, button: string, path: string, next: string): Write {
  return { what, open: at(address), button: foot(button), path, ends: shows(next) }
}

/** A customer near the position of these tests: the list begins with the nearest. */
const NEARBY = '五一广场24小时便利店'

async function takeGoods(page: Page) {
  await top(page).locator('.goods-row').getByRole('textbox').first().tap()
  await keyIn(page, '1')
  await tapFoot(page, '选好了')
  await tapFoot(page, '去下单')
}

async function enterSale(page: Page, customer = NEARBY) {
  await at('sale/list/list?add=true')(page)
  await text(page, customer).tap()
  await takeGoods(page)
}

async function enterTransfer(page: Page) {
  await at('dispatch/list/list?add=true')(page)
  await beginTransfer(page, '主仓库', '城东仓', '日用百货921号')
  await top(page).locator('.choosing-row').getByRole('textbox').tap()
  await keyIn(page, '1')
  await top(page).locator('.finish').tap()
}

const WRITES: Write[] = [
  step('a saved transfer', `dispatch/detail/detail?id=${sample('DB', '补车仓的货')}`, '发货', 'dispatch/send', '收货'),
  step('a saved count', `inventoryCheck/detail/index?id=${sample('PD', '饮料区')}`, '盈亏比对', 'inventory/compare', '生成盈亏单'),
  step('a saved loss', `inventoryProfitLoss/detail?billId=${sample('YK', '运输破损，物流承担一部分')}`, '生效', 'loss/save', '取消生效'),
  {
    what: 'a new transfer',
    user: '蒋芳',
    open: enterTransfer,
    button: foot('发货'),
    path: 'dispatch/save',
    async ends(page) {
      await shows('收货')(page)
      await at('dispatch/list/list?add=true')(page)
      // Nothing is left that could be sent again.
      await expect(top(page).locator('.form-row', { hasText: '调入仓库' })).toContainText('请选择')
    },
    orRequest: true,
  },
  {
    what: 'a count that is booked as it is entered',
    user: '蒋芳',
    open: async (page) => {
      await at('inventoryCheck/list/index?add=true')(page)
      await top(page).locator('.entry input').tap()
      await page.keyboard.type(bottleCode(922))
      await page.keyboard.press('Enter')
      await expect(top(page).getByText('盘点商品: 1种')).toBeVisible()
    },
    button: foot('一键生效'),
    path: 'quick/active',
    ends: shows('一键撤销'),
    orRequest: true,
  },
  {
    ...step('a delivery that departs', `delivery/info/info?strictMode=false&id=${deliveryOn('天心午班线')}`, '出车', 'delivery/departure', '对单缴款'),
    user: '沈磊',
    agree: '确定',
    orRequest: true,
  },
  {
    what: 'a bill that is not delivered',
    open: at(`delivery/payBill/payBill?id=${deliveryOn('芙蓉午班线')}`),
    button: page => top(page).locator('.plain-card').nth(1).getByText('未送', { exact: true }),
    agree: '确定',
    path: 'payment/delivered',
    ends: page => expect(top(page).locator('.plain-card').nth(1)).toContainText('取消未送'),
  },
  step('a picking task', `picking/mine/detail?id=${idOf('picking task', sample('sale', '拣货：整散合拣'), 2)}`, '开始拣货', 'start/picking', '拣货完成'),
  step('a saved advance', `collection/info/info?strictMode=false&id=${sample(CATS.ADVANCE_PAYMENT.code, '下月货款')}`, '生效', 'receipts/active', '取消生效'),
  {
    what: 'the pickers of a task',
    user: '赵小兵',
    async open(page) {
      await at(`picking/mine/detail?id=${idOf('picking task', sample('sale', '拣货：两百行'), 1)}`)(page)
      await text(page, '拣货完成').tap()
    },
    button: page => text(page, '确定'),
    path: 'picking/reg',
    ends: shows('取消拣货'),
    orRequest: true,
  },
  {
    what: 'money for an old bill, taken at the door',
    user: '杨帆',
    async open(page) {
      await at(`delivery/payBill/payBill?id=${deliveryOn('芙蓉午班线')}`)(page)
      await top(page).locator('.plain-card').nth(3).getByText('结算', { exact: true }).tap()
      await text(page, '确定').last().tap()
      await payCash(page, '50')
    },
    button: foot('确定'),
    path: 'single/payment/settle',
    ends: page => expect(top(page).locator('.plain-card').nth(3)).toContainText(/已结.*资金账户:50\s*挂账:/),
    orRequest: true,
  },
  {
    what: 'a new cloud printer',
    async open(page) {
      await at('print/cloud/printer-edit')(page)
      await fill(page, '打印机编码', '960201')
      await fill(page, '打印机校验码', '960201')
      await fill(page, '打印机名称', '门口')
    },
    button: foot('保存'),
    path: 'printer/save',
    async ends(page) {
      await at('print/cloud/printer')(page)
      await searchList(page, '960201')
      await expect(top(page).locator('.printer-row')).toHaveText(['门口'])
    },
    orRequest: true,
  },
  {
    what: 'a new word of a list',
    async open(page) {
      await at('customer/edit/edit')(page)
      await row(page, '客户类型').tap()
      await sheet(page).getByLabel('新增').tap()
      await top(page).locator('.entry input').fill('加油站')
    },
    button: page => text(page, '确定').last(),
    path: 'material/save',
    ends: page => expect(row(page, '客户类型')).toContainText('加油站'),
    orRequest: true,
  },
  {
    what: 'a sale that is parked',
    user: '吴桂兰',
    async open(page) {
      await enterSale(page, '小周杂货铺')
      await top(page).getByRole('button', { name: '更多', exact: true }).tap()
    },
    button: page => text(page, '暂存'),
    path: 'cache/save',
    async ends(page) {
      await at('sale/list/list?add=true')(page)
      await text(page, '新建').tap()
      await top(page).getByRole('button', { name: '更多', exact: true }).tap()
      await text(page, '调入').tap()
      await text(page, '草稿').tap()
      await expect(top(page).locator('.biz-draft-select .row')).toHaveCount(1)
    },
  },
  {
    what: 'a transfer that is parked',
    user: '蒋芳',
    async open(page) {
      await enterTransfer(page)
      await top(page).getByRole('button', { name: '更多', exact: true }).tap()
    },
    button: page => text(page, '暂存'),
    path: 'cache/save',
    async ends(page) {
      await top(page).getByRole('button', { name: '更多', exact: true }).tap()
      await text(page, '调入').tap()
      await expect(top(page).locator('.biz-draft-select .row')).toHaveCount(1)
    },
  },
  {
    what: 'a sale in the list',
    open: async (page) => {
      await at('sale/list/list?dateRangeKind=90')(page)
      await searchList(page, '买二送一')
      await expect(cards(page)).not.toContainText('未结算')
      await swipeLeft(page, cards(page))
    },
    button: page => text(page, '生效'),
    path: 'bill/sale/active',
    ends: page => expect(cards(page)).toContainText('未结算'),
    orRequest: true,
  },
  {
    what: 'a saved sale',
    open: page => openSale(page, '审核后付了一半'),
    button: foot('生效'),
    path: 'bill/sale/active',
    ends: shows('保存回执'),
    orRequest: true,
  },
  {
    what: 'a sale on its edit page',
    open: page => openSale(page, '买二送一'),
    button: foot('审核'),
    path: 'bill/sale/save',
    ends: shows('取消审核'),
  },
  {
    what: 'a saved sale that is corrected',
    async open(page) {
      await openSale(page, '买二送一')
      await top(page).locator('textarea').last().fill('送到后门')
    },
    button: foot('保存'),
    path: 'bill/sale/save',
    ends: shows('销售单详情'),
  },
  {
    what: 'the payment of an approved sale',
    async open(page) {
      await openSale(page, '审核后付了一半')
      await text(page, '去结算').tap()
    },
    button: foot('保存结算'),
    path: 'sale/payment/save',
    ends: shows('销售单详情'),
  },
  {
    what: 'a sale that is settled',
    open: page => sell(page, NEARBY),
    button: foot('确定'),
    agree: '确定',
    path: 'bill/sale/save',
    ends: shows('销售单详情'),
    orRequest: true,
  },
  {
    what: 'a new sale',
    open: page => enterSale(page),
    button: foot('保存'),
    path: 'bill/sale/save',
    ends: shows('销售单详情'),
    orRequest: true,
  },
  {
    what: 'a new sale from the car',
    open: async (page) => {
      await at(`visit/customer/detail?id=${idOf('customer', '东桥食品批发', '好邻居便利店')}`)(page)
      await text(page, '车销开单').tap()
      await top(page).getByText('主仓库').first().tap()
      await takeGoods(page)
    },
    button: foot('审核'),
    path: 'bill/sale/save',
    ends: shows('取消审核'),
  },
  {
    what: 'a new receipt',
    open: async (page) => {
      await beginReceipt(page, '黑石铺超市')
      await text(page, '全选').tap()
      await tapFoot(page, '确定')
      await tapFoot(page, '下一步')
      await payAllInCash(page)
    },
    button: foot('生效'),
    path: 'bill/receipt/save',
    ends: shows('取消生效'),
    orRequest: true,
  },
  {
    what: 'a new fee bill',
    open: async (page) => {
      await enterFee(page)
      await payCash(page, '88')
    },
    button: foot('生效'),
    path: 'fee/expense/save',
    ends: shows('取消生效'),
  },
  {
    what: 'a fee bill that is settled as it takes effect',
    user: '周志强',
    open: async (page) => {
      await enterFee(page)
      await row(page, '经手人').tap()
      await text(page, '李晓明').tap()
      await tapFoot(page, '保存')
      await expect(text(page, '费用单详情')).toBeVisible()
      await tapFoot(page, '生效')
      await payCash(page, '88')
    },
    button: foot('生效'),
    path: 'expense/save/payment',
    ends: shows('取消生效'),
  },
  {
    what: 'a part of a bill, received in a batch',
    open: beginBatch,
    button: foot('直接生效'),
    path: 'batch/recepayment',
    says: '批量收款成功',
    async ends(page) {
      await at('receipt/list/list')(page)
      await expect(top(page).getByText('批量收款100')).toHaveCount(1)
    },
    orRequest: true,
  },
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
  {
    what: 'an employee who is corrected',
    async open(page) {
      await at('employee/list/list')(page)
      await search(page, '华敏')
      await expect(cards(page)).toHaveCount(1)
      await cards(page).tap()
      await tapFoot(page, '修改')
      await fill(page, '备注', '周六在')
    },
    button: foot('保存'),
    path: 'employee/save',
    ends: shows('周六在'),
  },
  {
    what: 'the removal of an employee',
    async open(page) {
      await at('employee/list/list')(page)
      await search(page, '华敏')
      await expect(cards(page)).toHaveCount(1)
      await swipeLeft(page, cards(page))
    },
    button: page => text(page, '删除'),
    agree: '确定',
    path: 'employee/delete',
    ends: page => expect(cards(page)).toHaveCount(0),
  },
  {
    what: 'the new phone of an operator',
    async open(page) {
      await at('operator/list/list')(page)
      await search(page, '周强')
      await expect(cards(page)).toHaveCount(1)
      await cards(page).tap()
      await tapFoot(page, '变更手机号')
      await fill(page, '新手机号', '13900001111')
      await row(page, '验证码').getByRole('switch').tap()
    },
    button: foot('保存'),
    agree: ['确定', '确定'],
    path: 'operator/save',
    async ends(page) {
      await at('operator/list/list')(page)
      await search(page, '13900001111')
      await expect(cards(page)).toContainText(['销售经理'])
    },
    orRequest: true,
  },
  {
    what: 'an operator who is proved by SMS',
    async open(page) {
      await at('operator/edit/edit')(page)
      await row(page, '关联员工').tap()
      await sheet(page).getByText('华敏').tap()
      await fill(page, '手机号', '13900001111')
      await tap(page, '获取验证码')
      await expect(top(page).getByText(/获取验证码\(\d+\)/)).toBeVisible()
      await fill(page, '短信验证码', (await (await page.request.get('/dev/sms?phone=13900001111')).json()).result)
    },
    button: foot('保存'),
    path: 'operator/save',
    async ends(page) {
      await shows('操作员详情')(page)
      await at('operator/list/list')(page)
      await search(page, '13900001111')
      await expect(cards(page)).toHaveText([/华敏/])
    },
  },
  {
    what: 'the review of a shop user',
    async open(page) {
      await at('shop/user/index?state=2')(page)
      await cards(page).first().tap()
      await tapFoot(page, '修改')
    },
    button: foot('确定并审核'),
    agree: '确定',
    path: 'batchReviewUserInfo',
    ends: async (page) => {
      await expect(foot('修改')(page)).toBeVisible()
      await expect(row(page, '启停用')).toBeVisible()
    },
  },
  {
    what: 'a shop that is passed by',
    user: '陈秀英',
    async open(page) {
      await at(`visit/customer/detail?id=${idOf('customer', '西街副食商行', '老街小吃')}`)(page)
      await tapFoot(page, '跳店')
      await sheet(page).locator('.pub-selector').getByText('店铺关门').tap()
    },
    button: page => sheet(page).getByText('确定'),
    path: 'skip/commit',
    async ends(page) {
      await expect(foot('电话')(page)).toBeVisible()
      await expect(foot('跳店')(page)).toHaveCount(0)
    },
  },
  {
    what: 'a day of rest in a salesman\'s plan',
    async open(page) {
      await at('visit/saleManager/plan')(page)
      await text(page, '冯雪').tap()
      await top(page).locator('.day', { hasText: dayjs().format('MM-DD') }).locator('.route').tap()
      await sheet(page).getByText('休息').tap()
      await sheet(page).getByText('确定').tap()
    },
    button: foot('确定'),
    path: 'save/visit',
    ends: page => expect(top(page).locator('.staff-row', { hasText: '冯雪' })).toContainText('休息'),
  },
  {
    what: 'the photos of a revisit',
    async open(page) {
      await at('visit/marketSigning/list')(page)
      await text(page, '阳光超市').tap()
      await addPhoto(page)
    },
    button: foot('确定'),
    path: 'visit/record/save',
    async ends(page) {
      await expect(page).toHaveURL(/marketSigning\/list/)
      await expect(text(page, '阳光超市')).toHaveCount(0)
    },
  },
  {
    what: 'a second note in the same words',
    async open(page) {
      const begin = async () => {
        await top(page).getByRole('button', { name: '添加速记' }).tap()
        await top(page).locator('textarea').fill('明早送冰柜')
      }
      await at('visit/customer/shorthand/list')(page)
      await begin()
      await text(page, '保存').tap()
      await expect(top(page).locator('.note-row', { hasText: '明早送冰柜' })).toHaveCount(1)
      await begin()
    },
    button: page => text(page, '保存'),
    path: 'shorthand/save',
    ends: page => expect(top(page).locator('.note-row', { hasText: '明早送冰柜' })).toHaveCount(2),
    orRequest: true,
  },
]

async function send(page: Page, { button, agree }: Write) {
  await button(page).waitFor()
  await page.waitForTimeout(DOUBLE_TAP)
  await button(page).tap()
  for (const answer of [agree ?? []].flat()) {
    await text(page, answer).last().tap()
    await page.waitForTimeout(DOUBLE_TAP)
  }
  await settled(page)
}

test.use({ permissions: ['geolocation'], geolocation: { latitude: 28.1975, longitude: 112.977 } })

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
      if (write.says) {
        await shows(write.says)(page)
        await message.tap()
      }
      await expect(message).toBeHidden()
      await write.ends(page)
    })
  }
}

test('a sale that has arrived is not called unsaved after a restart', async ({ page }) => {
  await logIn(page)
  await enterSale(page)
  const restoreNetwork = await loseNetwork(page, 'bill/sale/save')
  await tapFoot(page, '保存')
  await expect(text(page, '知道了')).toBeVisible()
  await restoreNetwork()
  await restart(page, 'pages/sale/list/list?add=true')
  await shows('您上次提交的单据已保存，是否继续编辑？')(page)
})

test('a stored transfer whose changes have arrived has nothing left to go on with', async ({ page }) => {
  const detail = `pages/dispatch/detail/detail?id=${sample('DB', '补车仓的货')}`
  await logIn(page)
  await openPage(page, detail)
  await tapFoot(page, '修改')
  await row(page, '备注').locator('input, textarea').fill('改过了')
  const restoreNetwork = await loseNetwork(page, 'dispatch/save')
  await tapFoot(page, '保存')
  await expect(text(page, '知道了')).toBeVisible()
  await restoreNetwork()
  await restart(page, detail)
  await tapFoot(page, '修改')
  await expect(row(page, '备注').locator('input, textarea')).toHaveValue('改过了')
})

test('a batch that is changed after a lost answer is not taken for the one that was booked', async ({ page }) => {
  await logIn(page)
  await beginBatch(page)
  const restoreNetwork = await loseNetwork(page, 'batch/recepayment')
  await tapFoot(page, '直接生效')
  await text(page, '知道了').tap()
  await settled(page)
  await restoreNetwork()
  await pressBack(page)
  await receivePart(page, '200')
  await tapFoot(page, '直接生效')
  await text(page, '确认并刷新').tap()
  await expect(top(page).locator('.open-bill')).toContainText('可收金额: ¥699.2')
})

test('a note that is corrected after a lost answer is there once, as it was corrected', async ({ page }) => {
  await logIn(page)
  await openPage(page, 'pages/visit/customer/shorthand/list')
  await top(page).getByRole('button', { name: '添加速记' }).tap()
  await top(page).locator('textarea').fill('明早送冰柜')
  const restoreNetwork = await loseNetwork(page, 'shorthand/save')
  await text(page, '保存').tap()
  await text(page, '知道了').tap()
  await settled(page)
  await restoreNetwork()
  await top(page).locator('textarea').fill('后天送冰柜')
  await text(page, '保存').tap()
  const note = top(page).locator('.note-row', { hasText: '送冰柜' })
  await expect(note).toHaveText([/后天送冰柜/])

  // The next answer is lost too. Now the user goes back, and isn't asked about unsaved work.
  await note.tap()
  await top(page).locator('textarea').fill('后天送冰柜和货架')
  const restoreAgain = await loseNetwork(page, 'shorthand/save')
  await text(page, '保存').tap()
  await text(page, '知道了').tap()
  await settled(page)
  await restoreAgain()
  await pressBack(page)
  await expect(note).toHaveText([/后天送冰柜和货架/])
})

test('a task that was taken without an answer isn\'t called open any more once its message is read', async ({ page }) => {
  await logIn(page, '赵小兵')
  await becomeHandheld(page)
  await openPage(page, 'pages/picking/mine/task')
  const restoreNetwork = await loseNetwork(page, 'modify/task')
  const box = top(page).locator('.page-foot input')
  await box.fill(idOf('picking task', sample('sale', '拣货：待扫码认领'), 1))
  await box.press('Enter')
  await expect(text(page, '知道了')).toBeVisible()
  await restoreNetwork()
  await text(page, '知道了').tap()
  await expect(top(page).locator('.task-card')).toHaveCount(1)
  await expect(top(page).locator('.open-codes .open')).toHaveCount(0)
})

test('who corrects the pickers of a task that is done already is told so', async ({ page }) => {
  await logIn(page, '赵小兵')
  await openPage(page, `pages/picking/mine/detail?id=${idOf('picking task', sample('sale', '拣货：两百行'), 1)}`)
  await text(page, '拣货完成').tap()
  const restoreNetwork = await loseNetwork(page, 'picking/reg')
  await text(page, '确定').tap()
  await text(page, '知道了').tap()
  await settled(page)
  await restoreNetwork()
  await top(page).getByLabel('选择拣货人1').tap()
  await sheet(page).getByText('蒋芳').tap()
  await text(page, '确定').last().tap()
  await expect(text(page, '拣货完成信息已提交，之后的修改没有保存。')).toBeVisible()
  await text(page, '知道了').tap()
  await expect(text(page, '取消拣货')).toBeVisible()
})

test('a refused transfer is read again without a second message, and keeps the time that was typed', async ({ page }) => {
  await logIn(page)
  await page.goto(`/#/pages/dispatch/detail/detail?id=${sample('DB', '在路上，带批次')}`)
  const time = top(page).locator('.form-row', { hasText: '业务日期' })
  await time.getByLabel('清空').tap()

  const refusal = (message: string) => ({ json: { success: false, message } })
  await page.route('**/dispatch/receive*', route => route.fulfill(refusal('仓库正在盘点')), { times: 2 })
  await page.route('**/dispatch/detail/byid*', route => route.fulfill(refusal('系统繁忙')), { times: 1 })
  for (const answer of ['a refusal', 'the transfer']) {
    const read = page.waitForResponse('**/dispatch/detail/byid*')
    await tapFoot(page, '收货')
    await expect(text(page, '仓库正在盘点'), answer).toBeVisible()
    await read
    await text(page, '知道了').tap()
    await expect(text(page, '知道了')).toBeHidden()
  }

  const sent = page.waitForRequest('**/dispatch/receive*')
  await tapFoot(page, '收货')
  expect((await sent).postDataJSON()).toMatchObject([{ businessTime: '' }])
})
