import type { StoredBill } from '../../bills/billType'
import type { Page } from '../../kit/records'
import type { Bill, PaymentLine } from '@/api/bill'
import { expect, it } from 'vitest'
import { saleAmounts } from '../../../src/bills/kinds/selling/amounts'
import { saleBody } from '../../../src/bills/kinds/selling/body'
import { soldCard } from '../../../src/bills/kinds/selling/card'
import { soldSettlement } from '../../../src/bills/kinds/selling/settlement'
import { withDebt } from '../../../src/bills/settlement/rules/debt'
import { restore, settle } from '../../../src/bills/settlement/rules/form'
import { cardOf } from '../../../src/bills/trade/card'
import { CATS } from '../../../src/common/config/bills'
import { createApp } from '../../app'
import { Client } from '../../testing/client'

it('every open sample bill can be saved as it is and take effect, but for the one that is short of goods', async () => {
  const boss = await new Client(createApp()).logIn('王建国')
  const { records } = await boss.get<Page<StoredBill>>('bill/sale/list/page', { data: { state: [0, 6], billCatIds: [CATS.SALE.id] }, page: { size: 999 } })
  const refused: unknown[] = []
  for (const { id, billState, remarks, saleAmount, receivableAmount, openAmount } of records) {
    if (billState === 0) {
      const bill = await boss.get<Bill>(`bill/sale/detail/byid?id=${id}`)
      await boss.get('bill/sale/save?tradeActionKind=20&ignoreError=true', saleBody(bill, receivableAmount!))
      expect(await boss.get(`bill/sale/detail/byid?id=${id}`)).toMatchObject({ saleAmount, receivableAmount, openAmount })
    }
    if (!(await boss.ask('bill/sale/active?ignoreError=true', [{ billId: id }])).success)
      refused.push(remarks)
  }
  expect(refused).toEqual(['库存不够，不能生效'])
}, 20_000)

it('the server, the pages of a sale, its summary and its settlement tell the same amounts to the cent', async () => {
  const boss = await new Client(createApp()).logIn('王建国')
  const { records } = await boss.get<Page<StoredBill>>('bill/sale/list/page', { page: { size: 999 } })
  const sales = records.filter(({ billCatId }) => billCatId === CATS.SALE.id)
  expect(sales.length).toBeGreaterThan(100)
  for (const { id, receivableAmount } of sales) {
    const bill = await boss.get<Bill>(`bill/sale/detail/byid?id=${id}`)
    const { billPayment = [] } = bill
    const { due } = saleAmounts(bill)
    const sections = soldSettlement.sections
    const { total, out } = settle(restore(billPayment, sections, soldSettlement), sections, soldSettlement, { due })
    const { settled, rest } = cardOf(soldCard, bill)
    const debt = (lines: PaymentLine[]) => lines.find(({ paymentType }) => paymentType === soldSettlement.restCode)?.paymentAmount ?? 0
    expect({ due, settled, rest }, bill.remarks).toEqual({ due: receivableAmount, settled: total, rest: debt(withDebt(out, due, soldSettlement)) })
    if (billPayment.length)
      expect(rest, bill.remarks).toBe(debt(billPayment))
  }
}, 20_000)
