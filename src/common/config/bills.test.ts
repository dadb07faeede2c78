import { expect, it } from 'vitest'
import { CATS, getBillCatById } from './bills'

it.each([
  [5, CATS.SALE],
  ['5', CATS.SALE],
  // Shared ids belong to the first entry.
  [25, CATS.ACCOUNTS_RECEIPT_ADJUSTMENT],
  [26, CATS.ACCOUNTS_PAYMENT_ADJUSTMENT],
  [183, CATS.SYS_ROLE],
  [45, CATS.DELIVERY],
  [231, undefined],
  [0, undefined],
  ['', undefined],
  [undefined, undefined],
])('finds the bill category of %j', (id, cat) => {
  expect(getBillCatById(id)).toBe(cat)
})
