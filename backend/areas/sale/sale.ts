import type { BillType, StoredBill } from '../../bills/billType'
import { CATS } from '../../../src/common/config/bills'
import { CALLS } from '../../bills/billType'
import { requireLines } from '../../bills/checks'
import { copiedGoods, reversedGoods } from '../../bills/copies'
import { APPROVED, EFFECTIVE, SAVED, USUAL_STATES } from '../../bills/states'
import { rounded, sumOf } from '../../kit/amounts'
import { among, equalTo } from '../../kit/records'
import { OUT, stockPostings } from '../../ledger/stock'
import { setupOf } from '../../system/setup'
import { checkPaidOnline, checkPrices, checkStock, checkSums, requireCustomer } from './checks'
import { customerPostings, withSettlement } from './money'
import { checkBalances, checkPayments } from './paymentChecks'
import { lineForCustomer, sellingActions, withSaleFigures } from './selling'

/** How far the goods are, in the codes of the filter's dictionaries. */
function deliveryStateOf({ billState, deliveryBillId }: StoredBill): number {
  return billState === EFFECTIVE ? 2 : deliveryBillId ? 1 : 0
}

function pickingStateOf({ billState }: StoredBill): number | undefined {
  return { [APPROVED]: 2, [EFFECTIVE]: 4 }[billState]
}

export const saleBill: BillType = {
  cat: CATS.SALE,
  prefix: 'XS',
  calls: CALLS,
  states: USUAL_STATES,
  waiting: { [SAVED]: '已保存未审核', [APPROVED]: '已审核未生效' },
  actions: sellingActions,
  line: lineForCustomer,
  complete: withSaleFigures,
  checkPayments: (bill, step) => {
    checkPayments(bill, step)
    checkBalances(step.tenant, bill)
  },
  checks: [requireLines, requireCustomer, checkSums, checkStock, checkPrices, checkPaidOnline],
  postings: (bill, tenant) => [
    ...customerPostings(tenant, bill, 1),
    ...stockPostings(tenant, bill.billDetail, OUT).map(posting =>
      ({ ...posting, holdsWhileOpen: posting.amount < 0 && Boolean(setupOf(tenant).isSalingSaveLockStock) })),
  ],
  shown: (bill, tenant) => withSettlement(bill, tenant, 1),
  copy: copiedGoods,
  reverse: reversedGoods,
  filters: () => ({
    billSettleMode: equalTo('billSettleMode'),
    billPayStates: equalTo('billPayState'),
    verifyStates: equalTo('verifyState'),
    deliveryStates: (bill, wanted) => among(wanted, deliveryStateOf(bill)),
    pickingStates: (bill, wanted) => among(wanted, pickingStateOf(bill)),
    onlyReturn: ({ billCatId, billDetail }, isWanted) =>
      !isWanted || billCatId === CATS.SALE_RETURN.id || billDetail.some(({ quantity }) => Number(quantity) < 0),
    beginBillAmount: ({ receivableAmount = 0 }, least) => receivableAmount >= Number(least),
    endBillAmount: ({ receivableAmount = 0 }, most) => receivableAmount <= Number(most),
  }),
  list: {
    cats: [CATS.SALE.id, CATS.SALE_RETURN.id],
    sorts: { customerName: ({ customerName }) => customerName, saleAmount: ({ saleAmount }) => saleAmount },
    totals: found => ({ receivableAmount: rounded(sumOf(found, ({ receivableAmount }) => receivableAmount)) }),
  },
}
