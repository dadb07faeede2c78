import type { Filter } from '../kit/records'
import type { Tenant } from '../system/tenants'
import type { PurchaseHistoryLine, SaleHistoryLine } from '@/api/historyPrice'
import { CATS } from '../../src/common/config/bills'
import { isWithin } from '../kit/dates'
import { equalTo, Records } from '../kit/records'
import { EFFECTIVE } from './states'
import { billsOf, effectiveBills } from './store'

const BY_PRODUCTION = '85'

/** By the business date, or by the date on which the goods were made. */
const inRange: Filter<{ businessTime: string, manufactureDate?: string }> = ({ businessTime, manufactureDate }, _, data) => {
  const date = String(data.dateType) === BY_PRODUCTION ? manufactureDate : businessTime
  return Boolean(date) && isWithin(date!, data)
}

/** The line on which a customer got these goods the last time. */
export function lastSale(tenant: Tenant, customerId: string, goodsId: string) {
  const { rows } = billsOf(tenant)
  return rows
    .filter(bill => bill.customerId === customerId && bill.billState === EFFECTIVE && bill.billCatId === CATS.SALE.id)
    .sort((a, b) => b.businessTime!.localeCompare(a.businessTime!))
    .flatMap(({ billDetail }) => billDetail)
    .find(line => line.goodsId === goodsId && Number(line.unitPrice) > 0)
}

/** The lines of bills as earlier prices, the newest first. */
function linesOf(tenant: Tenant, cat: number) {
  return effectiveBills(tenant, cat).flatMap(({ billNo = '', businessTime = '', customerId, supplierId, billDetail }) =>
    billDetail.map((line) => {
      const { id, goodsId, unitPrice, unitAmount, unitQuantity, unitName, manufactureDate, remarks } = line
      const shown = {
        id,
        goodsId,
        customerId,
        supplierId,
        billNo,
        businessTime,
        unitPrice: Number(unitPrice),
        unitQuantityName: `${unitQuantity}${unitName}`,
        unitAmount: Number(unitAmount),
        manufactureDate,
        remarks,
      }
      return { line, shown }
    }))
}

export function saleHistory(tenant: Tenant) {
  const rows = linesOf(tenant, CATS.SALE.id).map(({ shown, line: { saleSpecialCode = '', saleSpecialName = '', saleIconPath } }) =>
    ({ ...shown, saleSpecialCode, saleSpecialName, saleSpecialIconPath: saleIconPath }) satisfies SaleHistoryLine)
  return new Records(rows, { filters: {
    goodsId: equalTo('goodsId'),
    customerId: equalTo('customerId'),
    saleSpecialCode: equalTo('saleSpecialCode'),
    dateRangeKind: inRange,
  } })
}

export function purchaseHistory(tenant: Tenant) {
  const rows = linesOf(tenant, CATS.PURCHASE.id).map(({ shown, line: { recordType = 0, recordTypeName = '' } }) =>
    ({ ...shown, recordType, recordTypeName }) satisfies PurchaseHistoryLine)
  return new Records(rows, { filters: {
    goodsId: equalTo('goodsId'),
    supplierId: equalTo('supplierId'),
    recordType: equalTo('recordType'),
    dateRangeKind: inRange,
  } })
}
