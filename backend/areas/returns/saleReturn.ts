import type { BillType } from '../../bills/billType'
import { pick } from 'es-toolkit'
import { CATS } from '../../../src/common/config/bills'
import { requireLines } from '../../bills/checks'
import { copiedGoods, negated, reversedGoods } from '../../bills/copies'
import { lastSale } from '../../bills/history'
import { goodsLine, saleLine } from '../../bills/lines'
import { withoutPaths } from '../../bills/usualActions'
import { IN, stockPostings } from '../../ledger/stock'
import { customersOf } from '../../master/customers'
import { checkSums, requireCustomer } from '../sale/checks'
import { customerPostings, withSettlement } from '../sale/money'
import { checkPayments } from '../sale/paymentChecks'
import { saleBill } from '../sale/sale'
import { sellingActions, withSaleFigures } from '../sale/selling'
import { checkReasonsAndDates, checkSold } from './checks'
import { takenBack } from './takingBack'

export const saleReturn: BillType = {
  cat: CATS.SALE_RETURN,
  prefix: 'XT',
  // The app asks for the list, the steps and the payments of returns under the path of the sales, so they are left out here.
  calls: ['write', 'copy', 'complete', 'print'],
  actions: withoutPaths(sellingActions),
  states: saleBill.states,
  waiting: saleBill.waiting,

  // Quoted prices are for sales: a return is priced without the customer's quotation.
  line: (tenant, wanted, customerId) => customerId
    ? saleLine(tenant, { ...customersOf(tenant).find(customerId), isOffer: false }, wanted, lastSale(tenant, customerId, wanted.goodsId))
    : goodsLine(tenant, wanted),

  complete: (bill, tenant) => withSaleFigures(bill, tenant, -1),
  checkPayments,
  checks: [requireLines, requireCustomer, checkSums, checkReasonsAndDates, checkSold],
  postings: (bill, tenant) => [...customerPostings(tenant, bill, -1), ...stockPostings(tenant, bill.billDetail, IN), ...takenBack(bill, tenant)],
  shown: (bill, tenant) => withSettlement(bill, tenant, -1),

  // In the list of sales a return counts below 0, except for its fees: the customer pays those, as with a sale.
  listed: bill => ({
    ...bill,
    saleAmount: negated(bill.saleAmount),
    eraseOddAmount: negated(bill.eraseOddAmount),
    receivableAmount: negated(bill.receivableAmount),
  }),

  // Unlike other copies it keeps the production dates: they are those on the goods, not of batches in stock.
  copy(bill) {
    const { billDetail = [], ...header } = copiedGoods(bill)
    return { ...header, billDetail: billDetail.map((line, index) => ({ ...line, ...pick(bill.billDetail[index], ['manufactureDate', 'billManufactureDate']) })) }
  },

  reverse: reversedGoods,
  filters: saleBill.filters,
}
