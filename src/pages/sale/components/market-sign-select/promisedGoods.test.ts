import type { Bill, Line, MarketAgreement } from '@/api/bill'
import { expect, it } from 'vitest'
import { paidOut } from './promisedGoods'

const prepared = { id: 'new', customerId: 'promised', dataSourceId: 'a', goodsBillDetail: [{ id: '1' } as Line] }
const lines = [{ id: '0' } as Line]

it.each<[string, Partial<Bill>, string, Partial<Bill>]>([
  ['of this agreement keeps its header', { dataSourceId: 'a', billDetail: lines }, 'a', { id: 'old', remarks: 'agreed' }],
  ['of an order loses it', { dataSourceId: 'o', saleBookingId: 'o', billDetail: lines }, 'a', { id: 'new', customerId: 'promised', saleBookingId: undefined }],
  ['keeps its remark when another agreement was tapped last', { dataSourceId: 'a', billDetail: lines }, 'b', { remarks: 'own' }],
])('a bill %s', (_, fields, tapped, expected) => {
  const bill = { id: 'old', customerId: 'other', remarks: 'own', ...fields } as Bill
  const changes = paidOut('a', prepared, [], bill, { id: tapped, remark: 'agreed' } as MarketAgreement)
  expect({ ...bill, ...changes }).toMatchObject({ ...expected, billDetail: [{ id: '1' }] })
})
