import type { Bill, Line, SaleBillRow } from '@/api/bill'
import { omit, pick, pickBy } from 'es-toolkit'
import { returnableOf } from '@/bills/kinds/saleReturn/editing'
import { isSaleIn } from '@/bills/kinds/saleReturn/origin'
import { SALE_DATASOURCE_TYPE } from '@/bills/kinds/selling/constants'
import { NOT_AGREED } from '@/bills/kinds/selling/customers'
import { figure } from '@/bills/lines/calculation'

const { DEFINE_ORDER, SPECIAL_ORDER, PREPAID_SALE_IN, SALE_IN } = SALE_DATASOURCE_TYPE

/** It was made from an order that fixes the goods or earmarks the money. Such a sale is taken back alone. */
export function isSpecialSale({ dataSourceType }: SaleBillRow): boolean {
  return Number(dataSourceType) === DEFINE_ORDER || Number(dataSourceType) === SPECIAL_ORDER
}

/** Whether a bill can join those that are ticked. */
export function fits(bill: SaleBillRow, [first]: SaleBillRow[]): boolean {
  return !first || (bill.customerId === first.customerId && !isSpecialSale(first) && !isSpecialSale(bill))
}

/** What can still come back of a sale. The production dates are those on the goods that do. */
export function returnableLines({ id, billNo, billDetail }: Bill): Line[] {
  return billDetail
    .map(line => ({
      ...line,
      ...returnableOf(line),
      billRelationId: id,
      billRelationNo: billNo,
      busiOrderGoodsId: line.id,
      manufactureDate: '',
      manufactureDateRemarks: '',
      billManufactureDate: [],
      returnReason: '',
    }))
    .filter(({ quantity, canReturnQuantity }) => figure(quantity) > 0 && canReturnQuantity > 0)
}

const OF_ORDER = ['busiType', 'busiTypeName', 'saleBookingId', 'originalOrderNo'] as const
const OF_SALE = ['warehouseId', 'warehouseName', 'customerId', 'customerName', 'isOffer', 'address', 'contacter', 'phone', 'handledBy', 'handledName', 'departmentId', 'departmentName'] as const

const OF_CUSTOMER = ['customerId', 'customerName', 'isOffer', ...Object.keys(NOT_AGREED) as (keyof typeof NOT_AGREED)[]] as const

/** Whether the return is one against sales of that customer already. Only then goods that were added by hand can stay beside theirs. */
function isGoingOn(sale: SaleBillRow, current: Bill): boolean {
  return isSaleIn(current) && current.customerId === sale.customerId && !isSpecialSale(sale)
}

/** Whether goods that were added by hand would go. */
export function losesGoods(sale: SaleBillRow, current: Bill): boolean {
  return !isGoingOn(sale, current) && current.billDetail.some(({ busiOrderGoodsId }) => !busiOrderGoodsId)
}

/**
 * The return as one against that sale. `original` is the return before the import: of a sale that was
 * ticked earlier nothing stays, nor of what was filled in for another customer.
 */
export function returnAgainst(sale: SaleBillRow, current: Bill, original: Bill): Bill {
  // An import that was sent can't be undone any more. Its fees are that customer's.
  const ofOthers: (keyof Bill)[] = isSaleIn(original) ? [...OF_CUSTOMER, 'billAssist'] : [...OF_CUSTOMER]
  const begun = (original.customerId === sale.customerId ? original : omit(original, ofOthers)) as Bill
  const filledIn = current.customerId === sale.customerId ? current : begun
  return {
    ...omit(filledIn, [...OF_ORDER, ...OF_SALE]),
    ...isGoingOn(sale, current) ? { billDetail: current.billDetail } : { billDetail: [], eraseOddAmount: 0 },
    // Beside goods that were paid for before, fees are neither shown nor charged.
    ...isSpecialSale(sale) && { billAssist: [] },
    ...pick(begun, [...OF_SALE]),
    ...pickBy(pick(sale, [...OF_ORDER, ...OF_SALE]), value => value !== undefined && value !== null),
    ...isSpecialSale(sale)
      ? { dataSourceType: String(PREPAID_SALE_IN) }
      : { dataSourceType: String(SALE_IN), busiTypeName: '', saleBookingId: '', originalOrderNo: '' },
  }
}
