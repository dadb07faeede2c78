import type { Bill, Line, Num, PaymentLine } from './billModel'
import type { UnitType } from './goods'
import type { RecordFilter } from './lists'
import type { BillCat } from '@/common/config/bills'
import type { ApiResponse, Finding, Page, PageQuery } from '@/common/utils/request'
import { uniqBy } from 'es-toolkit'
import { CATS } from '@/common/config/bills'
import { request } from '@/common/utils/request'
import { listed } from './billModel'

export type * from './billModel'
export * from './saleSources'

/** What the server needs to fill in a line for a customer or supplier. */
export interface WantedLine extends Partial<Line> {
  id: string
  goodsId: string
  isAssociatedMaterial?: boolean
  /** A line of a sale order, which brings its own price. */
  isOrderGoods?: boolean
  discount?: Num
  /** Where a stock transfer goes to. */
  inWarehouseId?: string
}

export interface CompletionQuery {
  billCatId: number
  billId?: string
  /** The customer or supplier; a stock transfer has none. */
  comegoId?: string
  goodsInfo: WantedLine[]
}

export interface BillKey {
  billId: string
  billNo?: string
  billCatId?: number
  businessTime?: string
  needUpdateBusinessTime?: boolean
  /** The sum of an order that is completed by hand. */
  amount?: number
}

export interface Handled {
  handles?: Finding[]
}

// Requests that every kind of bill has. The server checks before it acts; `ignoreError` repeats a request after its warnings.

/** A new bill with its id, number and defaults. It is stored only when it is saved. */
export function create({ baseUrl }: Pick<BillCat, 'baseUrl'>) {
  return request<Bill>({ url: `${baseUrl}/create`, method: 'POST' }).then(listed)
}

/** Resolves with the lines under the ids that were sent, priced for the customer or supplier. */
export function getGoodsComplete(query: CompletionQuery, cat: BillCat) {
  return request<Line[]>({ url: `${cat.baseUrl}/goods/auto/complete`, method: 'POST', data: query })
}

export interface BillQuery {
  id: string
  /** True for a page that edits the goods lines. */
  isQueryGoodsAll?: boolean
}

export function detailByid(data: BillQuery, cat: BillCat) {
  return request<Bill | null>({ url: `${cat.baseUrl}/detail/byid`, data }).then(listed)
}

const numbered = (lines: Line[]) => lines.map((line, index) => ({ ...line, sortValue: index + 1 }))

/** Of lines with the same id only the first is sent. */
export function save(bill: Partial<Bill>, tradeActionKind: number, ignoreError: boolean, cat: BillCat) {
  const billDetail = numbered(uniqBy(bill.billDetail ?? [], line => line.id))
  return request<Bill>({ url: `${cat.baseUrl}/save?tradeActionKind=${tradeActionKind}&ignoreError=${ignoreError}`, method: 'POST', data: { ...bill, billDetail } })
}

/** Resolves with a new bill, which is not stored yet. */
export function copy(bill: BillKey, cat: BillCat) {
  return request<Bill>({ url: `${cat.baseUrl}/copy`, method: 'POST', data: bill }).then(listed)
}

/** `action` is the end of the path, such as "approve" or "cancel/send". */
export function actionOf({ baseUrl }: BillCat) {
  return (bills: BillKey[], action: string, issync = 1, ignoreError = false) => request<Handled | null>({
    url: `${baseUrl}/${action.replace(/^\//, '')}?issync=${issync}&ignoreError=${ignoreError}`,
    method: 'POST',
    data: bills,
  })
}

/** Other kinds of bills, if this kind sends some of its requests to their paths. */
interface Borrowed {
  /** Actions on stored bills. */
  acts?: BillCat
  /** Questions about stock, costs and batches. */
  stock?: BillCat
}

/** The requests of one kind of bill with goods lines. */
export function billApi(cat: BillCat, { acts = cat, stock = cat }: Borrowed = {}) {
  const post = <Answer>({ baseUrl }: BillCat, path: string, data?: object) => request<Answer>({ url: `${baseUrl}/${path}`, method: 'POST', data })

  return {
    /** Where the questions about stock and batches begin. */
    stockUrl: stock.baseUrl,

    create: () => create(cat),
    detailByid: (query: BillQuery) => detailByid(query, cat),
    copy: (bill: BillKey) => copy(bill, cat),
    save: (bill: Partial<Bill>, tradeActionKind = 20, ignoreError = false) => save(bill, tradeActionKind, ignoreError, cat),
    doAction: actionOf(acts),

    getGoodsComplete: (query: CompletionQuery) => getGoodsComplete(query, cat),
    queryGoodsStock: (lines: StockQuery[]) => post<LineStock[]>(stock, 'goods/stock/query', lines),

    /** Costs are per small unit. */
    queryGoodsCostPrice: (lines: StockQuery[]) => post<{ id: string, costPrice: number }[]>(stock, 'goods/costprice/query', lines),

    /** Tells for each line whether the oldest batch of its goods is close to expiry. */
    queryGoodsBatchException: (lines: StockQuery[]) => post<{ id: string, isExceptionBatch: boolean }[]>(stock, 'goods/exception/batch/fresh', lines),
  }
}

export type BillApi = ReturnType<typeof billApi>

// Sale bills and sale returns

/** Resolves with lines for other goods that belong to those in the query, often none. */
export function getRelationGoodsComplete(query: CompletionQuery) {
  return request<Line[]>({ url: 'bill/sale/associated/goods/auto/complete', method: 'POST', data: query })
}

export interface BalanceQuery {
  billId: string
  /** 1 customer, 2 supplier, 3 other company. */
  comegoType: number
  comegoId: string
  isQueryReceiptsBalance: boolean
  isQueryPrepaidBalance: boolean
}

export interface BalanceAnswer {
  /** What this bill can use, including what it has already locked for itself. */
  commonAdvanceReceiptsAmount?: number
  commonAdvanceReceiptsBalance?: number
  prepaidAmount?: number
  prepaidBalance?: number
}

export function balanceOf({ baseUrl }: BillCat, query: BalanceQuery) {
  return request<BalanceAnswer | null>({ url: `${baseUrl}/query/advance/balance/lock/bill`, method: 'POST', data: query })
}

export function getReceiptBalance(query: BalanceQuery) {
  return balanceOf(CATS.SALE, query)
}

export type StockQuery = Pick<Line, 'id' | 'goodsId' | 'warehouseId' | 'unitType'>

type StockKind = 'bookStockQty' | 'availableStockQty' | 'physicalStockQty'

/** In small units, and as text in all units. */
export type LineStock = { id: string } & { [kind in StockKind]: number } & { [kind in `${StockKind}Assist`]: string }

export interface Payment {
  billId: string
  businessTime?: string
  eraseOddAmount?: Num
  /** Days to pay what stays on account. */
  accountingPeriodDays?: number
  billPayment: PaymentLine[]
  needUpdateBusinessTime?: boolean
}

/** Changes how a stored bill is paid, and nothing else. */
export function savePaymentOf({ baseUrl }: BillCat, payment: Payment, tradeActionKind: number, ignoreError: boolean) {
  return request<Pick<Bill, 'billPayment'>>({
    url: `${baseUrl}/payment/save?tradeActionKind=${tradeActionKind}&ignoreError=${ignoreError}`,
    method: 'POST',
    data: payment,
  })
}

export function savePayment(payment: Payment, tradeActionKind = 102, ignoreError = false) {
  return savePaymentOf(CATS.SALE, { ...payment, needUpdateBusinessTime: true }, tradeActionKind, ignoreError)
}

export function saveReceipt(receipt: { id: string, receipt: string }) {
  return request({ url: 'bill/sale/receipt/save', method: 'POST', data: receipt })
}

/** Any request of a kind of bill whose requests all have the same parameters. */
export function commonAction<Answer>(
  cat: BillCat,
  { subUrl, code }: { subUrl: string, code: number },
  data: object = {},
  method: 'POST' | 'GET' = 'POST',
  ignoreError = false,
  issync = 1,
) {
  return request<Answer>({ url: `${cat.baseUrl}${subUrl}?issync=${issync}&ignoreError=${ignoreError}&tradeActionKind=${code}`, method, data })
}

export interface SaleBillRow extends Omit<Bill, 'billDetail'> {
  saleAmount: number
  feeAmount: number
  receivableAmount: number
  busiTypeName?: string
  signBillNo?: string
  /** 0 not settled, 1 in part, 2 settled. */
  billSettleMode?: number
  /** State of the online payments. */
  billPayState?: number
  billPayStateName?: string
}

/** The app leaves out what isn't chosen; lists hold ids or codes. */
export interface SaleBillFilter {
  keywords?: string
  dateType?: string
  dateRangeKind?: string | number
  beginTime?: string
  endTime?: string
  state?: (number | string)[]
  customerIds?: string[]
  goodsIds?: string[]
  brandIds?: string[]
  warehouseIds?: string[]
  handledIds?: string[]
  deptIdList?: string[]
  billCatIds?: string[]
  billSource?: (number | string)[]
  billSettleMode?: (number | string)[]
  verifyStates?: (number | string)[]
  billPayStates?: string[]
  pickingStates?: (number | string)[]
  deliveryStates?: (number | string)[]
  onlyReturn?: boolean
  beginBillAmount?: Num
  endBillAmount?: Num
  /** A second date to filter by. */
  minorDateType?: string
  minorBeginDate?: string
  minorEndDate?: string
}

export interface SaleBillPage extends Page<SaleBillRow> {
  aggregate: { receivableAmount?: number }
}

/** The bills of a list that are in one state. */
export interface StateTotals {
  billStateName: string
  billStateCount: number
  billStateAmount: number
  billStateReturnAmount: number
}

export interface SaleTotals {
  billGrossProfitAmount?: number
  billGrossProfitRate?: string
  subsidyAmount?: number
  grossProfitAmount?: number
  grossProfitRate?: string
  billStateAggr?: StateTotals[]
}

export function getList(query: PageQuery<SaleBillFilter>) {
  return request<SaleBillPage>({ url: 'bill/sale/list/page', method: 'POST', data: query })
}

export function getListAggr(filter: SaleBillFilter) {
  return request<SaleTotals | null>({ url: 'bill/sale/appAggr', method: 'POST', data: filter })
}

/** Goods ready to become a line: priced for the customer, each time with a new id. */
export interface OfferedGoods extends Line {
  isNewGoods?: boolean
  availableStockQtyAssist: string
  defaultImage?: { url?: string, thUrl?: string }
  imageList?: { url?: string, thUrl?: string }[]
}

/** Only goods in stock. For bills without a customer, 10 goes by the available stock and 20 by the book stock. */
export type StockCondition = boolean | 10 | 20

export interface OfferedGoodsFilter {
  customerId?: string
  warehouseId: string
  keywords?: string
  /** 10 all, 20 often bought, 30 in stock. */
  queryType?: number | string
  brandIds?: string[]
  goodsKindsIds?: string[]
  /** 1 new goods, 4 goods with flavours. */
  labels?: number[]
  stockQuery?: StockCondition
  /** Only the flavours of this goods. */
  mainGoodsId?: string
  unitType?: UnitType
  saleOrderId?: string
  isNotOfferControl?: boolean
  /** Category of the bill that the goods are priced for; a sale when left out. */
  billCatId?: number
  /** 1 in use; below 0, no longer sold. */
  busiState?: number[]
}

export function getGoodsList(query: PageQuery<OfferedGoodsFilter>) {
  return request<Page<OfferedGoods>>({ url: 'goods/app/sale/list/page', method: 'POST', data: query })
}

/** What kind of sale a line is: an ordinary one, a gift … */
export interface SaleType {
  code: string
  name: string
  /** JSON text of its badge: `iconText` and `color`. */
  iconPath?: string
  isSubsidy: boolean
  isAmountClearing: boolean
  isJudgeNegativeGrossProfit: boolean
  isCompareBasePrice: boolean
}

export function getSaleSpecialList(query: PageQuery<RecordFilter>) {
  return request<Page<SaleType>>({ url: 'sale/special/listPage', method: 'POST', data: query })
}

export interface VoiceQuery {
  comegoId: string
  warehouseId?: string
  saleOrderId?: string
  isNotOfferControl?: boolean
  voiceTextTokens: string[]
}

export interface SpokenLine extends Line {
  /** The goods has the unit that was said. */
  matchedUnitType?: boolean
  isNewGoods?: boolean
  isStop?: boolean
  availableStockQtyAssist?: string
}

export interface VoiceMatch {
  /** Whether a quantity and a unit were among the words. */
  voiceToken?: { matchedQuantity?: boolean, matchedUnitType?: boolean }
  details?: SpokenLine[]
}

/** Resolves with the whole answer, a refusal included. `kind` is "sale", "purchase" or "purchase/return". */
export function billVoice(query: VoiceQuery, kind = 'sale') {
  return request<ApiResponse<VoiceMatch | null>>({
    url: `/bill/${kind}/voice/billing/goods`,
    method: 'POST',
    data: query,
    isTransformResponse: true,
    resolvesRefusal: true,
  })
}

export interface CancelledPayment {
  billId: string
  billPaymentId: string
  payOrderId: string
}

/** Calls off an online payment under way. For a sale order, too, the server wants the category of sale bills. */
export function cancelPay(payment: CancelledPayment) {
  return request({ url: 'bill/third/party/pay/cancel/order', method: 'POST', data: { billCatId: CATS.SALE.id, ...payment } })
}

// Bills that a delivery changes or adds while it is settled: `lockId` names the delivery.

function saveForDelivery(url: string, bill: Partial<Bill>, ignoreError: boolean) {
  const data = { ...bill, ...bill.billDetail && { billDetail: numbered(bill.billDetail) } }
  return request({ url: `${url}?tradeActionKind=50&ignoreError=${ignoreError}`, method: 'POST', data })
}

export function approveIntoOtherBill(bill: Partial<Bill>, ignoreError = false) {
  return saveForDelivery('bill/single/payment/sale/save', bill, ignoreError)
}

export function returnApproveIntoOtherBill(bill: Partial<Bill>, ignoreError = false) {
  return saveForDelivery('bill/single/payment/sale/return/save', bill, ignoreError)
}

/** For a bill that the delivery holds already. */
export function updateFromOtherBill(bill: Partial<Bill>, ignoreError = false) {
  return saveForDelivery('bill/single/payment/modify', bill, ignoreError)
}
