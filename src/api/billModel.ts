import type { GoodsRecord, UnitEntry, UnitType } from './goods'

/** A number that the user can type: a text while he types it, '' for an empty field. */
export type Num = number | string

/** Fields that only travel: they are sent back as they came. */
type Carried<Key extends string> = { [key in Key]?: unknown }

/** What a chosen unit writes into a line, besides its own entry. */
export interface UnitPrice {
  /** Small units in one of this unit. */
  unitConvert: number
  priceSource: string
  threePartyCode: string
  retailPrice: Num
  originalPrice: Num
  /** In percent. */
  discountRate: Num
  unitPrice: Num
  autoDiscountRate: Num
  autoUnitPrice: Num
}

export interface BatchQuantity {
  manufactureDate: string
  /** In small units, with the sign of the line. */
  quantity: number
}

/** What was agreed on for some goods. It stays on the phone. */
export interface Deal extends Partial<Pick<UnitPrice, 'unitConvert' | 'unitPrice' | 'originalPrice'>> {
  quantity: Num
  originalAmount?: Num
  unitAmount?: Num
  unitPriceIsForward?: boolean
  /** Set if a discount was typed after the deal: prices and amounts are then this percentage of the original ones. */
  discountRate?: Num
  /** The line comes from another document: its deal holds in every unit, whatever the price lists say. */
  isFixed?: boolean
  /** The goods had no price: it is worked out from the amount. */
  isUnpriced?: boolean
}

/** Goods on a bill. Prices and `unitQuantity` are in the line's unit, `quantity` is in small units. */
export interface Line extends Partial<UnitPrice>, Partial<Omit<UnitEntry, 'convertRelation'>>, Carried<
  'addRecordBy' | 'addRecordName' | 'addRecordTime' | 'isRealZero' | 'receiverName' | 'receiverTime' | 'billPayment'
  | 'eraseOddAmount' | 'freight' | 'unloadGoodsCost' | 'isShowFreightAlightingFeeShare' | 'isOpenFreightAlightingFeeShare'
> {
  id: string
  goodsId: string
  goodsDetail?: GoodsRecord
  warehouseId?: string
  brandId?: string
  brandName?: string
  goodsKindsId?: string
  kindName?: string
  mainGoodsId?: string
  name?: string
  code?: string
  goodsSpecs?: string

  /** The goods' codes at a third party, one per unit. */
  threePartyCodeList?: { unitType: UnitType, threePartyCode: string }[]

  unitQuantity: Num
  quantity: Num
  /** The line of a document that this one is taken from. A quantity above `openQuantity` brings no more rebate. */
  source?: Pick<Line, 'quantity' | 'rebateAmount'> & { openQuantity: number }
  /** The quantity in big, middle and small units, as text. */
  unitAssist: string
  quantityAssist?: string

  originalAmount?: Num
  unitAmount?: Num
  discountAmount?: number
  displayAmount?: Num
  /** The amount follows the price; false after an amount was typed. */
  unitPriceIsForward?: boolean
  deal?: Deal
  priceId?: string
  priceType?: 0 | 1
  costPrice?: number
  costAmount?: number
  unitCostPrice?: number
  unitCostAmount?: number

  isGift?: boolean
  /** The line that a gift belongs to. */
  parentId?: string
  /** The gift of this line, while it is edited. */
  gift?: Line
  remarks?: string
  returnReason?: string
  sortValue?: number

  isEnableExpiration?: boolean
  manufactureDate?: string
  manufactureDateRemarks?: string
  billManufactureDate?: BatchQuantity[]
  isExceptionBatch?: boolean

  /** Added by the server because of other goods on the bill. */
  associatedFlag?: boolean
  isMultiflavor?: boolean
  /** Refused on delivery; `parentId1` is the delivered line. */
  isReturn?: boolean
  parentId1?: string
  /** The bill has been delivered: what left the warehouse stays as it is. */
  isLimitEdit?: boolean
  /** The line of another bill that this one was taken from. */
  busiOrderGoodsId?: string
  billRelationId?: string
  billRelationNo?: string
  /** In small units: what is left to return of the line that this one was taken from. */
  canReturnQuantity?: number
  returnedQuantity?: number
  returnedAmount?: number
  dataSourceType?: Num
  dataSourceId?: string

  supplierId?: string
  supplierName?: string
  isSubsidy?: boolean
  subsidyAmount?: Num

  // On the sale side
  saleAmount?: Num
  grossProfitAmount?: number
  grossProfitRate?: string
  saleSpecialCode?: string
  saleSpecialName?: string
  saleIconPath?: string
  isAmountClearing?: boolean
  isJudgeNegativeGrossProfit?: boolean
  isCompareBasePrice?: boolean

  // On sale orders
  /** The `busiType` of the order. */
  busiType?: Num
  receivedAmount?: number
  preferentialAmount?: number
  isLockInventory?: boolean
  basePrice?: Num
  wholesalePrice?: Num

  // On the purchase side
  purchaseAmount?: Num
  recordType?: 0 | 1 | 2
  recordTypeName?: string
  rebateAmount?: Num
  belongToMonth?: string
  incomeExpenditureCode?: string
  incomeExpenditureName?: string
  /** Its shares of freight and unloading, where the tenant adds them to the cost. */
  freightAllocation?: number
  unloadGoodsAllocation?: number
  returnPriceDiffAmount?: number
  /** Its flavours have a stock of their own. */
  isFlavorIndepAccting?: boolean
}

/** One way in which a bill is paid, or left on account. */
export interface PaymentLine {
  id?: string
  billId?: string
  paymentType: number
  paymentAmount: Num
  fundAccountId?: string
  fundAccountName?: string
  employeeId?: string
  employeeName?: string
  /** Paid online. */
  acctAttr?: boolean
  /** 0 unpaid, 1 being paid, 2 paid. */
  payStatus?: 0 | 1 | 2
  payStatusName?: string
  payOrderId?: string
  accountingPeriodDays?: number
  marketExpensesId?: string
  offsetAmount?: Num
  billNo?: string
  supplierRebateId?: string
  otherCompanyId?: string
  otherCompanyName?: string
  /** On receipts and fee bills: who has collected the money, and the open bill whose balance is used to pay. */
  handledBy?: string
  handledName?: string
  recepayableId?: string
}

export interface OffsetBill {
  recepayableId?: string
  otherCompanyName?: string
  billNo?: string
  offsetAmount?: Num
}

export interface FeeLine {
  /** 0 freight, 1 unloading, 3 another fee. */
  assistType: 0 | 1 | 3
  costItem?: string
  costAmount?: Num
  incomeExpenditureCode?: string
  incomeExpenditureName?: string

  // Freight and unloading of a purchase
  amount?: number
  /** Owed to a dealing unit, not paid from an account. */
  isOweMoney?: boolean | 0 | 1
  otherCompanyId?: string
  otherCompanyName?: string
  fundAccountId?: string
  fundAccountName?: string
  remarks?: string
}

export interface Shipper {
  billId: string
  shipperBy: string
  shipperName: string
  /** Whole percent; those of a bill make 100. */
  deliveryRate: number
}

export interface Bill extends Carried<
  'signBillNo' | 'ignoreError' | 'placeOrderBy' | 'placeOrderName' | 'placeOrderTime' | 'belongToMonth' | 'rebateAmount'
  | 'recordType' | 'recordTypeName' | 'incomeExpenditureCode'
> {
  id: string
  billId?: string
  billNo?: string
  billCatId: number
  billCatName?: string
  billState: number
  verifyState?: 0 | 1
  /** For each screen (`tbEdit`, `tbView` …), the codes of the actions that the user may take there. */
  tblActions?: Record<string, number[]>
  title?: string
  businessTime?: string
  createTime?: string
  updateTime?: string
  remarks?: string
  /** Ids of files, joined by commas. */
  attachments?: string

  customerId?: string
  customerName?: string
  supplierId?: string
  supplierName?: string
  isOffer?: boolean
  /** What happens when the customer owes too much. */
  overrunRule?: number
  /** Paid in advance: all of it, what other bills have locked, and what this one can use. */
  commonAdvanceReceiptsBalance?: number
  commonAdvanceReceiptsLock?: number
  commonAdvanceReceiptsAmount?: number
  address?: string
  contacter?: string
  phone?: string
  handledBy?: string
  handledName?: string
  departmentId?: string
  departmentName?: string
  warehouseId?: string
  warehouseName?: string

  eraseOddAmount?: Num
  receivableAmount?: number
  payableAmount?: number
  dataSourceType?: Num
  dataSourceId?: string
  busiType?: Num
  busiTypeName?: string
  saleBookingId?: string
  originalOrderNo?: string
  /** What is left of an order's sum to ship. */
  shippableAmount?: number
  /** 1: an order that is limited to some brands. */
  scopeType?: number
  isFixBrand?: boolean
  /** Of an order that is in effect: 0 open, 10 completed by hand, 15 shipped. */
  overStatus?: number
  /** What an order comes to. */
  unitAmount?: number
  saleAmount?: number
  /** What is to be paid in advance for an order, and what of that is open. */
  receivedAmount?: number
  receivableAvailableAmount?: number
  preferentialAvailableAmount?: number
  dataSourceTypeName?: string
  /** State of the online payments: 1 under way, 2 done. */
  billPayState?: number
  /** Numbers of the papers that the customer has signed. */
  receipt?: string

  expectedDeliveryDate?: string
  deliveryMethod?: Num
  deliveryMethodName?: string
  driverId?: string
  driverName?: string
  shippers?: Shipper[]
  shippersName?: string
  /** The delivery that this bill belongs to. */
  deliveryBillId?: string
  /** 45: made or paid on a delivery. While it is paid there, the next two are the ids of the delivery and of the bill's entry in it. */
  originDataSource?: Num
  deliveryId?: string
  deliveryDetailId?: string
  /** The delivery that this bill was made from. */
  lockId?: string
  lockScene?: number

  // On the purchase side
  receiverBy?: string
  receiverName?: string
  receiverTime?: string
  /** When the header of a new bill was last opened. `receiverTime` is this moment too, until the user chooses another. */
  filledInAt?: string
  purchaseOrderId?: string
  /** A return that was made from the lines of a purchase. */
  isPurchase?: boolean
  prepaidBalance?: number
  prepaidLockAmount?: number
  prepaidAmount?: number
  freight?: Num
  unloadGoodsCost?: Num
  /** The tenant's switches, as they stood when the bill was first saved. */
  isShowFreightAlightingFeeShare?: boolean
  isOpenFreightAlightingFeeShare?: boolean

  billDetail: Line[]
  billAssist?: FeeLine[]
  billPayment?: PaymentLine[]
  /** The open bills that were used to pay this one, instead of money. */
  paymentDetail?: { rebates?: OffsetBill[], offsetOtherRece?: OffsetBill[] }
}

/** A bill without lines comes without the list. */
export const listed = <B extends { billDetail: unknown[] } | null>(bill: B): B => bill && { ...bill, billDetail: bill.billDetail ?? [] }
