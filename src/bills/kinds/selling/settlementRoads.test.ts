import type { SettlementSubmission } from '../../settlement-page/roads'
import type { Bill, PaymentLine } from '@/api/bill'
import { expect, it, vi } from 'vitest'
import { STATES } from '../../core/actions'
import { sale } from '../sale/trade'
import { sellingRoads } from './settlementRoads'

vi.mock('@dcloudio/uni-app', async () => (await import('../../../../tests/support/page-hooks')).pageHooks)

const cash: PaymentLine = { paymentType: 0, fundAccountId: '1', paymentAmount: 50 }
const debt: PaymentLine = { paymentType: 2, paymentAmount: 10 }
/** An online payment. All of them go into the same account. */
const online = (paymentAmount: number, id?: string): PaymentLine => ({ paymentType: 0, fundAccountId: '2000', acctAttr: true, paymentAmount, id })
const stored = [online(30, 'a'), online(20, 'b')]

it.each([
  ['only those that are paid online', stored, [cash, debt, ...stored]],
  ['all', [debt, ...stored, cash], [debt, ...stored, cash]],
  ['none', undefined, [cash, online(30), online(20), debt]],
])('a bill keeps each of its payments when the server answers %s', (_, billPayment, kept) => {
  const bill = { billState: STATES.CHECKED.code } as Bill
  const sent = { trade: sale, bill, leave: () => {}, settlement: { billPayment: [cash, online(30), online(20), debt] } } as unknown as SettlementSubmission
  const heard = vi.fn()
  uni.$on(sale.names.settlement.event, heard)
  sellingRoads(vi.fn(), vi.fn()).payments(sent)!.after(sent, { billPayment })
  uni.$off(sale.names.settlement.event, heard)
  expect(heard).toHaveBeenCalledWith(expect.objectContaining({ billPayment: kept }))
})
