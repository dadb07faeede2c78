import type { Page } from '@playwright/test'
import type { Customer } from '../../src/api/customer'
import { mapValues } from 'es-toolkit'
import { idOf } from '../../backend/kit/make'
import { Client } from '../../backend/testing/client'
import { CATS } from '../../src/common/config/bills'
import { expect, logIn, openPage, pressBack, test, text, top } from '../support/app'
import { expectStamp } from '../support/day/phone'
import { searchList } from '../support/lists'
import { cards, tap } from '../support/records'
import { openSale, tapFoot } from '../support/sale'
import { swipeLeft } from '../support/thumb'

const TENANT = '东桥食品批发'
const sample = (kind: string, ...names: string[]) => idOf(kind, TENANT, ...names)

/** Stock in small units, and the money of the whole company. */
interface Books {
  mainWarehouse: number
  eastWarehouse: number
  funds: number
  owedToUs: number
  owedByUs: number
}

async function openBooks(baseURL: string) {
  const client = await new Client({ request: (path, init) => fetch(baseURL + path, init) }).logIn('王建国')
  async function total(report: string, figure: string, condition = {}) {
    const { aggregate } = await client.get<{ aggregate: Record<string, number> }>('report/task/realtime', { code: `report.${report}`, condition: { dateRangeKind: 30, ...condition } })
    return aggregate[figure]
  }
  const stockIn = (warehouse: string) => total('stg.stock.10', 'bookQuantity', { warehouseIds: [sample('warehouse', warehouse)] })
  return {
    read: async (): Promise<Books> => ({
      mainWarehouse: await stockIn('主仓库'),
      eastWarehouse: await stockIn('城东仓'),
      funds: await total('databoart.fund', 'balance'),
      owedToUs: await total('current.query.balance.customer', 'offsetReceivableBalance'),
      owedByUs: await total('databoart.fin.payable', 'payablesBalance'),
    }),
    usableAdvance: async (customer: string) =>
      (await client.get<Customer>(`customer/getone?id=${sample('customer', customer)}`)).commonAdvanceReceiptsAmount!,
  }
}

async function pressAndAgree(page: Page, button: string) {
  await tapFoot(page, button)
  await tap(page, '确定')
}

async function chooseAndAgree(page: Page, action: string) {
  await top(page).getByRole('button', { name: '更多', exact: true }).tap()
  await tap(page, action)
  await tap(page, '确定')
}

interface Steps {
  /** The buttons that put a saved bill into effect. */
  forward: string[]
  /** What it does to the books. */
  changes: Partial<Books>
  /** The page that opens for corrections once the effect is taken back, if there is one. */
  editor?: string
}

/** Puts the open bill into effect twice. The first time the effect is taken back (取消生效), the second time the bill is reversed (红冲). */
async function takeBackTwice(page: Page, baseURL: string, { forward, changes, editor }: Steps) {
  const { read } = await openBooks(baseURL)
  const before = await read()

  async function putIntoEffect() {
    for (const button of forward)
      await tapFoot(page, button)
    await expectStamp(page, '已生效')
    expect(await read()).toEqual(mapValues(before, (figure, name) => expect.closeTo(figure + (changes[name] ?? 0), 2)))
  }
  await putIntoEffect()
  await pressAndAgree(page, '取消生效')
  await expect(text(page, editor ?? '已保存')).toBeVisible()
  expect(await read()).toEqual(before)

  await putIntoEffect()
  await chooseAndAgree(page, '红冲')
  await expectStamp(page, '已红冲')
  expect(await read()).toEqual(before)
}

/** A saved sale of 江边烧烤. */
const PAID_IN_ALL_WAYS = '现金、转账、代收、预收款和市场费用都有'

test('a sale is taken back step by step, with its goods and all that was paid', async ({ page, baseURL }) => {
  await logIn(page)
  await openSale(page, PAID_IN_ALL_WAYS)
  await tapFoot(page, '审核')
  await expectStamp(page, '已审核')
  await pressAndAgree(page, '取消审核')
  await expectStamp(page, '已保存')

  const paid = 120.5 + 80 + 50.05
  await takeBackTwice(page, baseURL!, {
    forward: ['审核', '生效'],
    changes: { mainWarehouse: -(8 * 24 + 6), funds: paid, owedToUs: 471.4 - paid },
    editor: '销售单修改',
  })
  await pressBack(page)
  await expect(cards(page)).toContainText('已红冲')
})

interface Saved extends Steps {
  page: string
  /** Where such bills are made void, if not on their pages, and words that find one. */
  list?: [address: string, words: string]
}

const BILLS: Record<string, Saved> = {
  'a sale return': {
    page: `sale/return/detail/detail?billId=${sample('sale', '临期奶和破损的面')}`,
    forward: ['审核', '生效'],
    changes: { mainWarehouse: 10 + 2, owedToUs: -39 },
    editor: '销售退货单修改',
  },
  'a purchase': {
    page: `purchase/detail/index?billId=${sample(CATS.PURCHASE.code, '竹影茶业', '50')}`,
    forward: ['生效'],
    changes: { mainWarehouse: 4 * 15, owedByUs: 129.36 },
    list: ['purchase/list/index', '整车到货'],
  },
  'a purchase return': {
    page: `purchaseReturn/detail/index?billId=${sample(CATS.PURCHASE_RETURN.code, '竹影茶业', '50')}`,
    forward: ['生效'],
    changes: { mainWarehouse: -4 * 15, owedByUs: -129.36 },
  },
  'a receipt': {
    page: `receipt/info/info?strictMode=false&id=${sample(CATS.RECEIPT.code, '转账待确认')}`,
    forward: ['生效'],
    changes: { funds: 15, owedToUs: -15 },
  },
  'an advance': {
    page: `collection/info/info?strictMode=false&id=${sample(CATS.ADVANCE_PAYMENT.code, '下月货款')}`,
    forward: ['生效'],
    changes: { funds: 500, owedToUs: -500 },
  },
  'a fee bill': {
    page: `fee/info/info?id=${sample(CATS.FEE_EXPENSE.code, '打印纸')}`,
    forward: ['生效'],
    changes: { funds: -86.5 },
  },
  'a transfer': {
    page: `dispatch/detail/detail?id=${sample('DB', '补车仓的货')}`,
    forward: ['发货', '取消发货', '发货并收货'],
    changes: { eastWarehouse: -(2 * 15 + 5) },
    list: ['dispatch/list/list', '补车仓的货'],
  },
  'a profit/loss bill': {
    page: `inventoryProfitLoss/detail?billId=${sample('YK', '运输破损，物流承担一部分')}`,
    forward: ['生效'],
    changes: { eastWarehouse: 4 - 24 },
    list: ['inventoryProfitLoss/index', '运输破损'],
  },
}

for (const [name, bill] of Object.entries(BILLS)) {
  test(`${name} leaves nothing in the books when its effect is taken back, nor when it is reversed`, async ({ page, baseURL }) => {
    await logIn(page)
    await openPage(page, `pages/${bill.page}`)
    await takeBackTwice(page, baseURL!, bill)
  })
}

/** Voids the only bill that these words find. */
async function voidInList(page: Page, list: string, words: string) {
  await openPage(page, `pages/${list}?dateRangeKind=90`)
  await searchList(page, words)
  await expect(cards(page)).toHaveCount(1)
  await swipeLeft(page, cards(page))
  await tap(page, '作废')
  await tap(page, '确定')
  await expect(cards(page)).toContainText('已作废')
}

test('bills of goods and money are made void while they are only saved', async ({ page, baseURL }) => {
  const { usableAdvance } = await openBooks(baseURL!)
  const advance = await usableAdvance('江边烧烤')
  await logIn(page)
  await voidInList(page, 'sale/list/list', PAID_IN_ALL_WAYS)
  expect(await usableAdvance('江边烧烤')).toBe(advance + 60)

  for (const [name, { page: address, list }] of Object.entries(BILLS)) {
    await test.step(name, async () => {
      if (list) {
        await voidInList(page, ...list)
      }
      else {
        await openPage(page, `pages/${address}`)
        await chooseAndAgree(page, '作废')
        await expectStamp(page, '已作废')
      }
    })
  }
})
