import type { ParkedBill } from './newBill'
import type { Bill, Line } from '@/api/bill'
import { expect, it } from 'vitest'
import { getYearMonthDate } from '@/common/utils/timer'
import { asNewBill } from './newBill'

it('leaves a parked copy nothing by which the saved bill, its lines or its payments are known', () => {
  const parked = {
    id: 'saved',
    billId: 'saved',
    billNo: 'XS1',
    billCatId: 1,
    billState: 3,
    remarks: '放门口',
    billDetail: [{ id: 'a', goodsId: 'beer' }, { id: 'b', goodsId: 'glass', parentId: 'a' }, { id: 'c', goodsId: 'beer', parentId1: 'a' }, { id: '', goodsId: 'tea' }, { id: 'blank row' }] as Line[],
    billPayment: [{ id: 'paid', billId: 'saved', payStatus: 2, paymentType: 0, paymentAmount: 5 }],
    payments: { fundAccounts: [{ id: 'paid', paymentAmount: 5 }], receiptsBalance: 7 },
  } satisfies ParkedBill

  expect(asNewBill(parked, { id: 'new', billNo: 'XS2', billState: 11 } as Bill, ['x', 'y', 'z', 'unused'])).toEqual({
    id: 'new',
    billNo: 'XS2',
    billState: 11,
    billCatId: 1,
    remarks: '放门口',
    billDetail: [{ id: 'x', goodsId: 'beer' }, { id: 'y', goodsId: 'glass', parentId: 'x' }, { id: 'z', goodsId: 'beer', parentId1: 'x' }, { id: '', goodsId: 'tea' }],
    billPayment: [{ paymentType: 0, paymentAmount: 5 }],
    payments: { fundAccounts: [{ paymentAmount: 5 }], receiptsBalance: 7 },
  })
})

it('has the business time of its saving when it was parked on an earlier day, unless somebody has chosen one', () => {
  const createTime = '2024-01-01 18:03:00'
  const times = [createTime, '2024-01-01 12:00:00'].map(businessTime => asNewBill({ id: '', createTime, businessTime } as ParkedBill, {}, []).businessTime)
  expect(times).toEqual(['', '2024-01-01 12:00:00'])
})

it('has a business time of its own when it was parked today', () => {
  const [createTime, calledIn] = ['08:00:00', '09:00:00'].map(time => `${getYearMonthDate()} ${time}`)
  expect(asNewBill({ id: '', createTime, businessTime: createTime } as ParkedBill, { createTime: calledIn }, []).businessTime).toBe(calledIn)
})
