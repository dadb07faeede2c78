import type { Step } from '../../bills/billType'
import type { Finding } from '../../kit/envelope'
import type { Posting } from '../../ledger/ledger'
import type { Tenant } from '../../system/tenants'
import type { Count } from './count'
import type { Kept } from './lines'
import type { FinanceEntry, ProfitLossBill, StateSum } from '@/api/profitLoss'
import type { StockLine } from '@/api/stockModel'
import { groupBy, pick } from 'es-toolkit'
import { CATS } from '../../../src/common/config/bills'
import { billType } from '../../bills/billType'
import { findings, requireLines } from '../../bills/checks'
import { negated, reversedGoods } from '../../bills/copies'
import { withNames } from '../../bills/headers'
import { CANCELLED, DRAFT, EFFECTIVE, REVERSAL, REVERSED, SAVED } from '../../bills/states'
import { book, knownBill } from '../../bills/store'
import { usualActions } from '../../bills/usualActions'
import { rounded, sumOf } from '../../kit/amounts'
import { Refusal } from '../../kit/envelope'
import { equalTo } from '../../kit/records'
import { onItem } from '../../ledger/result'
import { IN, stockOf, stockPostings } from '../../ledger/stock'
import { dictText } from '../../system/dictionaries'
import { BOOKED, COMPARED, GENERATED } from './count'
import { byWords, lineAtCost } from './lines'

export type ProfitLoss = Kept<ProfitLossBill>

const FROM_COUNT = 40

const COMPANY = 0
export const BEARER = 1
const INCOME = 2

const gainsOf = (lines: StockLine[]) => rounded(sumOf(lines.filter(({ unitQuantity }) => Number(unitQuantity) > 0), ({ unitAmount }) => unitAmount))
const lossesOf = (lines: StockLine[]) => rounded(gainsOf(lines) - sumOf(lines, ({ unitAmount }) => unitAmount))

function amountOf({ gainLossFinance = [] }: ProfitLoss, ...types: number[]): number {
  return rounded(sumOf(gainLossFinance.filter(({ financeType }) => types.includes(financeType)), ({ financeAmount }) => financeAmount ?? 0))
}

/** The gains are income. The company bears the losses, except for what `bearers` take over. */
export function financeOf(lines: StockLine[], bearers: FinanceEntry[] = []): FinanceEntry[] {
  const own = { otherCompanyId: null, accountingPeriodDays: null, otherCompanylist: [] }
  const rest = rounded(lossesOf(lines) - sumOf(bearers, ({ financeAmount }) => financeAmount ?? 0))
  return [
    { ...own, financeType: INCOME, financeAmount: gainsOf(lines), incomeExpenditureCode: 54, incomeExpenditureName: '收入-营业外收入' },
    { ...own, financeType: COMPANY, financeAmount: rest, incomeExpenditureCode: 328, incomeExpenditureName: '支出-仓储费用-盘点损益' },
    ...bearers,
  ]
}

function checkFinance(bill: ProfitLoss): void {
  if (!bill.warehouseName)
    throw new Refusal('请选择盘点仓库')
  if (bill.gainLossFinance?.some(({ financeType, financeAmount, otherCompanyid }) => financeType === BEARER && financeAmount && !otherCompanyid))
    throw new Refusal('请选择往来单位')
  if (amountOf(bill, INCOME) !== gainsOf(bill.billDetail) || amountOf(bill, COMPANY, BEARER) !== lossesOf(bill.billDetail))
    throw new Refusal('盈亏金额处理与商品盈亏金额不符')
}

/** One count gives one bill. */
function checkSource({ id, dataSourceId }: ProfitLoss, { tenant }: Step<ProfitLoss>): void {
  const count = knownBill<Count>(tenant, dataSourceId)
  if (dataSourceId && count?.gainLossId !== id && count?.billState !== COMPARED)
    throw new Refusal(count?.gainLossId ? `盘点单已生成盈亏单【${count.gainLossBillNo}】` : '盘点单尚未比对')
}

function checkLosses({ billDetail, warehouseId = '' }: ProfitLoss, { tenant, stage }: Step<ProfitLoss>): Finding[] {
  const beyond = billDetail.filter(({ goodsId, quantity }) => Number(quantity) < 0 && stockOf(tenant, goodsId, warehouseId).quantity + Number(quantity) < 0)
  return findings(stage === 'effect' ? 'warn' : 'pass', '库存不足', beyond.map(({ name }) => `【${name}】的盘亏数量大于账面库存`))
}

/** Bought goods are booked as a cost of purchases. A loss moves cost from there to whoever bears it; a gain adds cost there and is income. */
function postings(bill: ProfitLoss, tenant: Tenant): Posting[] {
  const { id, billDetail, gainLossFinance = [] } = bill
  const borne = gainLossFinance
    .filter(({ financeType }) => financeType === BEARER)
    .map(({ otherCompanyid, financeAmount }): Posting => ({ book: 'otherReceivable', of: otherCompanyid ?? '', item: id, amount: rounded(financeAmount ?? 0) }))
  return [
    ...stockPostings(tenant, billDetail, IN),
    ...borne,
    onItem(tenant, '营业外收入', amountOf(bill, INCOME)),
    onItem(tenant, '商品损耗', -amountOf(bill, COMPANY)),
    { book: 'result', of: 'purchases', amount: rounded(amountOf(bill, COMPANY, BEARER) - amountOf(bill, INCOME)) },
  ]
}

/** The count that the bill came from changes its state along with the bill. */
function follow({ id, billNo, billState, dataSourceId }: ProfitLoss, tenant: Tenant): void {
  const count = knownBill<Count>(tenant, dataSourceId)
  if (!count)
    return
  book(tenant, billState === CANCELLED
    ? { ...count, billState: COMPARED, gainLossId: undefined, gainLossBillNo: undefined }
    : { ...count, billState: billState === EFFECTIVE ? BOOKED : GENERATED, gainLossId: id, gainLossBillNo: billNo })
}

function sumsByState(found: ProfitLoss[]): StateSum[] {
  return Object.values(groupBy(found, ({ billState, unitAmount = 0 }) => `${billState}/${unitAmount >= 0}`)).map(bills => ({
    billState: bills[0].billState,
    profitLossStatus: (bills[0].unitAmount ?? 0) >= 0,
    billStateCount: bills.length,
    billStateAmount: rounded(sumOf(bills, ({ unitAmount }) => unitAmount)),
  }))
}

const usual = usualActions<ProfitLoss>('bill:inventory:profit:loss')

export const profitLoss = billType<ProfitLoss>({
  cat: CATS.INVENTORY_PROFIT_LOSS,
  prefix: 'YK',
  calls: ['list', 'write', 'costs', 'batches', 'print'],
  answers: {
    save: ['billId', 'billNo'],
    list: ['billId', 'billNo', 'billCatId', 'billState', 'warehouseName', 'dataSourceTypeName', 'handledName', 'unitAmount', 'businessTime'],
  },
  states: { [DRAFT]: 'idle', [SAVED]: 'idle', [EFFECTIVE]: 'counts', [REVERSED]: 'counts', [REVERSAL]: 'counts', [CANCELLED]: 'idle' },
  actions: {
    ...pick(usual, ['new', 'park', 'cancel', 'active', 'inactive', 'print', 'read']),
    save: { ...usual.save, from: [DRAFT, SAVED] },
    // A bill that came from a count is undone together with that count.
    red: { ...usual.red, isOffered: ({ dataSourceId }) => !dataSourceId },
  },
  line: lineAtCost,
  complete: (bill, tenant) => ({
    ...withNames(tenant, bill),
    billDetail: bill.billDetail.map(line => ({ ...line, warehouseId: bill.warehouseId })),
    dataSourceTypeName: dictText('data_source_type', bill.dataSourceType),
    unitAmount: rounded(sumOf(bill.billDetail, ({ unitAmount }) => unitAmount)),
  }),
  checks: [requireLines, checkFinance, checkSource, checkLosses],
  postings,
  follow,
  reverse: (bill, tenant) => ({
    billDetail: reversedGoods(bill, tenant).billDetail as StockLine[],
    gainLossFinance: bill.gainLossFinance?.map(entry => ({ ...entry, financeAmount: negated(entry.financeAmount ?? 0) })),
  }),
  filters: () => ({ keywords: byWords(), dataSourceType: equalTo('dataSourceType'), userName: equalTo('handledName') }),
  list: { totals: found => ({ unitAmount: rounded(sumOf(found, ({ unitAmount }) => unitAmount)), billStateAggr: sumsByState(found) }) },
})

/** The bill that books what a count differs by. */
export function differencesBill(count: Count, billDetail: StockLine[], header: Pick<ProfitLoss, 'id' | 'billNo' | 'billState'>): ProfitLoss {
  return {
    ...pick(count, ['warehouseId', 'handledBy', 'departmentId', 'summary', 'remarks', 'businessTime', 'createTime']),
    ...header,
    billCatId: CATS.INVENTORY_PROFIT_LOSS.id,
    dataSourceType: FROM_COUNT,
    dataSourceId: count.id,
    billDetail,
    gainLossFinance: financeOf(billDetail),
  }
}
