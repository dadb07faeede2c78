import type { Num, PaymentLine } from '@/api/bill'
import { expect, it } from 'vitest'
import { withDebt } from './debt'

const cash = (paymentAmount: Num): PaymentLine => ({ paymentType: 0, fundAccountId: 'cash', paymentAmount })
const debt = (paymentAmount: number, accountingPeriodDays = 30): PaymentLine => ({ paymentType: 2, paymentAmount, accountingPeriodDays })

it.each<[string, PaymentLine[], due: number, days: Num | undefined, PaymentLine[]]>([
  ['everything on account', [], 84.5, 15, [debt(84.5, 15)]],
  ['the rest on account', [cash('50')], 84.5, '60', [cash('50'), debt(34.5, 60)]],
  ['nothing on account once all is paid', [debt(100), cash(100)], 100, 30, [cash(100)]],
  ['one debt after several attempts, with the period agreed before', [debt(40, 45), cash(80), debt(100)], 100, undefined, [cash(80), debt(20, 45)]],
  ['what was paid too much, once the bill is lowered', [cash(80), debt(20)], 50, undefined, [cash(80), debt(-30)]],
  ['a customer in credit', [cash(-30)], -50, 0, [cash(-30), debt(-20, 0)]],
  ['thirds without a tail', [cash(0.1), cash(0.2)], 0.3, 30, [cash(0.1), cash(0.2)]],
])('leaves %s', (_, lines, due, days, settled) => {
  expect(withDebt(lines, due, { restCode: 2 }, days)).toEqual(settled)
})
