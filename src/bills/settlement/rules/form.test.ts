import type { SettlementSpec } from '../types'
import type { Num, PaymentLine } from '@/api/bill'
import { expect, it } from 'vitest'
import { saleReturnSettlement } from '../../kinds/saleReturn/settlement'
import { soldSettlement } from '../../kinds/selling/settlement'
import { erasedIn, paymentLinesOf, restore, settle } from './form'
import { offsetLines, usedBills } from './offset'

/** A kind of bill whose odd amount is let off in the form, and which bounds the total on one side. */
const delivery: SettlementSpec<{ payments: PaymentLine[], eraseOddAmount: number }> = {
  ...soldSettlement,
  word: '实结金额',
  bound: 'above',
  sections: [{ is: 'erase' }, ...soldSettlement.sections],
  out: form => ({ payments: paymentLinesOf(form), eraseOddAmount: erasedIn(form) }),
}

const cash = (paymentAmount: Num, more: Partial<PaymentLine> = {}): PaymentLine => ({ paymentType: 0, fundAccountId: 'cash', paymentAmount, ...more })
const bank = (paymentAmount: Num): PaymentLine => ({ ...cash(paymentAmount), fundAccountId: 'bank' })
const online = (paymentAmount: Num): PaymentLine => ({ ...cash(paymentAmount), fundAccountId: 'online', acctAttr: true })
const advance = (paymentAmount: Num): PaymentLine => ({ paymentType: 5, paymentAmount })
const salesman = (paymentAmount: Num, employeeId = '7'): PaymentLine => ({ paymentType: 1, employeeId, paymentAmount })

/** The form with these lines entered, and how it is judged. */
function enter<Out>(spec: SettlementSpec<Out>, due: number, lines: PaymentLine[], { odd, balance, stored }: { odd?: Num, balance?: number, stored?: PaymentLine[] } = {}) {
  const { sections } = spec
  const form = restore(lines, sections, spec, odd)
  return { form, ...settle(form, sections, spec, { due, stored, balances: sections.map(() => balance) }) }
}

it.each<[string, SettlementSpec<unknown>, number, PaymentLine[], total: number, boundText: string]>([
  ['several ways', soldSettlement, 100, [cash(60), bank('30.5'), salesman(9.5)], 100, ''],
  ['a cent too much', soldSettlement, 100, [cash(60), bank(40.01)], 100.01, '结算金额不能大于应收金额'],
  ['a bill that pays back', soldSettlement, -80, [cash(-50)], -50, ''],
  ['more paid back than is due', soldSettlement, -80, [cash(-100)], -100, '结算金额不能小于应收金额'],
  ['the other way round, which may be set right elsewhere', soldSettlement, 80, [cash(-5)], -5, ''],
  ['money in for a bill of nothing', soldSettlement, 0, [cash(0.01)], 0.01, '结算金额不能大于应收金额'],
  ['money out for a bill of nothing', soldSettlement, 0, [cash(-0.01)], -0.01, '结算金额不能小于应收金额'],
  ['amounts of which only the beginning is typed', soldSettlement, 0, [cash('-'), bank('-.'), salesman('')], 0, ''],
  ['rounding after each addition', soldSettlement, 2.02, [cash(1.005), bank(1.005)], 2.02, ''],
  ['a return', saleReturnSettlement, 50, [cash(20), advance(31)], 51, '结算金额不能大于退货金额'],
  ['no lower bound', delivery, -80, [cash(-100)], -100, ''],
])('adds up %s', (_, spec, due, lines, total, boundText) => {
  expect(enter(spec, due, lines)).toMatchObject({ total, boundText })
})

it('counts an odd amount that is let off, and makes no payment of it', () => {
  const { total, out } = enter(delivery, 100, [cash(99.5)], { odd: 0.5 })
  expect(total).toBe(100)
  expect(out).toEqual({ payments: [cash(99.5)], eraseOddAmount: 0.5 })
})

it.each<[string, PaymentLine[], errors: string]>([
  ['nothing at all', [], ''],
  ['money without an account', [cash(5, { fundAccountId: undefined })], '0 0.account 请选择账户'],
  ['an account without money', [cash(5), bank('-')], '0 1.amount 请输入金额'],
  ['an account twice', [cash(5), bank(1), cash(6)], '0 0.account 账户不能相同, 0 2.account 账户不能相同'],
  ['an online account twice', [online(5), online(6)], ''],
  ['an online payment of nothing', [online('0')], '0 0.amount 金额必须大于0'],
  ['all of the advance', [advance(300)], ''],
  ['more than the advance', [advance('300.01')], '1 0.amount 预收款可用余额不足'],
  ['money that nobody collects', [salesman(5, '')], '2 0.person 请选择业务员'],
  ['a salesman who collects nothing', [salesman('-')], '2 0.amount 请输入代收金额'],
])('objects to what is wrong with %s', (_, lines, errors) => {
  const found = enter(soldSettlement, 1000, lines, { balance: 300 }).errors
  expect(found.map(({ section, field, text }) => `${section} ${field} ${text}`).join(', ')).toBe(errors)
})

it('draws on a balance only where there is one', () => {
  expect(enter(soldSettlement, 9, [advance(5)]).errors).toHaveLength(1)
  expect(enter(saleReturnSettlement, 9, [advance(5)]).errors).toEqual([])
})

it('hands a stored settlement back as it was, whatever it holds', () => {
  const market = { id: '5', paymentType: 4, paymentAmount: 3, offsetAmount: 3, marketExpensesId: '50', billNo: 'SC1' }
  const debt: PaymentLine = { id: '9', paymentType: 2, paymentAmount: 12, accountingPeriodDays: 45 }
  const unknown: PaymentLine = { id: '8', paymentType: 7, paymentAmount: 1 }
  const lines = [debt, cash(10, { id: '1' }), cash(20, { id: '2' }), salesman(4), salesman(2, '6'), advance(6), market, unknown]
  const { form, total, errors, out } = enter(soldSettlement, 58, lines, { stored: lines, balance: 6 })
  expect(form.parts.map(({ rows }) => rows.length)).toEqual([2, 1, 1, 1])
  expect(total).toBe(46)
  expect(errors).toEqual([])
  expect(new Set(out)).toEqual(new Set(lines.slice(1)))
})

it('keeps the stored line of a bill that is chosen again', () => {
  const [{ offset }] = soldSettlement.sections.filter(section => section.is === 'offset')
  const stored: PaymentLine[] = [{ id: '5', paymentType: 4, paymentAmount: 30, offsetAmount: 30, marketExpensesId: '50', billNo: 'SC1' }]
  const chosen = [{ ...usedBills(stored, offset)[0], offsetAmount: '12.5' }, { recepayableId: '51', billNo: 'SC2', offsetAmount: -2 }]
  expect(offsetLines(chosen, offset, stored)).toEqual([
    { id: '5', paymentType: 4, paymentAmount: 12.5, offsetAmount: 12.5, marketExpensesId: '50', billNo: 'SC1' },
    { id: '', paymentType: 4, paymentAmount: -2, offsetAmount: -2, marketExpensesId: '51', billNo: 'SC2' },
  ])
})
