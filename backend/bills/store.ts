import type { Tenant } from '../system/tenants'
import type { Bill, SaleBillRow, SaleOrder } from '@/api/bill'
import { CATS } from '../../src/common/config/bills'
import { importedSales } from '../areas/orders/samples/importedSales'
import { sampleSaleOrders } from '../areas/orders/samples/orders'
import { samplePurchases } from '../areas/purchase/samples'
import { notableSales } from '../areas/sale/samples/notableSales'
import { plainSales } from '../areas/sale/samples/plainSales'
import { rounded, sumOf } from '../kit/amounts'
import { isWithin } from '../kit/dates'
import { belongingTo } from '../kit/make'
import { among, containedIn, equalTo, Records } from '../kit/records'
import { filedUnder } from '../master/kinds'
import { dictText } from '../system/dictionaries'
import { payStateOf } from './payments'
import { APPROVED, EFFECTIVE } from './states'

export * from './states'

/** A bill of any kind, with what the server works out for its header. */
export interface StoredBill extends Bill, Partial<Omit<SaleOrder, keyof Bill>>, Partial<Omit<SaleBillRow, keyof Bill>> {
  /** What nobody has paid yet. */
  openAmount: number
  /** When it was saved the last time. */
  updateTime?: string
}

export const SALE_SIDE: number[] = [CATS.SALE.id, CATS.SALE_RETURN.id]

/** The payment line that says what stays on account. */
function isDebt(bill: Bill, paymentType: number): boolean {
  return Number(paymentType) === (bill.supplierId ? 1 : 2)
}

/** Fixed and earmarked orders are paid before anything is shipped. */
const PAID_ORDERS = ['0', '1']

/** Works out the figures of a bill's header anew. */
export function withFigures(bill: Bill & Partial<StoredBill>): StoredBill {
  const saleAmount = rounded(sumOf(bill.billDetail, ({ saleAmount, purchaseAmount }) => saleAmount ?? purchaseAmount))
  const feeAmount = rounded(sumOf(bill.billAssist, ({ costAmount }) => costAmount))
  // Whoever takes goods back keeps the fees.
  const due = rounded(saleAmount + (bill.billCatId === CATS.SALE_RETURN.id ? -feeAmount : feeAmount) - Number(bill.eraseOddAmount || 0))
  const payments = bill.billPayment?.filter(({ paymentType }) => !isDebt(bill, paymentType))
  const isPrepaid = bill.billCatId === CATS.SALE.id && PAID_ORDERS.includes(String(bill.busiType))
  const openAmount = isPrepaid ? 0 : rounded(due - sumOf(payments, ({ paymentAmount }) => paymentAmount))
  return {
    ...bill,
    billId: bill.id,
    saleAmount,
    feeAmount,
    ...bill.supplierId ? { payableAmount: due } : { receivableAmount: due },
    openAmount,
    ...payStateOf(bill.billPayment),
    billSettleMode: openAmount === 0 ? 2 : openAmount === due ? 0 : 1,
    dataSourceTypeName: dictText('saling_data_source_type', bill.dataSourceType),
  }
}

/** What the customer owes for a bill; a return is owed to him. */
export function owedFor({ billCatId, openAmount }: StoredBill): number {
  return billCatId === CATS.SALE_RETURN.id ? -openAmount : openAmount
}

/** Bills and their lines are dated by several times; a kind of date that a bill lacks counts as its business date. */
function dateOf({ businessTime, createTime, updateTime }: StoredBill, dateType: unknown): string {
  return { 15: createTime, 40: updateTime }[String(dateType)] ?? businessTime ?? ''
}

/** How far the goods are, in the codes of the filter's dictionaries. */
function deliveryStateOf({ billState, deliveryBillId }: StoredBill): number {
  return billState === EFFECTIVE ? 2 : deliveryBillId ? 1 : 0
}

function pickingStateOf({ billState }: StoredBill): number | undefined {
  return { [APPROVED]: 2, [EFFECTIVE]: 4 }[billState]
}

const onLines = (field: 'goodsId' | 'brandId') => ({ billDetail }: StoredBill, wanted: unknown) => billDetail.some(line => among(wanted, line[field]))

function sampleBills(tenant: Tenant): StoredBill[] {
  const orders = sampleSaleOrders(tenant)
  return [...notableSales(tenant), ...importedSales(tenant, orders), ...plainSales(tenant), ...orders, ...samplePurchases(tenant)]
    .map(withFigures)
    .sort((a, b) => b.businessTime!.localeCompare(a.businessTime!))
}

export const billsOf = belongingTo((tenant: Tenant) => new Records(
  sampleBills(tenant),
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
      deliveryStates: (bill, wanted) => among(wanted, deliveryStateOf(bill)),
      pickingStates: (bill, wanted) => among(wanted, pickingStateOf(bill)),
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
  const { rows } = billsOf(tenant)
  return rows
    .filter(bill => bill.customerId === customerId && bill.billState === EFFECTIVE && bill.billCatId === CATS.SALE.id)
    .sort((a, b) => b.businessTime!.localeCompare(a.businessTime!))
    .flatMap(({ billDetail }) => billDetail)
    .find(line => line.goodsId === goodsId && Number(line.unitPrice) > 0)
}
