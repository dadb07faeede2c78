import type { StoredBill } from './data/bills'
import type { Page } from './records'
import type { Bill } from '@/api/bill'
import { expect, it } from 'vitest'
import { SALE_LINE } from '../src/bills/lines/saleLine'
import { getBillSaveModel } from '../src/bills/lines/saveBody'
import { createApp } from './app'
import { Client } from './client'

it('every open sample bill can be saved as it is and take effect, but for the one that is short of goods', async () => {
  const boss = await new Client(createApp()).logIn('王建国')
  const { records } = await boss.get<Page<StoredBill>>('bill/sale/list/page', { data: { state: [0, 6] }, page: { size: 999 } })
  const refused: unknown[] = []
  for (const { id, billState, remarks, saleAmount, receivableAmount, openAmount } of records) {
    if (billState === 0) {
      const bill = await boss.get<Bill>(`bill/sale/detail/byid?id=${id}`)
      expect(await boss.get('bill/sale/save?tradeActionKind=20&ignoreError=true', getBillSaveModel(bill, SALE_LINE)))
        .toMatchObject({ saleAmount, receivableAmount, openAmount })
    }
    if (!(await boss.ask('bill/sale/active?ignoreError=true', [{ billId: id }])).success)
      refused.push(remarks)
  }
  expect(refused).toEqual(['库存不够，不能生效'])
}, 20_000)
