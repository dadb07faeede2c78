import type { Locator, Page } from '@playwright/test'
import type { Field, Stored, StoredLine } from './fields'
import dayjs from 'dayjs'
import { idOf } from '../../backend/kit/make'
import { pressBack, text, top } from '../support/app'
import { row, sheet, typeNumber } from '../support/records'
import { ADDED, FIRST } from '../support/resent-stock'
import { tapFoot, typeOver } from '../support/sale'
import { swipeLeft } from '../support/thumb'
import { FIGURES, isNew } from './fields'

const WATER = '清泉天然水'
const MORE_WATER = '山涧纯净水'
const MILK = '晨露纯牛奶'
const NOTES = ['轻放', '易碎', '冷藏']
const NONE = '0'

/** The cell with this label, to which some types of bill add words. The first one: a gift has a cell of its own. */
const cell = (page: Page, label: string) => top(page).locator('.line-cell').filter({ has: page.getByText(new RegExp(`^(?:退货)?${label}(?:\\(.+\\))?$`)) }).first()
const figureOf = (label: string) => (page: Page, value: string) => typeOver(cell(page, label).getByRole('textbox').first(), value)

/** Adds the line, or removes it. It may be there, or gone, already: the user may have given up his last change to it. */
export async function enterLine(page: Page, line: Locator, value: string, add: () => Promise<unknown>) {
  const isThere = await line.count() > 0
  if (value === NONE && isThere) {
    await swipeLeft(page, line)
    await text(page, '删除').last().tap()
  }
  else if (value !== NONE && !isThere) {
    await add()
  }
}

const SPECS: Record<string, string> = { [WATER]: '550ml', [MORE_WATER]: '350ml', [MILK]: '250ml' }

/** A save doesn't always send the names of its goods. */
function lineOf({ billDetail }: Stored, goods: string, isGift = false): StoredLine | undefined {
  const id = idOf('goods', '东桥食品批发', goods, SPECS[goods] ?? '')
  return billDetail.find(line => (line.name === goods || line.goodsId === id) && Boolean(line.isGift) === isGift)
}

/** How the pages of some types of bill change their goods. */
interface Editor {
  goods: string
  open: (page: Page) => Promise<unknown>
  confirm: (page: Page) => Promise<unknown>
}

type InLine = Pick<Field, 'name' | 'values' | 'enter' | 'resets' | 'begun' | 'adds'> & { of: (line: StoredLine) => unknown }

function inLine({ goods, open, confirm }: Editor, { of, enter, ...field }: InLine): Field {
  return {
    ...field,
    async enter(page, value) {
      await open(page)
      await enter(page, value)
      await confirm(page)
    },
    of(stored) {
      const line = lineOf(stored, goods)
      return line && of(line)
    },
  }
}

const quantity: InLine = { name: '数量', values: FIGURES, enter: figureOf('数量'), of: line => line.unitQuantity }
const unit: InLine = {
  name: '单位',
  values: ['箱', '瓶'],
  async enter(page, value) {
    const current = cell(page, '数量').getByText(/^[箱瓶]$/)
    if (await current.textContent() === value)
      return
    await current.tap()
    await sheet(page).getByText(value, { exact: true }).tap()
  },
  of: line => line.unitName,
  resets: ['单价', '折扣率'],
}
const lineRemarks: InLine = {
  name: '商品备注',
  values: NOTES,
  enter: (page, value) => cell(page, '备注').locator('textarea').fill(value),
  of: line => line.remarks,
}

// Goods that are sold and bought

/** A new bill has a page of its own for its goods. */
async function toGoods(page: Page) {
  if (isNew(page))
    await pressBack(page)
}

async function fromGoods(page: Page) {
  await top(page).locator('.goods-list-item').first().waitFor()
  if (isNew(page))
    await tapFoot(page, '去下单')
}

const chosen = (page: Page, goods: string) => top(page).locator('.goods-list-item').filter({ hasText: goods, visible: true }).first()

function tradedAs(goods: string): Editor {
  return {
    goods,
    async open(page) {
      await toGoods(page)
      await chosen(page, goods).tap()
    },
    async confirm(page) {
      await tapFoot(page, '保存')
      await fromGoods(page)
    },
  }
}

const traded = tradedAs(WATER)

export const tradedQuantity = inLine(traded, quantity)

function more(goods: string): Field {
  return {
    name: goods,
    values: ['4', NONE],
    async enter(page, value) {
      await toGoods(page)
      await enterLine(page, chosen(page, goods), value, async () => {
        // The goods of a new bill were chosen on the page below.
        await (isNew(page) ? pressBack(page) : text(page, '加商品').tap())
        await top(page).locator('.search-bar input').fill(goods)
        await typeNumber(top(page).locator('.goods-row').filter({ hasText: goods }).first(), value)
        await tapFoot(page, '选好了')
      })
      await fromGoods(page)
    },
    of: stored => lineOf(stored, goods)?.unitQuantity,
    begun: NONE,
    adds: true,
  }
}

export const tradedLines: Field[] = [inLine(traded, unit), inLine(traded, lineRemarks), more(MORE_WATER)]

/** Production dates of the batches in stock, the same for all goods that have batches. */
const BATCHES = [170, 60, 7].map(days => dayjs().subtract(days, 'day').format('YYYY-MM-DD'))

/** The batch from which the milk comes that `addBatch` puts on the bill. */
export const batch: Field & { begun: string } = {
  ...inLine(tradedAs(MILK), {
    name: '批次',
    values: BATCHES,
    async enter(page, value) {
      await text(page, '批次').first().tap()
      for (const date of BATCHES)
        await typeOver(top(page).locator('.batch').filter({ hasText: date }).getByRole('textbox').first(), date === value ? '1' : NONE)
      await tapFoot(page, '确定')
    },
    of: ({ billManufactureDate = [] }) => billManufactureDate.map(({ manufactureDate }) => manufactureDate).join(),
  }),
  begun: BATCHES[0],
}

export async function addBatch(page: Page) {
  await more(MILK).enter(page, '4')
  await batch.enter(page, batch.begun)
}

/** For bills whose price and discount aren't fixed by an agreement. */
export const price = inLine(traded, { name: '单价', values: ['31', '32', '33'], enter: figureOf('单价'), of: line => line.originalPrice })
export const discount = inLine(traded, { name: '折扣率', values: ['91', '92', '93'], enter: figureOf('折扣率'), of: line => line.discountRate })

export const gift: Field = {
  ...inLine(traded, { name: '赠送', values: ['2', '3', NONE], enter: figureOf('赠送'), of: () => '' }),
  of: stored => lineOf(stored, WATER, true)?.unitQuantity,
  begun: NONE,
  adds: true,
}

/** What the customer is charged besides. */
export const charged: Field = {
  name: '费用合计',
  values: FIGURES,
  async enter(page, value) {
    if (!await row(top(page), '费用合计').count())
      await top(page).getByText(/^(?:应收|退货)合计$/).first().tap()
    await row(top(page), '费用合计').tap()
    const fee = sheet(page).locator('.fee').first()
    await typeOver(fee.getByRole('textbox'), value)
    for (const [label, item] of [['费用项', '陈列费'], ['收入项', '营业外收入']]) {
      if (await row(fee, label).getByText('请选择').count()) {
        await row(fee, label).tap()
        await sheet(page).getByText(item).first().tap()
      }
    }
    await sheet(page).getByText('保存', { exact: true }).tap()
  },
  of: ({ billAssist }) => billAssist?.[0]?.costAmount,
}

// Goods in a warehouse

const stocked: Editor = {
  goods: FIRST,
  open: page => top(page).getByText(FIRST).tap(),
  confirm: page => top(page).locator('.pub-suspend').getByText(/^确[定认]$/).tap(),
}

export const stockedQuantity = inLine(stocked, quantity)

export const stockedLines: Field[] = [inLine(stocked, { ...unit, resets: [] }), inLine(stocked, lineRemarks)]

export function moreStock(add: (page: Page, goods: string, isFirst: boolean) => Promise<unknown>): Field {
  return {
    name: ADDED,
    values: ['1', NONE],
    enter: (page, value) => enterLine(page, top(page).getByText(ADDED), value, () => add(page, ADDED, false)),
    of: stored => lineOf(stored, ADDED)?.unitQuantity,
    begun: NONE,
    adds: true,
  }
}

const bearer = (page: Page) => top(page).locator('.bearer').first()

/** Who bears a loss besides the company. */
export const bearers: Field = {
  name: '承担',
  values: ['顺路物流 5', '顺路物流 6', '高桥装卸队 6', NONE],
  async enter(page, value) {
    if (!await top(page).locator('.amount-process').filter({ visible: true }).count())
      await text(page, '盈亏金额处理').tap()
    if (value === NONE) {
      if (await bearer(page).count())
        await top(page).getByLabel('删除承担单位').first().tap()
      return
    }
    if (!await bearer(page).count())
      await top(page).getByLabel('添加承担单位').tap()
    const [unit, amount] = value.split(' ')
    if (!await bearer(page).getByText(unit).count()) {
      await bearer(page).locator('.unit').tap()
      await top(page).getByText(unit).first().tap()
    }
    await typeOver(bearer(page).getByRole('textbox').first(), amount)
  },
  of: ({ gainLossFinance = [] }) => gainLossFinance.filter(({ otherCompanyName }) => otherCompanyName)
    .map(({ otherCompanyName, financeAmount }) => `${otherCompanyName} ${Number(financeAmount)}`)
    .join() || NONE,
  begun: NONE,
}
