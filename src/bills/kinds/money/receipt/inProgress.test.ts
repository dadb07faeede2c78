import type { WriteoffRow } from '@/api/moneyModel'
import { beforeEach, expect, it } from 'vitest'
import { STATES } from '@/bills/core/actions'
import { storage } from '@/common/utils/storage'
import { clearStorageAll, enterAt, getFormModelStorage, getWriteoffs, handleCustomer, keepUnfinishedPayment, replaceForm, setType, setWriteoffs, takeUnfinishedPayment, takeUp } from './inProgress'

const open = (billId: string, writeoffAmount: number, more = {}): WriteoffRow => ({ billId, billCatId: 5, writeoffAbleAmount: writeoffAmount, writeoffAmount, ...more })

function pickCustomer(id: string) {
  storage.set('receiptComegoList', [{ id, name: `客户${id}` }])
  handleCustomer()
}

beforeEach(() => {
  clearStorageAll()
  replaceForm({ id: '1', receiptType: '0', customerId: 'A', isSupplier: true, supplierId: 'S', payments: { receiptsBalance: 5 }, differenceAmount: 3 })
  setWriteoffs([open('sale', 100.1), open('return', -20.2, { billCatId: 6 }), open('display', 30.3, { billCatId: 33 }), open('freight', 0.7, { comegoType: 3 })])
  keepUnfinishedPayment({ tab: 1 })
})

it('counts returns and market expenses against the bills, to the cent', () => {
  expect(getFormModelStorage()).toMatchObject({ receivableAmount: 50.3, writeoffReceivableAmount: 79.9, writeoffExpensesAmount: 30.3, writeoffOtherReceivableAmount: 0.7 })
})

it('keeps everything when the same customer is picked again', () => {
  pickCustomer('A')
  expect([getWriteoffs().length, getFormModelStorage().payments, takeUnfinishedPayment()]).toEqual([4, { receiptsBalance: 5 }, { tab: 1 }])
})

it.each([
  ['customer', () => pickCustomer('B')],
  ['type', () => setType(getFormModelStorage(), '6', '收投入资本')],
])('brings no bill and no payment along to another %s', (_, change) => {
  change()
  const { writeoffs, payments, supplierId } = getFormModelStorage()
  expect([getWriteoffs(), writeoffs, payments, supplierId, takeUnfinishedPayment()]).toEqual([[], [], {}, undefined, {}])
})

it('lets no pick of an earlier receipt replace the customer', () => {
  storage.set('receiptComegoList', [{ id: 'B', name: '客户B' }])
  replaceForm({ id: '2', receiptType: '0', customerId: 'C' })
  handleCustomer()
  expect(getFormModelStorage().customerId).toBe('C')
})

it('goes on with a receipt that has arrived, wherever it was begun, but not with an earlier correction', () => {
  const billState = STATES.SAVED.code
  enterAt('visit7')
  replaceForm({ id: 'arrived', billState })
  enterAt('saved')
  replaceForm({ id: 'corrected', billState })
  expect(['corrected', 'arrived'].map(takeUp)).toEqual([undefined, { id: 'arrived', billState }])
  expect(getFormModelStorage().id).toBe('arrived')
})
