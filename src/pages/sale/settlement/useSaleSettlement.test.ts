import type { Bill, PaymentLine } from '@/api/bill'
import type { SettlementPage } from '@/bills/settlement-page/useSettlementPage'
import type { Settlement } from '@/bills/trade/types'
import type { SystemSetup } from '@/common/types'
import { expect, it, vi } from 'vitest'
import { SALE_EVENTS, SALE_KEYS } from '@/bills/kinds/selling/constants'
import { setSystemSetup } from '@/common/utils/auth'
import { storage } from '@/common/utils/storage'
import { openDraft, startDraft } from '@/store/drafts'
import { accepted, device, page, refused } from '../../../../tests/support/uni'
import { withSetup } from '../../../../tests/support/with-setup'
import { useSaleSettlement } from './useSaleSettlement'

type Query = Record<string, string>

const loads = vi.hoisted(() => [] as ((query: Query) => void)[])
vi.mock('@dcloudio/uni-app', () => ({ onLoad: (load: typeof loads[number]) => loads.push(load), onShow() {}, onUnload() {}, onBackPress() {} }))

const cash: PaymentLine = { paymentType: 0, paymentAmount: 60, fundAccountId: '1', fundAccountName: '现金' }
const oldDebt: PaymentLine = { paymentType: 2, paymentAmount: 40, accountingPeriodDays: 7 }
const bill = {
  id: '9',
  billNo: 'XS9',
  billCatId: 5,
  billState: 0,
  customerId: '3',
  eraseOddAmount: 0,
  billDetail: [{ id: '1', saleAmount: 100 }],
  billPayment: [cash, oldDebt],
} as Bill

const DELIVERED: Partial<Bill> = { originDataSource: '45', deliveryId: '70', deliveryDetailId: '71', deliveryBillId: '72' }

function open(query: Query, more: Partial<Bill> = {}): SettlementPage {
  device.pages = ['/pages/sale/list/list', '/pages/delivery/payBill/payBill', '/pages/sale/edit/edit', '/pages/sale/settlement/settlement'].map(page)
  device.onRequest = ({ url }) => accepted(url.includes('customer/getone') ? { id: '3', accountingPeriodDays: 15 } : { billPayment: [{ ...cash, id: '8' }] })
  storage.set(SALE_KEYS.SALE_BILL_DATA, { ...bill, ...more })
  const { result } = withSetup(useSaleSettlement)
  loads.splice(0).forEach(load => load(query))
  return result.page!
}

/** All that was sent, except the request for the customer's record. */
function sent() {
  return device.requests
    .filter(({ url }) => !url.includes('customer/getone'))
    .map(({ url }) => url.replace(/^.*\/biz\/+(?:bill\/)?|&?_t=\d+/g, '').replace(/\?$/, ''))
}

const pageOnTop = () => device.pages.at(-1)!.$page.fullPath.replace('/pages/', '')

it.each<[string, Query, Partial<Bill>, string[], string]>([
  ['activates a bill of the list', { submit: 'true', path: 'list' }, {}, ['sale/payment/save?tradeActionKind=42&ignoreError=false'], 'sale/edit/edit'],
  ['activates a bill of the detail page', { submit: 'true' }, { billState: 6 }, ['sale/payment/save?tradeActionKind=42&ignoreError=false'], 'sale/detail/detail?billId=9'],
  ['activates a bill with its edits', { submit: 'true', path: 'edit' }, {}, ['sale/save?tradeActionKind=42&ignoreError=false'], 'sale/detail/detail?billId=9'],
  ['saves only the payments of an approved bill', {}, { billState: 6 }, ['sale/payment/save?tradeActionKind=102&ignoreError=false'], 'sale/edit/edit'],
  ['hands back what a saved bill comes to', {}, {}, [], 'sale/edit/edit'],
  ['hands back what an approved bill comes to', { back: 'true' }, { billState: 6 }, [], 'sale/edit/edit'],
  ['pays for a bill of a delivery there', {}, { billState: 6, ...DELIVERED }, ['single/payment/settle'], 'sale/edit/edit'],
  ['adds a new bill to its delivery', { edit: 'false', submit: 'true' }, DELIVERED, ['single/payment/sale/save?tradeActionKind=50&ignoreError=false'], 'delivery/payBill/payBill'],
])('%s', async (_, query, more, requests, next) => {
  const settlement = open(query, more)
  settlement.show(1)
  settlement.confirm(() => true)
  await vi.waitFor(() => expect(pageOnTop()).toBe(next))
  expect(sent()).toEqual(requests)
})

it('leaves a paid bill without the debt of an earlier attempt, and another one with its credit period', async () => {
  const settled: Settlement[] = []
  uni.$on(SALE_EVENTS.EVENT_SALE_SETTLEMENT_CALLBACK, (settlement: Settlement) => settled.push(settlement))
  for (const paid of [100, 30]) {
    const settlement = open({})
    settlement.setLines([{ ...cash, paymentAmount: paid }])
    settlement.confirm(() => true)
  }
  await vi.waitFor(() => expect(settled).toHaveLength(2))
  expect(settled.map(({ billPayment }) => billPayment.slice(1))).toEqual([[], [{ ...oldDebt, paymentAmount: 70 }]])
})

it('keeps a new bill on the phone until the server has it', async () => {
  startDraft(SALE_KEYS.SALE_BILL_ADD, { ...bill })
  const settlement = open({ edit: 'false', submit: 'true' })
  const { onRequest } = device
  device.onRequest = (request) => {
    if (request.url.includes('sale/save'))
      throw new Error('no network')
    return onRequest(request)
  }
  await settlement.pay([{ ...cash, paymentAmount: 100 }])
  expect(openDraft(SALE_KEYS.SALE_BILL_ADD)?.bill.id).toBe('9')
  device.onRequest = request => request.url.includes('detail/byid') ? refused('单据不存在') : onRequest(request)
  await settlement.pay([{ ...cash, paymentAmount: 100 }])
  expect(openDraft(SALE_KEYS.SALE_BILL_ADD)).toBeUndefined()
})

it('leaves no odd amount on a new bill that was refused, also when its first try got no answer', async () => {
  const draft = startDraft(SALE_KEYS.SALE_BILL_ADD, { ...bill })
  const settlement = open({ edit: 'false', submit: 'true' })
  settlement.setOdd('0.5')
  const { onRequest } = device
  device.onRequest = () => {
    throw new Error('no network')
  }
  await settlement.pay([cash])
  expect(draft.bill.eraseOddAmount).toBe(0.5)
  device.onRequest = request => /sale\/save|detail\/byid/.test(request.url) ? refused('单据不存在') : onRequest(request)
  await settlement.pay([cash])
  expect(draft.bill.eraseOddAmount).toBe(0)
})

it('sends a code that was stored as text as a number, also when nothing was touched', async () => {
  const billPayment = [{ ...cash, paymentType: '0' as unknown as number }]
  open({ submit: 'true' }, { billState: 6, billPayment }).confirm(() => true)
  const saved = await vi.waitUntil(() => device.requests.find(({ url }) => url.includes('payment/save')))
  expect(JSON.stringify(saved.data)).toContain('"paymentType":0')
})

it('goes on with the payments that the customer has codes for, also when the bill can\'t be read again', async () => {
  setSystemSetup({ busiSetup: { allowSettleSaleEffect: true, isOpenOnlinePayment: true } } as SystemSetup)
  const online: PaymentLine = { paymentType: 0, paymentAmount: 100, fundAccountId: '2', acctAttr: true, payStatus: 0 }
  const settlement = open({ submit: 'true', path: 'edit' }, { billPayment: [] })
  const { onRequest } = device
  device.onRequest = (request) => {
    if (request.url.includes('detail/byid'))
      throw new Error('no network')
    return request.url.includes('sale/save') ? accepted({ id: '9', billPayment: [{ ...online, id: '8' }] }) : onRequest(request)
  }
  settlement.setLines([online])
  settlement.confirm(() => true)
  await vi.waitFor(() => expect(settlement.unpaid).toMatchObject([{ id: '8' }]))

  device.onRequest = () => {
    throw new Error('no network')
  }
  await settlement.reload()
  settlement.confirm(() => true)
  await vi.waitFor(() => expect(device.requests.filter(({ url }) => url.includes('sale/save'))).toHaveLength(2))
  expect(device.requests.at(-1)!.data).toMatchObject({ billPayment: [{ id: '8', paymentAmount: 100 }] })
})

it('reads a bill whose answer doesn\'t name its payments before the customer gets their codes', async () => {
  setSystemSetup({ busiSetup: { allowSettleSaleEffect: true, isOpenOnlinePayment: true } } as SystemSetup)
  const online: PaymentLine = { paymentType: 0, paymentAmount: 100, fundAccountId: '2', acctAttr: true, payStatus: 0 }
  const settlement = open({ submit: 'true', path: 'edit' }, { billPayment: [] })
  const { onRequest } = device
  device.onRequest = (request) => {
    if (request.url.includes('sale/save'))
      return accepted({ id: '9' })
    return request.url.includes('detail/byid') ? accepted({ ...bill, billPayment: [{ ...online, id: '8' }] }) : onRequest(request)
  }
  settlement.setLines([online])
  settlement.confirm(() => true)
  await vi.waitFor(() => expect(settlement.unpaid).toMatchObject([{ id: '8' }]))

  // He has paid after all, once the code was closed.
  online.payStatus = 2
  settlement.confirm(() => true)
  await vi.waitFor(() => expect(settlement.unpaid).toEqual([]))
})

it('shows a customer the code at once where only payments were saved: the answer names them', async () => {
  setSystemSetup({ busiSetup: { allowSettleSaleEffect: true, isOpenOnlinePayment: true } } as SystemSetup)
  const online: PaymentLine = { paymentType: 0, paymentAmount: 100, fundAccountId: '2', acctAttr: true, payStatus: 0 }
  const settlement = open({ submit: 'true' }, { billState: 6, billPayment: [online] })
  device.onRequest = () => accepted({ billPayment: [{ ...online, id: '8' }] })
  settlement.confirm(() => true)
  await vi.waitFor(() => expect(settlement.unpaid).toMatchObject([{ id: '8' }]))
  expect(sent()).toEqual(['sale/payment/save?tradeActionKind=20&ignoreError=false'])
})

it('saves all lines of a bill that was read again, of which the server hands out a few unless it is asked for all', async () => {
  const billDetail = ['1', '2', '3'].map(id => ({ id, saleAmount: 100 }))
  const settlement = open({ submit: 'true', path: 'edit' }, { billDetail } as Partial<Bill>)
  const { onRequest } = device
  device.onRequest = request => request.url.includes('detail/byid')
    ? accepted({ ...bill, billDetail: JSON.stringify(request).includes('isQueryGoodsAll') ? billDetail : billDetail.slice(0, 1) })
    : onRequest(request)
  await settlement.reload()
  settlement.confirm(() => true)
  const saved = await vi.waitUntil(() => device.requests.find(({ url }) => url.includes('sale/save')))
  expect(saved.data).toMatchObject({ billDetail: [{ id: '1' }, { id: '2' }, { id: '3' }] })
})

it.each<[string, (settlement: SettlementPage) => void, string]>([
  ['stays open with what was typed while the customer couldn\'t be read', settlement => settlement.setLines([{ ...cash, paymentAmount: 70 }]), 'sale/settlement/settlement'],
  ['stays open below the page on which open bills are chosen meanwhile', () => device.pages.push(page('/pages/components/offsetBill')), 'components/offsetBill'],
  ['closes without the customer when nothing is typed', settlement => settlement.setLines([cash]), 'modal'],
])('%s', async (_, enter, shown) => {
  const settlement = open({ submit: 'true' })
  device.onRequest = () => {
    throw new Error('no network')
  }
  enter(settlement)
  await new Promise(resolve => setTimeout(resolve, 20))
  expect(pageOnTop()).toBe(shown)
})
