import { expect, it } from 'vitest'
import { accepted, device } from '../../../../tests/support/uni'
import { saleTypes } from './saleTypes'

it('a gift is one, however the server writes the code of its type', async () => {
  device.onRequest = () => accepted({ records: [{ code: 2, name: '赠送', isAmountClearing: true }] })
  expect(await saleTypes.list()).toMatchObject([{ code: '2', fields: { saleSpecialCode: '2', isGift: true } }])
})
