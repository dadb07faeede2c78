import type { Page } from '@playwright/test'
import { pathOf, text, top } from '../support/app'
import { choose, fill, row, sheet } from '../support/records'
import { DOUBLE_TAP } from '../support/sale'

/** What is read of a stored bill, whatever its kind. */
export interface Stored {
  [field: string]: unknown
  id: string
  billId: string
  billNo: string
  billDetail: StoredLine[]
  billAssist?: { costAmount: unknown }[]
  details?: { incomeExpenditureName: string, reimburseAmount: unknown, remarks?: string }[]
  gainLossFinance?: { financeAmount: unknown, otherCompanyName?: string }[]
  shippers?: { shipperName: string }[]
  billPayment?: { fundAccountId?: string, paymentAmount: unknown }[]
}

export interface StoredLine {
  goodsId: string
  name?: string
  isGift?: boolean
  unitQuantity: unknown
  unitName: string
  originalPrice?: unknown
  discountRate?: unknown
  remarks?: string
  billManufactureDate?: { manufactureDate: string }[]
}

export interface Field {
  name: string
  /** What is entered, one after the other. */
  values: string[]
  enter: (page: Page, value: string) => Promise<unknown>
  /** The value on the stored bill. */
  of: (stored: Stored) => unknown
  /** Set if only a new bill, or only a saved one, takes this field and keeps it. */
  only?: 'new' | 'saved'
  /** What stands there before anything is entered, if that is to be seen on the bill. */
  begun?: string
  /** Adds something of its own to the bill, such as a line. Once the bill is closed, the app offers a new one for it. */
  adds?: boolean
  /** Other fields that lose what was typed when this one is changed. */
  resets?: string[]
}

/** Whether the page holds a bill that was never saved. */
export const isNew = (page: Page) => !/[?&](?:id|billId)=|edit=true/.test(pathOf(page))

export const WORDS = ['周六送', '送到后门', '先打电话']
export const FIGURES = ['6', '7', '8', '9']

/** Some rows are folded in under the title of their card. */
async function unfold(page: Page, name: string) {
  for (const title of ['单据编号', '更多信息']) {
    if (await row(top(page), name).count())
      return
    if (await text(page, title).count())
      await text(page, title).tap()
    await page.waitForTimeout(DOUBLE_TAP)
  }
}

export function field(name: string, values: string[], enter: Field['enter'], of: string | Field['of']): Field {
  return {
    name,
    values,
    async enter(page, value) {
      await unfold(page, name)
      await enter(page, value)
    },
    of: typeof of === 'string' ? stored => stored[of] : of,
  }
}

export const words = (name: string, of: string) => field(name, WORDS, (page, value) => fill(page, name, value), of)
export const choice = (name: string, values: string[], of: string | Field['of']) => field(name, values, (page, value) => choose(page, name, value), of)

/** A day of this month. */
export function day(name: string, of: string): Field {
  const days = ['11', '12', '13', '14'].filter(day => Number(day) !== new Date().getDate())
  return field(name, days, async (page, value) => {
    await row(top(page), name).tap()
    await sheet(page).locator('.days', { has: page.locator('.selected') }).getByText(value, { exact: true }).tap()
    await page.waitForTimeout(DOUBLE_TAP)
    if (await sheet(page).getByText('时间', { exact: true }).count())
      await sheet(page).getByText('确定', { exact: true }).tap()
  }, stored => String(stored[of]).slice(8, 10))
}

export const remarks: Field = {
  name: '备注',
  values: WORDS,
  enter: (page, value) => top(page).locator('textarea').last().fill(value),
  of: stored => stored.remarks,
}
