import type { StoredBill } from '../../bills/billType'
import { CATS } from '../../../src/common/config/bills'
import { billType } from '../../bills/billType'
import { requireLines } from '../../bills/checks'
import { copiedGoods, reversedGoods } from '../../bills/copies'
import { USUAL_STATES } from '../../bills/states'
import { usualActions } from '../../bills/usualActions'
import { times } from '../../kit/amounts'
import { equalTo } from '../../kit/records'
import { lineForCustomer, withSaleFigures } from '../sale/selling'
import { takenFrom, withShippable } from './shipping'

export interface StoredOrder extends StoredBill {
  /** The share of each line that was shipped before the ledger began. */
  shippedBefore?: number
}

export const saleOrder = billType<StoredOrder>({
  cat: CATS.SALE_ORDER,
  prefix: 'DD',
  states: USUAL_STATES,
  actions: usualActions('bill:sale:order'),
  line: lineForCustomer,
  complete: withSaleFigures,
  checks: [requireLines],
  postings: ({ id, billDetail, shippedBefore }) => billDetail.flatMap(line =>
    takenFrom(id, line.id, times(0, line.quantity, shippedBefore), times(2, line.saleAmount, shippedBefore))),
  shown: withShippable,
  copy: copiedGoods,
  reverse: reversedGoods,
  filters: () => ({
    busiType: equalTo('busiType'),
    showShippableAmountZero: ({ shippableAmount = 0 }, isWanted) => !isWanted || shippableAmount > 0,
  }),
})
