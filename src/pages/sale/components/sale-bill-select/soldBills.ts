import type { Bill, Line, SaleBillRow } from '@/api/bill'
import { omit, pick, pickBy } from 'es-toolkit'
import { returnableOf } from '@/bills/kinds/saleReturn/editing'
import { isSaleIn } from '@/bills/kinds/saleReturn/origin'
import { SALE_DATASOURCE_TYPE } from '@/bills/kinds/selling/constants'
import { NOT_AGREED } from '@/bills/kinds/selling/customers'
import { figure } from '@/bills/lines/calculation'

const { DEFINE_ORDER, SPECIAL_ORDER, PREPAID_SALE_IN, SALE_IN } = SALE_DATASOURCE_TYPE

/** Whether a sale was made from an order that fixes the goods or earmarks the money. Then a return takes back this sale alone. */
export function isSpecialSale({ dataSourceType }: SaleBillRow): boolean {
  return Number(dataSourceType) === DEFINE_ORDER || Number(dataSourceType) === SPECIAL_ORDER
}

/** Whether a bill can join those that are ticked. */
export function fits(bill: SaleBillRow, [first]: SaleBillRow[]): boolean {
  return !first || (bill.customerId === first.customerId && !isSpecialSale(first) && !isSpecialSale(bill))
}

/** The lines of a sale that can still come back. Their production dates are empty: the user reads them off the goods. */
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

/** Whether `sale` only adds to a return that already takes back sales of the same customer. Then goods that were added by hand can stay. */
function isGoingOn(sale: SaleBillRow, current: Bill): boolean {
  return isSaleIn(current) && current.customerId === sale.customerId && !isSpecialSale(sale)
}

/** Whether goods that were added by hand would go if the return took back that sale. */
export function losesGoods(sale: SaleBillRow, current: Bill): boolean {
  return !isGoingOn(sale, current) && current.billDetail.some(({ busiOrderGoodsId }) => !busiOrderGoodsId)
}

/**
 * The return, once it takes back `sale`. `original` is the return as it was before the import: its values
 * replace those that were filled in for another customer, or from a sale that was ticked earlier.
 */
export function returnAgainst(sale: SaleBillRow, current: Bill, original: Bill): Bill {
  // If an earlier import was sent already, `original` takes back sales itself. Its fees then belong to its own customer.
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
