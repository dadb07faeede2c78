import type { Num, PaymentLine } from './billModel'

export interface DeliveryKey {
  billId: string
  billNo: string
}

/** One trip of a car, as lists show it. */
export interface DeliveryRow extends DeliveryKey {
  id: string
  /** 20 waiting to depart, 21 on the road, 22 delivered. */
  billState: number
  billStateName?: string
  deliveryRouteName?: string
  carLicensePlate?: string
  driverName?: string
  billAmount?: number
  businessTime?: string
  remarks?: string
  tblActions?: Record<string, number[]>
}

export interface Delivery extends DeliveryRow {
  billDetail?: DeliveryLine[]
}

/** How much of a delivery's bill is settled in each way. A way that isn't used is missing, but `eraseOddAmount` may be 0. */
export interface SettledAmounts {
  finAccountAmount?: Num
  chargeAmount?: Num
  generalAdvanceAmount?: Num
  specialAdvanceAmount?: Num
  eraseOddAmount?: Num
  displayMarketFeeAmount?: Num
  handledByAmount?: Num
}

/** One bill on a delivery. */
export interface DeliveryLine extends SettledAmounts {
  id: string
  /** Id of its entry in the delivery, by which requests name it. */
  saleReconcileBillDetailId: string
  /** The bill itself. */
  saleSalingBillId: string
  /** 0 sale bill, 1 old receivable, 2 sale return. */
  billType: number
  billCatId?: number
  /** "10" usual, "20" paid with its order, "60" owed for a display, "90" old receivable. */
  billSubCatId?: Num
  /** 45 for a bill that was made on a delivery. */
  linkDataSourceType?: Num
  billNo: string
  billAmount?: number
  businessTime?: string
  billState?: number
  customerId: string
  customerName?: string
  address?: string
  contacter?: string
  phone?: string
  /** Shown beside the number. */
  name?: string
  isNotDelivered?: boolean
  hasSettlement?: boolean
  /** The customer has refused goods. */
  isReturn?: boolean
}

type Ids = (string | number)[]

interface Period {
  dateType?: Num
  dateRangeKind?: Num
  beginTime?: string
  endTime?: string
}

export interface DeliveryFilter extends Period {
  keywords: string
  state?: Ids
  customerIds?: Ids
  goodsIds?: Ids
  brandIds?: Ids
  carIds?: Ids
  driverIds?: Ids
  shipperIds?: Ids
  deliveryRouteIds?: Ids
  minAmount?: number
  maxAmount?: number
}

export interface DeliveryLineQuery extends Period {
  saleDeliveryId: string
  keywords: string
  customerIds?: Ids
  goodsIds?: Ids
  brandIds?: Ids
  handledBys?: Ids
  departmentIds?: Ids
  warehouseIds?: Ids
  billTypes?: Ids
  /** 0 not delivered, 1 refused, 2 settled, 3 none of these. */
  billLabels?: Ids
  billSource?: Ids
  minAmount?: Num
  maxAmount?: Num
  /** The lines to search among. */
  bills: { billId: string, billType: number }[]
}

export type DeliveryStatsInfo = Partial<Record<
  'billNums' | 'billAmount' | 'saleBillNums' | 'saleBillAmount' | 'saleBillReturnAmount' | 'receiveNums' | 'availableBalance'
  | 'saleReturnBillNums' | 'saleReturnAmount',
  Num
>>

/** An old receivable that is to be collected on a delivery. */
export interface SettleInfo {
  receivableAmount: number
  eraseOddAmount?: Num
  billPayment?: PaymentLine[]
}

/** How all bills of a customer are paid. */
export interface CustomerSettleChoice {
  /** 0 into an account, 1 to an employee, 2 on account. */
  paymentType: number
  paymentTypeName: string
  fundAccountId?: string
  employeeId?: string
  /** Name of the account or the employee. */
  name?: string
  /** Index of the customer whom the choice is for. Without it, the choice is for all. */
  index?: number
}

export interface DeliveryCustomer extends Partial<CustomerSettleChoice> {
  customerId: string
  customerName: string
  amount: number
  specialAdvanceAmount?: number
  billNums: number
  hasReturnOrder?: boolean
  /** The delivery. */
  billId?: string
}

export interface CustomerBill {
  billId: string
  billNo: string
}

/** A payment, with the bill that it pays. */
export interface StatsPayment extends Pick<DeliveryLine, 'billNo' | 'billType' | 'billAmount' | 'customerName' | 'address'> {
  /** As on a bill, and 3 for an advance that was meant for an order. */
  paymentType: number
  paymentAmount: Num
  fundAccountId?: string
  fundAccountName?: string
}

export interface StatsAccount {
  id: string
  name: string
  acctAttr?: boolean
  paymentAmount: Num
}

export interface DeliveryStats {
  billNo?: string
  /** What was due when the car left. */
  oldReceivableAmount?: number
  /** What is due for everything that was delivered and not refused. */
  billAmount?: number
  undeliveryAmount?: number
  rejectionAmount?: number
  chargeAmount?: number
  eraseOddAmount?: number
  billNums?: number
  customerNums?: number
  realAmount?: number
  payments?: StatsPayment[]
  accountList?: StatsAccount[]
}

/** A bill of a delivery, with its payments into accounts. */
export interface AccountingEntry {
  sourceId: string
  linkBillNo: string
  /** 20 for an old receivable. */
  sourceFrom?: Num
  billAmount?: number
  linkCustomerName?: string
  address?: string
  accountPayments?: Pick<PaymentLine, 'fundAccountId' | 'fundAccountName' | 'paymentAmount'>[]
}

/** Goods that come back with the car. */
export interface ReturnRow {
  taskId?: string
  customerName?: string
  /** Holds "拒收", "历史退货" or "未送". */
  returnTypeName?: string
  billNo?: string
  billId?: string
  billCatId?: number
  billDetailId?: string
  /** JSON text of a list of file records. */
  iconPath?: string
  goodsName?: string
  manufactureDate?: string
  unitBarcode?: string
  goodsSpecs?: string
  unitPrice?: Num
  unitQuantityName?: string
  saleAmount?: Num
}
