import type { Tenant } from './tenants'
import type { Bill, SaleBillRow, SaleOrder } from '@/api/bill'
import { CATS } from '../../src/common/config/bills'
import { rounded, sumOf } from '../amounts'
import { isWithin } from '../dates'
import { among, containedIn, equalTo, Records } from '../records'
import { dictionaries } from './dictionaries'
import { filedUnder } from './kinds'
import { belongingTo } from './make'
import { samplePurchases } from './samplePurchases'
import { sampleSaleOrders } from './sampleSaleOrders'
import { sampleSales } from './sampleSales'

/** A bill of any kind, with what the server works out for its header. */
export interface StoredBill extends Bill, Partial<Omit<SaleOrder, keyof Bill>>, Partial<Omit<SaleBillRow, keyof Bill>> {
  /** What nobody has paid yet. */
  openAmount: number
}

export const SALE_SIDE: number[] = [CATS.SALE.id, CATS.SALE_RETURN.id]

export const SAVED = 0
export const EFFECTIVE = 3
export const APPROVED = 6
export const CANCELLED = 10
export const DRAFT = 11

/** Codes of the actions that a bill in this state allows; any state allows 10 and 13, a new bill and a copy, and 91, to read it. */
const actions: Record<number, number[]> = {
  [DRAFT]: [20, 33, 42, 50, 94],
  [SAVED]: [20, 35, 42, 50, 55, 65, 94],
  [APPROVED]: [35, 42, 52, 55, 65, 94, 102],
  [EFFECTIVE]: [44, 46, 55, 65],
}

/** The payment line that says what stays on account. */
function isDebt(bill: Bill, paymentType: number): boolean {
  return paymentType === (bill.supplierId ? 1 : 2)
}

/** Works out the figures of a bill's header anew. */
export function withFigures(bill: Bill & Partial<StoredBill>): StoredBill {
  const saleAmount = rounded(sumOf(bill.billDetail, ({ saleAmount, purchaseAmount }) => saleAmount ?? purchaseAmount))
  const feeAmount = rounded(sumOf(bill.billAssist, ({ costAmount }) => costAmount))
  const due = rounded(saleAmount + feeAmount - Number(bill.eraseOddAmount || 0))
  const payments = bill.billPayment?.filter(({ paymentType }) => !isDebt(bill, paymentType))
  const openAmount = rounded(due - sumOf(payments, ({ paymentAmount }) => paymentAmount))
  const allowed = [10, 13, 91, ...actions[bill.billState] ?? []]
  return {
    ...bill,
    billId: bill.id,
    saleAmount,
    feeAmount,
    ...bill.supplierId ? { payableAmount: due } : { receivableAmount: due },
    openAmount,
    billSettleMode: openAmount === 0 ? 2 : openAmount === due ? 0 : 1,
    dataSourceTypeName: dictionaries.find(({ dictCode, itemValue }) =>
      dictCode === 'saling_data_source_type' && itemValue === String(bill.dataSourceType))?.itemText,
    tblActions: { tbAdd: allowed, tbEdit: allowed, tbView: allowed, tbListRow: allowed },
  }
}

/** Bills and their lines are dated by several times; a kind of date that a bill lacks counts as its business date. */
function dateOf(bill: StoredBill, dateType: unknown): string {
  return (String(dateType) === '15' ? bill.createTime : bill.businessTime) ?? ''
}

const onLines = (field: 'goodsId' | 'brandId') => ({ billDetail }: StoredBill, wanted: unknown) => billDetail.some(line => among(wanted, line[field]))

export const billsOf = belongingTo((tenant: Tenant) => new Records(
  [...sampleSales(tenant), ...sampleSaleOrders(tenant), ...samplePurchases(tenant)]
    .map(withFigures)
    .sort((a, b) => b.businessTime!.localeCompare(a.businessTime!)),
  {
    filters: {
      keywords: containedIn('billNo', 'customerName', 'supplierName', 'title', 'remarks'),
      dateRangeKind: (bill, _, data) => isWithin(dateOf(bill, data.dateType), data),
      minorBeginDate: (bill, from, { minorDateType }) => dateOf(bill, minorDateType).slice(0, 10) >= String(from),
      minorEndDate: (bill, to, { minorDateType }) => dateOf(bill, minorDateType).slice(0, 10) <= String(to),
      state: equalTo('billState'),
      billCatIds: equalTo('billCatId'),
      customerIds: equalTo('customerId'),
      handledIds: equalTo('handledBy'),
      deptIdList: filedUnder(tenant, 'department', 'departmentId'),
      warehouseIds: equalTo('warehouseId'),
      goodsIds: onLines('goodsId'),
      brandIds: onLines('brandId'),
      billSource: equalTo('dataSourceType'),
      billSettleMode: equalTo('billSettleMode'),
      billPayStates: equalTo('billPayState'),
      verifyStates: equalTo('verifyState'),
      busiType: equalTo('busiType'),
      onlyReturn: ({ billDetail }, isWanted) => !isWanted || billDetail.some(({ quantity }) => Number(quantity) < 0),
      beginBillAmount: ({ receivableAmount = 0 }, least) => receivableAmount >= Number(least),
      endBillAmount: ({ receivableAmount = 0 }, most) => receivableAmount <= Number(most),
      showShippableAmountZero: ({ shippableAmount = 0 }, isWanted) => !isWanted || shippableAmount > 0,
    },
    sorts: {
      businessTime: ({ businessTime }) => businessTime,
      createTime: ({ createTime }) => createTime,
      billNo: ({ billNo }) => billNo,
      customerName: ({ customerName }) => customerName,
      saleAmount: ({ saleAmount }) => saleAmount,
    },
    aggregate: found => ({ receivableAmount: rounded(sumOf(found, ({ receivableAmount }) => receivableAmount)) }),
  },
))

/** Bills that count, the newest first. */
export function effectiveBills(tenant: Tenant, ...cats: number[]): StoredBill[] {
  return billsOf(tenant).rows.filter(({ billState, billCatId }) => billState === EFFECTIVE && cats.includes(billCatId)).sort((a, b) => b.businessTime!.localeCompare(a.businessTime!))
}

/** The line on which a customer got these goods the last time. */
export function lastSale(tenant: Tenant, customerId: string, goodsId: string) {
  return effectiveBills(tenant, CATS.SALE.id)
    .filter(bill => bill.customerId === customerId)
    .flatMap(({ billDetail }) => billDetail)
    .find(line => line.goodsId === goodsId && Number(line.unitPrice) > 0)
}
