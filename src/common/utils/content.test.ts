import { expect, it } from 'vitest'
import { contentOf, fingerprint, holds } from './content'

const sent = { id: '1798386829202000024', remarks: '', billDetail: [{ unitQuantity: 5, isGift: false }], billPayment: [] }

it('however a server writes it, the same content is the same', () => {
  const stored = { billDetail: [{ unitQuantity: '5.00', isGift: null, costPrice: 3 }], id: '1798386829202000024', remarks: null, billPayment: null, updateTime: '8:00' }
  expect(holds(stored, sent)).toBe(true)
  expect(contentOf({ price: '5.00', note: '' })).toBe(contentOf({ price: 5 }))
})

it.each([
  ['another figure', { ...sent, billDetail: [{ unitQuantity: 6 }] }],
  ['a line more', { ...sent, billDetail: [...sent.billDetail, { unitQuantity: 1 }] }],
  ['what was emptied since', { ...sent, remarks: '送到后门' }],
  ['a long id that differs in its last digit', { ...sent, id: '1798386829202000025' }],
])('tells %s', (_, stored) => {
  expect(holds(stored, sent)).toBe(false)
  expect(fingerprint(stored)).not.toBe(fingerprint(sent))
})
