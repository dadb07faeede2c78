import type { Permissions } from '../core/permissions'
import type { Bill, PaymentLine } from '@/api/bill'
import type { BusiSetup } from '@/common/types'
import { expect, it } from 'vitest'
import { saleReturnCard } from '../kinds/saleReturn/card'
import { soldCard } from '../kinds/selling/card'
import { cardOf, isPayable } from './card'

function bill(billPayment: PaymentLine[], more: Partial<Bill> = {}) {
  return { billDetail: [{ saleAmount: 60.1 }, { saleAmount: 60 }, { saleAmount: -20 }], billPayment, ...more } as Bill
}

const debt = { paymentType: 2, paymentAmount: 999 }

it('tells how a sale is paid, in the order of the ways', () => {
  const expenses = [
    { paymentType: 4, paymentAmount: 10.1, offsetAmount: 10.1, billNo: 'SC1' },
    { paymentType: 4, paymentAmount: 0.2, offsetAmount: 0.2, billNo: 'SC2' },
  ]
  const sold = bill([
    expenses[0],
    { paymentType: 5, paymentAmount: 5 },
    debt,
    { paymentType: 1, paymentAmount: '20.3', employeeName: '李晓明' },
    expenses[1],
    { paymentType: 0, paymentAmount: 0.1, fundAccountName: '总部现金' },
  ], { billAssist: [{ assistType: 3, costAmount: 5 }], eraseOddAmount: 0.5 })

  const { settled, rest, rows, groups } = cardOf(soldCard, sold)
  expect(rows.map(({ tag, name, line }) => `${tag} ${name} ${line.paymentAmount}`)).toEqual(['资 总部现金 0.1', '代 李晓明代收 20.3', '预 使用预收款 5'])
  expect(groups).toEqual([{ code: 4, tag: '抵', name: '市场费用抵货款', amount: 10.3, bills: expenses }])
  expect([settled, rest]).toEqual([35.7, 68.9])

  // If the server names the bills that were used, the card shows those instead of the payment lines.
  const rebates = [{ billNo: 'SC3', offsetAmount: 10.3 }]
  expect(cardOf(soldCard, { ...sold, paymentDetail: { rebates } }).groups[0].bills).toEqual(rebates)
})

it('owes a customer the rest of his return, without its costs', () => {
  const returned = bill([debt, { paymentType: 5, paymentAmount: 7.5 }, { paymentType: 0, paymentAmount: 12.5, fundAccountName: '总部现金' }], {
    billAssist: [{ assistType: 3, costAmount: 10 }],
    eraseOddAmount: '0.1',
  })
  const { settled, rest, rows } = cardOf(saleReturnCard, returned)
  expect(rows.map(({ tag, name }) => tag + name)).toEqual(['资总部现金', '预转预收款'])
  expect([settled, rest]).toEqual([20, 70])
})

it.each<[string, Partial<PaymentLine>, number, boolean]>([
  ['an open payment', {}, 0, true],
  ['one under way', { payStatus: 1 }, 6, true],
  ['a paid one', { payStatus: 2 }, 0, false],
  ['one that is not saved yet', { id: undefined }, 0, false],
  ['cash', { acctAttr: false }, 0, false],
  ['a void bill', {}, 10, false],
])('offers the code for %s: %#', (_, line, billState, isOffered) => {
  expect(isPayable({ billState }, { id: '1', acctAttr: true, payStatus: 0, paymentType: 0, paymentAmount: 5, ...line })).toBe(isOffered)
})

it.each<[string, { editable?: boolean, strict?: boolean, billState?: number, rights: Partial<Permissions>, setup?: BusiSetup }, boolean]>([
  ['who edits the bill', { editable: true, rights: { update: true } }, true],
  ['who may settle an approved bill', { billState: 6, rights: { update_settle: true } }, true],
  ['who only looks at a saved bill', { rights: { update: true, update_settle: true } }, false],
  ['who comes from a report', { strict: true, billState: 6, rights: { update_settle: true } }, false],
  ['whose bills are settled when they take effect', { editable: true, rights: { update: true }, setup: { allowSettleSaleEffect: true } }, false],
])('lets settle, or not, %s', (_, { billState = 0, rights, setup, editable = false, strict = false }, isOffered) => {
  const card = { bill: bill([], { billState }), rights: rights as Permissions, setup, editable, strict, isAdd: false }
  expect(Boolean(soldCard.button!(card))).toBe(isOffered)
})
