import type { StoredBill } from '../../bills/billType'
import type { Tenant } from '../../system/tenants'
import type { Line, WantedLine } from '@/api/bill'
import { withNames } from '../../bills/headers'
import { purchaseLine } from '../../bills/lines'
import { rounded, sumOf } from '../../kit/amounts'
import { incomeExpenditureItems } from '../../master/funds'
import { goodsOf } from '../../master/goods'
import { employeesOf } from '../../master/staff'
import { dictText } from '../../system/dictionaries'

export const GIFT = 1
export const REBATE = 2

/** What is owed for a line, by its type. */
export function amountOf({ recordType, unitAmount = 0, rebateAmount }: Line): number {
  if (recordType === GIFT)
    return 0
  return rounded(Number(unitAmount) - (recordType === REBATE ? Number(rebateAmount || 0) : 0), 4)
}

/** A line with what the pages of the supplier side filter and sort by. */
export function boughtLine(tenant: Tenant, wanted: WantedLine): Line {
  const { goodsKindsId, kindName, brandName, isMultiflavor } = goodsOf(tenant).find(wanted.goodsId)
  const { rebateAmount, belongToMonth, incomeExpenditureCode } = wanted
  const incomeExpenditureName = incomeExpenditureCode && incomeExpenditureItems(tenant).rows.find(({ code }) => code === incomeExpenditureCode)?.name
  const line = {
    ...purchaseLine(tenant, wanted),
    ...{ goodsKindsId, kindName, brandName, isFlavorIndepAccting: isMultiflavor },
    ...{ rebateAmount, belongToMonth, incomeExpenditureCode, incomeExpenditureName },
  }
  return { ...line, purchaseAmount: amountOf(line) }
}

/** Adds the names that the bill shows, and the amount to pay, for which each line is rounded to cents. */
export function withPurchaseFigures(bill: StoredBill, tenant: Tenant): StoredBill {
  return {
    ...withNames(tenant, bill),
    receiverName: employeesOf(tenant).rows.find(({ id }) => id === bill.receiverBy)?.name,
    busiTypeName: dictText('busi_type', bill.busiType),
    dataSourceTypeName: dictText('purchase_data_source_type', bill.dataSourceType),
    payableAmount: rounded(sumOf(bill.billDetail, line => rounded(amountOf(line))) - Number(bill.eraseOddAmount || 0)),
  }
}
