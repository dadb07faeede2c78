import type { Bill } from '@/api/bill'
import type { Look } from '@/bills/actions/button'
import type { Permission, Permissions } from '@/bills/core/permissions'
import type { Place } from '@/bills/trade/place'
import { expect, it } from 'vitest'
import { ACTIONS } from '@/bills/core/actions'
import { deapprovalQuestion, inactivationQuestion, saleBar, saleMenu } from './buttons'

const bill = (more: Partial<Bill>) => ({ billState: 0, billDetail: [], billNo: 'XS1', ...more }) as unknown as Bill
const granted = (...rights: Permission[]) => Object.fromEntries(rights.map(right => [right, true])) as Permissions

function barOf(page: Place['page']) {
  return {
    change: page === 'edit' ? ACTIONS.UPDATE : { text: '修改' },
    approval: ACTIONS.APPROVAL,
    deapproval: ACTIONS.DEAPPROVAL,
    active: ACTIONS.ACTIVE,
    feeActive: ACTIONS.FEE_ACTIVE,
    verifyBill: ACTIONS.VERIFY_BILL,
    unverifyBill: ACTIONS.UNVERIFY_BILL,
    effective: { receipt: { text: '保存回执' }, inactive: ACTIONS.INACTIVE },
  }
}
const entries = { copy: ACTIONS.NEW_COPY, new: ACTIONS.NEW, cancel: ACTIONS.CANCEL, red: ACTIONS.RED, shares: [{ text: '分享链接' }, { text: '分享图片' }] }

it.each<[string, Partial<Bill>, Permission[], Place['page'], string]>([
  ['in effect, not checked', { billState: 3, verifyState: 0 }, ['inactive', 'billcomparing'], 'detail', '保存回执: 取消生效 对单确认'],
  ['saved', {}, ['active', 'update', 'billcomparing'], 'detail', '生效: 修改 对单确认'],
  ['saved, while it is edited', { verifyState: 1 }, ['active', 'update', 'billcomparing'], 'edit', '生效: 保存 取消对单'],
  ['to be approved first', {}, ['active', 'fee_active', 'approval', 'update', 'deapproval'], 'edit', '审核: 取消审核 保存'],
  ['approved, with nothing else allowed', { billState: 6 }, ['deapproval'], 'detail', '取消审核: '],
  ['void', { billState: 10 }, ['billcomparing'], 'detail', ': '],
])('offers for a bill that is %s what comes next', (_, state, rights, page, buttons) => {
  const { main, sub } = saleBar<Look>(bill(state), granted(...rights), barOf(page))
  expect(`${main?.text ?? ''}: ${sub.map(({ text }) => text).join(' ')}`).toBe(buttons)
})

it('settles a bill when it takes effect, unless its goods were promised', () => {
  const may = granted('fee_active')
  expect(saleBar<Look>(bill({}), may, barOf('detail')).main).toBe(ACTIONS.FEE_ACTIVE)
  expect(saleBar<Look>(bill({ dataSourceType: '65' }), may, barOf('detail')).main).toBe(ACTIONS.ACTIVE)
})

it('starts no other bill from a visit that is still under way', () => {
  const may = granted('new', 'new_copy', 'cancel')
  const menu = (place: Place) => saleMenu<Look>(bill({ dataSourceType: 27 }), may, place, entries).map(({ text }) => text).slice(0, 3)
  expect(menu({ page: 'detail', isAdd: true })).toEqual(['作废', '分享链接', '分享图片'])
  expect(menu({ page: 'detail' })).toEqual(['复制', '新增', '作废'])
})

it('shares no copy that nobody else can see yet', () => {
  expect(saleMenu<Look>(bill({}), granted('new'), { page: 'edit' }, entries, true)).toEqual([ACTIONS.NEW])
})

it.each([
  [inactivationQuestion, {}, '您确定要取消生效此销售单吗？'],
  [
    inactivationQuestion,
    { isPaid: true, isReturned: true },
    '将对单据进行取消生效操作，本笔存在支付完成的流水，并解除因缴款单退货导致的商品关联关系，请确认是否继续？',
  ],
  [inactivationQuestion, { isReturned: true }, '将对单据进行取消生效操作，并解除因缴款单退货导致的商品关联关系，请确认是否继续？'],
  [deapprovalQuestion, { isPaid: true, isReturned: true }, '将对单据进行取消审核操作，本笔存在支付完成的流水，请确认是否继续？'],
])('tells what an action undoes: %#', (ask, { isPaid, isReturned }: { isPaid?: boolean, isReturned?: boolean }, question) => {
  const done = bill({
    billPayment: isPaid ? [{ paymentType: 0, paymentAmount: 5, acctAttr: true, payStatus: 2 }] : [],
    billDetail: isReturned ? [{ isReturn: true }] as Bill['billDetail'] : [],
  })
  expect(ask(done)).toBe(question)
})
