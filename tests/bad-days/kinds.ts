import type { Page } from '@playwright/test'
import type { BillCat } from '../../src/common/config/bills'
import type { Field, Stored } from './fields'
import { CATS } from '../../src/common/config/bills'
import { openPage, pressBack, text, top } from '../support/app'
import { enterFee, section } from '../support/money'
import { payCash } from '../support/paying'
import { choose, fill, row, typeNumber } from '../support/records'
import * as stockBills from '../support/resent-stock'
import { DOUBLE_TAP, key, keyIn, tapFoot, typeOver } from '../support/sale'
import { choice, day, field, FIGURES, isNew, remarks, words, WORDS } from './fields'
import { addBatch, batch, bearers, charged, discount, enterLine, gift, moreStock, price, stockedLines, stockedQuantity, tradedLines, tradedQuantity } from './lines'

export interface Kind {
  cat: BillCat
  /** 王建国 when left out. */
  user?: string
  /** The page that begins a new one. */
  start: string
  list: string
  /** Enters a new one, up to the page that saves it. */
  enter: (page: Page) => Promise<unknown>
  /** The bill's main field, mostly its quantity or amount. On a new bill it holds `begun`. */
  figure: Field & { begun: string }
  fields: Field[]
  /** The buttons that put it into effect. */
  closing: string[]
  /** The call that does the same, if there is one. */
  effect?: 'approve' | 'active' | 'send'
  /** Its page can be left while it is sent. */
  canLeave?: boolean
  /** Pays the new bill that the app begins for what was added to a closed one: the payment isn't taken over. */
  payAnew?: (page: Page) => Promise<unknown>
  /** Pays all of it on the settlement page. */
  pay?: (page: Page) => Promise<unknown>
}

function trade(cat: BillCat, start: string, list: string, party: string, more: Partial<Kind>): Kind {
  return {
    cat,
    start,
    list: `${list}?dateRangeKind=90`,
    async enter(page) {
      await openPage(page, start)
      await text(page, party).tap()
      if ([CATS.PURCHASE, CATS.PURCHASE_RETURN].includes(cat))
        await top(page).getByText('（C01）').tap()
      await top(page).locator('.goods-row').getByRole('textbox').first().tap()
      await keyIn(page, '5')
      await tapFoot(page, '选好了')
      await tapFoot(page, '去下单')
    },
    figure: { ...tradedQuantity, begun: '5' },
    fields: [],
    closing: [],
    ...more,
  }
}

/** Pays the whole bill in cash. */
function payBy(tile: string, hasKeypad = true) {
  return async (page: Page) => {
    await text(page, tile).tap()
    await text(page, '总部现金').tap()
    await text(page, '全').tap()
    if (hasKeypad)
      await key(page, '确定').tap()
    await page.waitForTimeout(DOUBLE_TAP)
    await top(page).locator('.pub-popup').filter({ visible: true }).getByText('确定').tap()
  }
}

/** On a saved bill, the row may have another label (`saved`). */
function salesman(name: string, saved = name): Field {
  const of = (stored: Stored) => stored.handledName
  const values = ['李晓明', '周强', '郑伟']
  const [first, later] = [name, saved].map(shown => choice(shown, values, of))
  return { ...first, enter: (page, value) => (isNew(page) ? first : later).enter(page, value) }
}
const delivery = [
  choice('配送人', ['韩梅', '杨帆', '朱军'], ({ shippers }) => shippers?.[0]?.shipperName),
  choice('司机', ['沈磊', '杨帆', '朱军'], 'driverName'),
  choice('送货方式', ['自提', '送货'], 'deliveryMethodName'),
]

const buyingDays = [day('业务日期', 'businessTime'), day('收货时间', 'receiverTime')].map(field => ({ ...field, only: 'saved' as const }))

const freight = [['运费', 'freight'], ['下车费', 'unloadGoodsCost']].map(([name, of]): Field => ({
  ...field(name, FIGURES, (page, value) => typeOver(row(top(page), name).getByRole('textbox'), value), of),
  only: 'new',
}))

function stock(cat: BillCat, { start, add }: typeof stockBills.COUNT, list: string, more: Partial<Kind>): Kind {
  return {
    cat,
    user: stockBills.OWNER,
    start,
    list,
    async enter(page) {
      await openPage(page, start)
      await add(page, stockBills.FIRST, true)
    },
    figure: { ...stockedQuantity, begun: '1' },
    fields: [salesman('经手人'), remarks, words('摘要', 'summary'), ...stockedLines, moreStock(add)],
    closing: [],
    canLeave: true,
    ...more,
  }
}

const RECEIPTS = 'pages/receipt/selectType/selectType'
const ADVANCES = 'pages/collection/edit/edit?originUrl=pages/collection/list/list'

const cash = (page: Page) => section(page, '资金账户').getByRole('textbox').first()
const money = [salesman('经手人'), words('摘要', 'summary'), words('备注', 'remarks')]

async function endFee(page: Page) {
  const dialog = top(page).locator('.pub-modal').filter({ visible: true })
  if (await dialog.count())
    await dialog.getByText('确定').tap()
  const total = await top(page).locator('.section-head', { hasText: '费用明细' }).textContent()
  await typeOver(cash(page), total!.replace(/[^\d.]/g, ''))
}

const SECOND = '办公费'

const spent: Field[] = [
  {
    name: '费用备注',
    values: WORDS,
    async enter(page, value) {
      await top(page).locator('.fee-line').first().tap()
      await fill(page, '备注', value)
      await endFee(page)
    },
    of: ({ details }) => details?.[0]?.remarks,
  },
  {
    name: SECOND,
    values: ['4', '0'],
    async enter(page, value) {
      await enterLine(page, top(page).locator('.fee-line').filter({ hasText: SECOND }), value, async () => {
        await top(page).getByLabel('添加费用').tap()
        await row(top(page), '费用项').tap()
        await text(page, SECOND).tap()
        await typeNumber(row(top(page), '金额'), value)
      })
      await endFee(page)
    },
    of: ({ details }) => details?.find(({ incomeExpenditureName }) => incomeExpenditureName === SECOND)?.reimburseAmount,
    begun: '0',
    adds: true,
  },
]

const order = trade(CATS.SALE_ORDER, 'pages/saleOrder/list/list?add=true', 'pages/saleOrder/list/list', '阳光超市', {
  fields: [...tradedLines, remarks, salesman('业务员', '经手人'), day('业务日期', 'businessTime')],
  closing: ['审核', '生效'],
  effect: 'active',
})

const sale = trade(CATS.SALE, 'pages/sale/list/list?add=true', 'pages/sale/list/list', '阳光超市', {
  fields: [...tradedLines, price, discount, gift, charged, remarks, salesman('业务员'), ...delivery, day('预计发货时间', 'expectedDeliveryDate'), day('业务日期', 'businessTime')],
  closing: ['审核'],
  effect: 'approve',
  pay: payBy('入现金账户'),
})

const loss = stock(CATS.INVENTORY_PROFIT_LOSS, stockBills.PROFIT_LOSS, 'pages/inventoryProfitLoss/index', { closing: ['生效'], effect: 'active' })

export const KINDS: Kind[] = [
  sale,
  {
    ...sale,
    async enter(page) {
      await sale.enter(page)
      await addBatch(page)
    },
    figure: batch,
  },
  trade(CATS.SALE_RETURN, 'pages/sale/list/list?add=true&billCatId=6', 'pages/sale/list/list', '阳光超市', {
    fields: [...tradedLines, price, discount, charged, remarks, salesman('业务员'), ...delivery, day('业务日期', 'businessTime')],
    closing: ['审核'],
    effect: 'approve',
    pay: payBy('现金账户支出'),
  }),
  trade(CATS.PURCHASE, 'pages/purchase/list/index?add=true', 'pages/purchase/list/index', '湘江饮品有限公司', {
    fields: [...tradedLines, price, gift, ...freight, remarks, salesman('经手人'), choice('收货人', ['卫东', '赵小兵', '蒋芳'], 'receiverName'), ...buyingDays],
    closing: ['生效'],
    effect: 'active',
    pay: payBy('出现金账户', false),
  }),
  trade(CATS.PURCHASE_RETURN, 'pages/purchase/list/index?add=true&return=true', 'pages/purchase/list/index', '湘江饮品有限公司', {
    fields: [...tradedLines, price, remarks, salesman('经手人'), buyingDays[0]],
    closing: ['生效'],
    effect: 'active',
    pay: payBy('入现金账户', false),
  }),
  stock(CATS.DISPATCH, stockBills.TRANSFER, 'pages/dispatch/list/list', { closing: ['发货'], effect: 'send' }),
  stock(CATS.INVENTORY, stockBills.COUNT, 'pages/inventoryCheck/list/index', { fields: [salesman('经手人'), moreStock(stockBills.COUNT.add)] }),
  loss,
  {
    ...loss,
    async enter(page) {
      await loss.enter(page)
      await loss.figure.enter(page, '-5')
    },
    figure: { ...loss.figure, begun: '-5', values: FIGURES.map(figure => `-${figure}`) },
    fields: [bearers, ...loss.fields],
  },
  {
    cat: CATS.RECEIPT,
    start: RECEIPTS,
    list: 'pages/receipt/list/list',
    async enter(page) {
      await openPage(page, RECEIPTS)
      await text(page, '收投入资本').tap()
      await payCash(page, '5')
      await tapFoot(page, '下一步')
    },
    figure: {
      name: '金额',
      begun: '5',
      values: FIGURES,
      async enter(page, value) {
        const isFirst = isNew(page)
        await (isFirst ? pressBack(page) : text(page, '修改').tap())
        await typeOver(cash(page), value)
        await tapFoot(page, isFirst ? '下一步' : '确定')
        if (!isFirst)
          await typeOver(row(top(page), '实收资本').getByRole('textbox'), value)
      },
      of: stored => stored.receivableAmount,
    },
    fields: money,
    closing: ['生效'],
    effect: 'active',
  },
  {
    cat: CATS.ADVANCE_PAYMENT,
    start: ADVANCES,
    list: 'pages/collection/list/list',
    async enter(page) {
      await openPage(page, ADVANCES)
      await row(top(page), '客户').tap()
      await text(page, '阳光超市').tap()
      await fill(page, '摘要', '预存')
      await typeNumber(row(top(page), '预收金额'), '5')
      await payCash(page, '5')
    },
    figure: {
      name: '预收金额',
      begun: '5',
      values: FIGURES,
      async enter(page, value) {
        await typeOver(row(top(page), '预收金额').getByRole('textbox'), value)
        await typeOver(cash(page), value)
      },
      of: stored => stored.advanceReceiptsAmount,
    },
    fields: money,
    closing: ['生效'],
    effect: 'active',
  },
  {
    cat: CATS.FEE_EXPENSE,
    start: 'pages/fee/edit/edit?originUrl=pages/fee/list/list',
    list: 'pages/fee/list/list',
    async enter(page) {
      await enterFee(page)
      await payCash(page, '88')
    },
    figure: {
      name: '费用',
      begun: '88',
      values: FIGURES,
      async enter(page, value) {
        await top(page).locator('.fee-line').first().tap()
        await typeOver(row(top(page), '金额').getByRole('textbox').first(), value)
        await endFee(page)
      },
      of: ({ details }) => details?.[0]?.reimburseAmount,
    },
    fields: [...spent, ...money],
    async payAnew(page) {
      if (await text(page, '请选择账户').count())
        await payCash(page, '4')
    },
    closing: ['生效'],
    effect: 'active',
  },
  {
    ...order,
    async enter(page) {
      await order.enter(page)
      await choose(page, '预售主题', '年货节')
    },
  },
]
