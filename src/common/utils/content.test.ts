import { expect, it } from 'vitest'
import { contentOf, isAsSent } from './content'

const sent = { id: '1798386829202000024', remarks: '', phone: '073185001000', billDetail: [{ unitQuantity: 5, isGift: false }], billPayment: [] }

it('however a server writes it, the same content is the same', () => {
  const stored = { ...sent, billDetail: [{ unitQuantity: '5.00', isGift: null, costPrice: 3 }], remarks: null, billPayment: null, updateTime: '8:00' }
  expect(isAsSent(stored, sent)).toBe(true)
})

it.each([
  ['another figure', { ...sent, billDetail: [{ unitQuantity: 6 }] }],
  ['a line more', { ...sent, billDetail: [...sent.billDetail, { unitQuantity: 1 }] }],
  ['what was emptied since', { ...sent, remarks: '送到后门' }],
  ['a long id that differs in its last digit', { ...sent, id: '1798386829202000025' }],
  ['a number that begins with a 0', { ...sent, phone: '73185001000' }],
  ['a text that only looks like the same figure', { ...sent, phone: '12.50' }, { ...sent, phone: '12.5' }],
  ['what was taken away as a whole', { payments: { cash: [5] } }, { payments: {} }],
])('tells %s', (_, stored, typed: object = sent) => {
  expect(isAsSent(stored, typed)).toBe(false)
  expect(contentOf(stored)).not.toBe(contentOf(typed))
})

it('knows what a page holds to the letter, but not in which order, nor how something was left empty', () => {
  expect(contentOf({ price: '5', note: '' })).toBe(contentOf({ note: null, price: 5, lines: [] }))
  expect(contentOf({ note: '1.50' })).not.toBe(contentOf({ note: '1.5' }))
  expect(contentOf({ price: 0 })).not.toBe(contentOf({ price: '' }))
})
