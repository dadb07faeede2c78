import type { Bill, Line } from '@/api/bill'
import { expect, it } from 'vitest'
import { reactive } from 'vue'
import { storage } from '@/common/utils/storage'
import { accepted, device, writeInOtherTab } from '../../../tests/support/uni'
import { sale } from '../kinds/sale/trade'
import { usePartyAndWarehouse } from './usePartyAndWarehouse'

const { party, warehouse } = sale.names.keys

function open(bill: Bill) {
  return usePartyAndWarehouse(sale, { moveTo: async () => ({ customerId: 'moved' }) }, {
    bill: () => bill,
    isSettled: () => false,
    change: fields => Object.assign(bill, fields),
    placeTyped: async () => {},
    moved() {},
    ready() {},
    giveUp() {},
    isClosed: () => false,
    attempt: step => step(),
  })
}

it('a warehouse that is chosen while the page gets ready gets all goods, also those that have their ids only now', async () => {
  const bill = reactive({ id: '1', customerId: '3', warehouseId: 'depot', billDetail: [{ id: '1' }] }) as unknown as Bill
  storage.set(party, [{ id: '3', name: '阳光超市' }])
  storage.set(warehouse, [{ id: 'shop', name: '门店仓' }])

  device.onRequest = ({ url, data }) => {
    if (url.includes('customer'))
      return accepted({ id: '3' })
    const asked = data as Line[]
    if (asked[0].warehouseId === 'car' && bill.billDetail.length < 2)
      bill.billDetail.push({ id: '2', warehouseId: 'shop' } as Line)
    return accepted(asked.map(({ id, warehouseId }) => ({ id, costPrice: warehouseId === 'car' ? 5 : 4 })))
  }

  const page = open(bill)
  page.prepare()
  await page.changeWarehouse({ id: 'car', name: '车仓' })

  expect(bill).toMatchObject({
    warehouseId: 'car',
    billDetail: [{ id: '1', warehouseId: 'car', costPrice: 5 }, { id: '2', warehouseId: 'car', costPrice: 5 }],
  })
})

it.each([
  ['the warehouse stays that of the bill', 'changed its own', warehouse, [{ id: '7', name: '别处' }], 'ready'],
  ['the warehouse stays that of the bill', 'saved its bill', warehouse, undefined, 'ready'],
  ['no customer comes onto the bill', 'chosen its own', party, [{ id: '7', name: '别家' }], 'preparing'],
])('%s when another tab has %s', async (_, _change, key, theirs, state) => {
  const bill = reactive({ id: '1', customerId: '3', warehouseId: 'depot', billDetail: [] }) as unknown as Bill
  storage.set(party, [{ id: '3', name: '阳光超市' }])
  storage.set(warehouse, [{ id: 'depot', name: '主仓库' }])
  writeInOtherTab(`___${key}`, theirs)
  device.onRequest = () => accepted({})

  const page = open(bill)
  await page.prepare()
  expect(page.state.value).toBe(state)
  expect(bill).toMatchObject({ customerId: '3', warehouseId: 'depot' })
})
