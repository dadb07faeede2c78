import type { Bill, Line } from '@/api/bill'
import { afterEach, describe, expect, it, vi } from 'vitest'
import * as auth from '@/common/utils/auth'
import { doubts } from '@/store/doubts'
import { getPageOperPerm } from '../../core/permissions'
import { purchase } from '../purchase/trade'
import { purchaseReturn } from '../purchaseReturn/trade'
import { choiceOf } from './goods/choice'
import { rebateChecks } from './rebates'
import { buyingBar } from './saved/buttons'
import { supplierChange } from './suppliers'

const line = (fields: Partial<Line>) => ({ id: 'a', goodsId: 'juice', unitQuantity: 1, quantity: 1, unitAssist: '', ...fields }) as Line
const billOf = (fields: Partial<Bill>) => ({ id: 'bill', billCatId: 18, billState: 0, billDetail: [], ...fields }) as Bill

afterEach(() => vi.restoreAllMocks())

describe('the save of a purchase', () => {
  it('sends what its lines come to, each in cents, and no link to a line that is gone', () => {
    const body = purchase.body(billOf({
      eraseOddAmount: '0.5',
      receiverBy: 'keeper',
      billDetail: [
        line({ purchaseAmount: 100 }),
        line({ id: 'b', recordType: 2, purchaseAmount: 29.9951 }),
        line({ id: 'c', isGift: true, purchaseAmount: 12, parentId: 'deleted' }),
        line({ id: 'd', unitQuantity: -1, purchaseAmount: -30, manufactureDate: '先进先出' }),
      ],
    }))
    expect(body).toMatchObject({ payableAmount: 99.5, eraseOddAmount: 0.5, receiverBy: 'keeper', billDetail: [{}, {}, { parentId: '' }, { manufactureDate: '' }] })
  })

  it('takes the tenant\'s freight switches the first time only, and a return never', () => {
    vi.spyOn(auth, 'getBusiSetup').mockReturnValue({ isShowFreightAlightingFeeShare: true, isOpenFreightAlightingFeeShare: true })
    const stored = { isShowFreightAlightingFeeShare: true, isOpenFreightAlightingFeeShare: false, freight: 5 }
    expect(purchase.body(billOf({ ...stored, billState: 11 })).isOpenFreightAlightingFeeShare).toBe(true)
    expect(purchase.body(billOf({ ...stored, billState: undefined })).isOpenFreightAlightingFeeShare, 'a copy').toBe(true)
    expect(purchase.body(billOf(stored)).isOpenFreightAlightingFeeShare).toBe(false)
    expect(purchaseReturn.body(billOf({ ...stored, billState: 11 }))).not.toHaveProperty('freight')
  })

  it('goes on showing the fees of a copy whose page has them, whatever the tenant shows by now', () => {
    vi.spyOn(auth, 'getBusiSetup').mockReturnValue({ isShowFreightAlightingFeeShare: false })
    const copied = { isShowFreightAlightingFeeShare: true, freight: 5 }
    expect(purchase.body(billOf({ ...copied, billState: undefined })).isShowFreightAlightingFeeShare).toBe(true)
    expect(purchase.body(billOf({ ...copied, billState: 11 })).isShowFreightAlightingFeeShare).toBe(false)
  })
})

it.each([
  [2, 100, 0, '请输入以货抵返利金额'],
  [2, 100, -1, '以货抵返利只能输入正数'],
  [2, 100, 100.0001, '以货抵返利不能大于金额'],
  [2, 100, 100, ''],
  [-2, -100, 1, '以货抵返利只能输入负数'],
  [-2, -100, -101, '以货抵返利不能大于金额'],
  [-2, -100, -40, ''],
])('%d units worth %d with a rebate of %d: "%s"', (unitQuantity, unitAmount, rebateAmount, objection) => {
  expect(rebateChecks.rebateAmount(line({ recordType: 2, unitQuantity, unitAmount, rebateAmount }))).toBe(objection)
})

it('another supplier and warehouse keep what was entered, but for rebates and the batches that go out', async () => {
  const dated = { warehouseId: 'old', isEnableExpiration: true, manufactureDate: '2024-05-01' }
  const billDetail = [
    line({ ...dated, remarks: '轻放', recordType: 2, rebateAmount: 3, belongToMonth: '2024-05' }),
    line({ ...dated, id: 'gift', recordType: 1, isGift: true, parentId: 'a' }),
    line({ ...dated, id: 'back', unitQuantity: -1, quantity: -1, returnReason: '临期' }),
  ]
  vi.spyOn(purchase.api, 'getGoodsComplete').mockImplementation(async ({ goodsInfo }) => goodsInfo.map(wanted => line({ ...wanted, unitPrice: 10 })))

  const { moveTo } = choiceOf(purchase, { voice: { billCat: 'purchase' }, negative: () => true })
  expect(await moveTo(billOf({ billDetail }), { id: 'new', name: '晨露乳业', code: '', isStop: false }, { id: 'other', name: '' })).toMatchObject({
    supplierId: 'new',
    billDetail: [
      { recordType: 0, rebateAmount: 0, purchaseAmount: 10, remarks: '轻放', manufactureDate: '2024-05-01' },
      { recordType: 1, purchaseAmount: 0, parentId: 'a' },
      { purchaseAmount: -10, returnReason: '临期', manufactureDate: '' },
    ],
  })
})

it.each([
  ['an order', purchase, { purchaseOrderId: 'order' }],
  ['a purchase', purchaseReturn, { isPurchase: true }],
])('goods of %s that were sent and then given up are no goods of the next supplier', async (_, trade, origin) => {
  doubts.add('bill')
  doubts.markGivenUp('bill')
  const bill = billOf({ ...origin, supplierId: 'old', remarks: '轻放', freight: 20, eraseOddAmount: 0.5, billDetail: [line({})] })
  const { moveTo } = choiceOf(trade, { voice: { billCat: 'purchase' }, negative: () => true })
  expect(await moveTo(bill, { id: 'new', name: '晨露乳业', code: '', isStop: false }, { id: 'other', name: '' }))
    .toMatchObject({ supplierId: 'new', remarks: '', freight: '', eraseOddAmount: 0, billDetail: [] })
})

it.each([
  ['with what doesn\'t pay it out of the old one\'s balance', false, 10, [0, 4]],
  ['without its goods, if he has other brands', true, 0, []],
])('a saved purchase goes to another supplier %s', async (_, controlStrictPurchaseGoods, due, ways) => {
  vi.spyOn(auth, 'getBusiSetup').mockReturnValue({ controlStrictPurchaseGoods })
  const supplier = { id: 'new', name: '晨露乳业', code: '', isStop: false, supplierBrandIds: ['milk'] }
  const billPayment = [0, 2, 3, 4].map(paymentType => ({ paymentType, paymentAmount: 2 }))
  const moved = await supplierChange().moveTo(billOf({ eraseOddAmount: 0.5, billDetail: [line({ purchaseAmount: 10.5 })], billPayment }), supplier)
  expect(purchase.amounts(moved).due).toBe(due)
  expect(moved.billPayment?.map(({ paymentType }) => paymentType)).toEqual(ways)
})

it.each([
  [0, [42, 20, 102], false, ['active', 'settle', 'change']],
  [0, [42, 94, 20, 102], false, ['feeActive', 'settle', 'change']],
  [0, [94, 20, 102], true, ['change']],
  [3, [20, 44], false, ['inactive']],
  [3, [20, 42], false, [undefined]],
])('the bar of a bill in state %d with the grants %j, just added: %s', (billState, tbView, isAdd, texts) => {
  const buttons = { change: { text: 'change' }, settle: { text: 'settle' }, active: { text: 'active' }, feeActive: { text: 'feeActive' }, inactive: { text: 'inactive' } }
  const { main, sub } = buyingBar({ bill: billOf({ billState }), permissions: getPageOperPerm({ tbView }, 'tbView'), place: { page: 'detail', isAdd } }, buttons)
  expect([main, ...sub].map(button => button?.text)).toEqual(texts)
})
