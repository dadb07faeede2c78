import type { Action, BillType, StoredBill } from '../../bills/billType'
import type { StateTotals } from '@/api/bill'
import { groupBy, omit, pick } from 'es-toolkit'
import { CATS } from '../../../src/common/config/bills'
import { CALLS } from '../../bills/billType'
import { copiedGoods, reversedGoods } from '../../bills/copies'
import { APPROVED, CANCELLED, SAVED, USUAL_STATES } from '../../bills/states'
import { ACTION, usualActions, withoutPaths } from '../../bills/usualActions'
import { rounded, sumOf } from '../../kit/amounts'
import { equalTo } from '../../kit/records'
import { IN, OUT, stockPostings } from '../../ledger/stock'
import { dictText } from '../../system/dictionaries'
import { settlesAtEffect } from '../sale/selling'
import { checksOf } from './checks'
import { checkFees, feePostings, reversedFees, withFees } from './fees'
import { boughtLine, withPurchaseFigures } from './figures'
import { arrivals, orderIdOf } from './order'
import { checkPayments, supplierPostings, withPaymentDetail, withRest, withSettlement } from './payments'

const usual = omit(usualActions<StoredBill>('bill:purchase'), ['verify', 'unverify'])

const actions: Record<string, Action> = {
  ...usual,
  active: { ...usual.active, isOffered: (_, caller) => !settlesAtEffect(caller) },
  settleAndActivate: { ...usual.active, code: ACTION.settleAndActivate, name: '结算生效', standsFor: ACTION.active, hasNoPath: true, isOffered: (_, caller) => settlesAtEffect(caller) },
  settle: { code: ACTION.settle, name: '保存结算', right: 'bill:purchase:save', from: [SAVED, APPROVED] },
}

const isReturn = ({ billCatId }: StoredBill) => billCatId === CATS.PURCHASE_RETURN.id
const totalOf = (bills: StoredBill[]) => rounded(sumOf(bills, ({ payableAmount }) => payableAmount))

/** Returns lessen the total, and void bills don't count. */
function totals(found: StoredBill[]) {
  const parts = (bills: StoredBill[]) => [totalOf(bills.filter(bill => !isReturn(bill))), totalOf(bills.filter(isReturn))]
  const [bought, returned] = parts(found.filter(({ billState }) => billState !== CANCELLED))
  return {
    payableAmount: rounded(bought - returned),
    billStateAggr: Object.entries(groupBy(found, ({ billState }) => billState)).map(([state, bills]): StateTotals => {
      const [billStateAmount, billStateReturnAmount] = parts(bills)
      return { billStateName: dictText('bill_state', state) ?? '', billStateCount: bills.length, billStateAmount, billStateReturnAmount }
    }),
  }
}

/** What purchases and their returns have in common. */
const buying = {
  states: USUAL_STATES,
  calls: CALLS,
  actions,
  line: boughtLine,
  checkPayments,

  filters: () => ({
    billSettleMode: equalTo('billSettleMode'),
    beginBillAmount: ({ payableAmount = 0 }, least) => payableAmount >= Number(least),
    endBillAmount: ({ payableAmount = 0 }, most) => payableAmount <= Number(most),
    isPurchaseReturn: (bill, isWanted) => !isWanted || !isReturn(bill),
  }),
} satisfies Partial<BillType>

export const purchaseBill: BillType = {
  ...buying,
  cat: CATS.PURCHASE,
  prefix: 'CG',

  complete: (bill, tenant) => withRest(withFees(withPurchaseFigures({ ...bill, billCatName: CATS.PURCHASE.name, purchaseOrderId: orderIdOf(bill) }, tenant), tenant)),
  checks: [...checksOf(IN), checkFees],
  postings: (bill, tenant) => [...supplierPostings(bill, 1), ...feePostings(bill, tenant), ...stockPostings(tenant, bill.billDetail, IN), ...arrivals(bill)],
  shown: (bill, tenant) => withSettlement(bill, tenant, 1),

  detail(bill, c) {
    // A return made from this purchase gets only the lines that brought goods, not those that sent some back.
    const billDetail = bill.billDetail.filter(({ quantity }) => c.req.query('isPurchaseReturn') !== 'true' || Number(quantity) > 0)
    return withPaymentDetail({ ...bill, billDetail }, c.var.tenant)
  },

  copy: bill => ({ ...copiedGoods(bill), ...pick(bill, ['receiverBy', 'isShowFreightAlightingFeeShare']) }),
  reverse: (bill, tenant) => ({ ...reversedGoods(bill, tenant), ...reversedFees(bill) }),

  list: {
    cats: [CATS.PURCHASE.id, CATS.PURCHASE_RETURN.id],
    sorts: { supplierName: ({ supplierName }) => supplierName, payableAmount: ({ payableAmount }) => payableAmount },
    totals,
  },
}

export const purchaseReturn: BillType = {
  ...buying,
  cat: CATS.PURCHASE_RETURN,
  prefix: 'CT',
  actions: { ...actions, ...withoutPaths(pick(actions, ['approve', 'unapprove'])) },

  complete: (bill, tenant) => withRest(withPurchaseFigures({ ...bill, billCatName: CATS.PURCHASE_RETURN.name }, tenant)),
  checks: checksOf(OUT),
  postings: (bill, tenant) => [...supplierPostings(bill, -1), ...stockPostings(tenant, bill.billDetail, OUT)],
  shown: (bill, tenant) => withSettlement(bill, tenant, -1),
  copy: copiedGoods,
  reverse: reversedGoods,
}
