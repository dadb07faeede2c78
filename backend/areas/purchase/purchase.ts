import type { BillType } from '../../bills/billType'
import type { Posting } from '../../ledger/ledger'
import { CATS } from '../../../src/common/config/bills'
import { requireLines } from '../../bills/checks'
import { copiedGoods, reversedGoods } from '../../bills/copies'
import { withNames } from '../../bills/headers'
import { purchaseLine } from '../../bills/lines'
import { USUAL_STATES } from '../../bills/states'
import { usualActions } from '../../bills/usualActions'
import { rounded, sumOf } from '../../kit/amounts'
import { IN, stockPostings } from '../../ledger/stock'

export const purchaseBill: BillType = {
  cat: CATS.PURCHASE,
  prefix: 'CG',
  states: USUAL_STATES,
  actions: usualActions('bill:purchase'),
  line: purchaseLine,
  complete: (bill, tenant) => ({
    ...withNames(tenant, bill),
    payableAmount: rounded(sumOf(bill.billDetail, ({ purchaseAmount }) => purchaseAmount) - Number(bill.eraseOddAmount || 0)),
  }),
  checks: [requireLines],
  postings: ({ id, supplierId = '', payableAmount = 0, billPayment = [], billDetail }, tenant) => [
    { book: 'payable', of: supplierId, item: id, amount: payableAmount },
    { book: 'result', of: 'purchases', amount: -payableAmount },
    ...billPayment.flatMap(({ fundAccountId, paymentAmount }): Posting[] => fundAccountId
      ? [{ book: 'payable', of: supplierId, item: id, amount: -paymentAmount }, { book: 'fund', of: fundAccountId, amount: -paymentAmount }]
      : []),
    ...stockPostings(tenant, billDetail, IN),
  ],
  copy: copiedGoods,
  reverse: reversedGoods,
}
