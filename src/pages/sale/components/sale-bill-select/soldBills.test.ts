import type { Bill, Line, SaleBillRow } from '@/api/bill'
import { expect, it } from 'vitest'
import { fits, returnableLines, returnAgainst } from './soldBills'

const row = (fields: Partial<SaleBillRow>) => ({ id: 'sale', customerId: 'shop', dataSourceType: 25, ...fields }) as SaleBillRow
const ofOrder = row({ dataSourceType: '28', busiType: 0, busiTypeName: '定品定量', saleBookingId: 'order', originalOrderNo: 'DD1', address: '后门', contacter: '小李' })

it.each<[string, SaleBillRow, SaleBillRow[], boolean]>([
  ['the first, whatever it is', ofOrder, [], true],
  ['another of the same customer', row({}), [row({})], true],
  ['another customer\'s', row({ customerId: 'other' }), [row({})], false],
  ['one of an order beside others', ofOrder, [row({})], false],
  ['any beside one of an order', row({}), [ofOrder], false],
])('ticks %s', (_, bill, ticked, isAllowed) => {
  expect(fits(bill, ticked)).toBe(isAllowed)
})

it('offers what is left of the lines that went out, without their batches', () => {
  const line = (id: string, quantity: number, returnedQuantity?: number) => ({ id, quantity, returnedQuantity, manufactureDate: '2024-01-01' }) as Line
  const billDetail = [line('part', 10, 4), line('gone', 3, 3), line('back', -2), line('weighed', 0.3, 0.1)]
  expect(returnableLines({ id: 'sale', billDetail } as Bill)).toMatchObject([
    { busiOrderGoodsId: 'part', billRelationId: 'sale', canReturnQuantity: 6, manufactureDate: '' },
    { busiOrderGoodsId: 'weighed', canReturnQuantity: 0.2 },
  ])
})

it('keeps nothing of a sale that was ticked before', () => {
  const original = { id: 'return', handledBy: 'me', billDetail: [] as Line[] } as Bill
  const first = { ...returnAgainst(ofOrder, original, original), remarks: '明天取', phone: '138' }
  expect(first).toMatchObject({ id: 'return', dataSourceType: '70', busiType: 0, saleBookingId: 'order', handledBy: 'me', contacter: '小李' })

  const second = returnAgainst(row({}), first, original)
  expect(second).toMatchObject({ dataSourceType: '71', saleBookingId: '', originalOrderNo: '', remarks: '明天取' })
  expect([second.busiType, second.address]).toEqual([undefined, undefined])
  expect(returnAgainst(row({ customerId: 'other' }), first, original).phone).toBeUndefined()

  const sent = { ...second, billAssist: [{ assistType: 3, costAmount: 20 }] } as Bill
  const next = returnAgainst(row({ customerId: 'other' }), sent, sent)
  expect(next.billAssist).toBeUndefined()
  expect(returnAgainst(row({ id: 'next', customerId: 'other' }), { ...next, billAssist: sent.billAssist }, sent).billAssist).toEqual(sent.billAssist)
})
