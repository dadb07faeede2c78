import type { Trade } from '../../trade/types'
import type { BuyingNames } from './names'
import type { Bill, OffsetBill, PaymentLine } from '@/api/bill'
import type { PurchaseApi } from '@/api/purchase'
import type { Supplier } from '@/api/supplier'
import type { BillCat } from '@/common/config/bills'
import { purchaseApi } from '@/api/purchase'
import { PAYMENT_TYPE } from './constants'

/** A type of bill that is made with a supplier. */
export interface BuyingTrade extends Trade<Supplier> {
  names: BuyingNames
  api: PurchaseApi
}

/** The server lists open bills that were used as payment separately, in `paymentDetail`. This writes each into its payment. */
function withOffsetBills(bill: Bill): Bill {
  const { rebates, offsetOtherRece } = bill.paymentDetail ?? {}
  const used: Record<number, OffsetBill[] | undefined> = {
    [PAYMENT_TYPE.DEDUCTION_SUPPLIER]: rebates,
    [PAYMENT_TYPE.DEDUCTION_OTHER]: offsetOtherRece,
  }

  function named(line: PaymentLine): PaymentLine {
    const found = used[line.paymentType]?.find(({ recepayableId }) => recepayableId === line.supplierRebateId)
    const { billNo = line.billNo, offsetAmount = line.paymentAmount, otherCompanyName = line.otherCompanyName } = found ?? {}
    return line.supplierRebateId ? { ...line, billNo, offsetAmount, paymentAmount: offsetAmount, otherCompanyName } : line
  }

  return { ...bill, billPayment: bill.billPayment?.map(named) }
}

/** The requests of `api`, but each bill that is loaded goes through `read`. */
export function reading(api: PurchaseApi, read: (bill: Bill) => Bill): PurchaseApi {
  return { ...api, detailByid: query => api.detailByid(query).then(bill => bill && read(bill)) }
}

export function buyingApi(cat: BillCat): PurchaseApi {
  return reading(purchaseApi(cat), withOffsetBills)
}
