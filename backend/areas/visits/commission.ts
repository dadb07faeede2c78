import type { Condition } from '../../system/reports'
import type { Caller } from '../../system/session'
import type { Tenant } from '../../system/tenants'
import type { SoldLine } from '../sale/soldLines'
import type { BaseFigures, CommissionLine, CommissionSummary } from '@/api/commission'
import { uniq } from 'es-toolkit'
import { COMMISSION_REPORTS } from '../../../src/api/commission'
import { rounded, sumOf, times } from '../../kit/amounts'
import { among } from '../../kit/records'
import { employeesOf } from '../../master/staff'
import { report } from '../../system/reports'
import { rightsOf } from '../../system/session'
import { directionOf, soldLines } from '../sale/soldLines'
import { ownEmployeeId } from './store'

/** A line or bill that earns commission. `figure` is what the rate applies to, such as its amount or profit. */
interface Earning {
  billNo?: string
  goodsName?: string
  figure: number
}

interface Scheme {
  name: string
  base: { code: number, name: string, figure: keyof BaseFigures }
  rate: number
  earnings: (lines: SoldLine[]) => Earning[]
  /** The summary's fields for the commission, the employee's rank by it, and how far he is behind the first. */
  fields: [keyof CommissionSummary, keyof CommissionSummary, keyof CommissionSummary]
}

function byLine(figure: 'amount' | 'profit' | 'quantity') {
  return (lines: SoldLine[]) => lines.map(sold => ({ billNo: sold.bill.billNo, goodsName: sold.line.name, figure: sold[figure] }))
}

/** What has been paid of each bill. */
function byBill(lines: SoldLine[]): Earning[] {
  return uniq(lines.map(({ bill }) => bill)).map(bill =>
    ({ billNo: bill.billNo, figure: rounded(Number(bill.receivableAmount ?? 0) - directionOf(bill) * (bill.openAmount ?? 0)) }))
}

const SCHEMES: Scheme[] = [
  {
    name: '基础销售提成',
    base: { code: 1, name: '销售金额', figure: 'saleAmount' },
    rate: 0.01,
    earnings: byLine('amount'),
    fields: ['commSaleAmount', 'amountRanking', 'amountDifferAmount'],
  },
  {
    name: '毛利奖励（适用于市区组与郊县组全部业务员，按生效单据逐行计算）',
    base: { code: 2, name: '毛利', figure: 'saleGrossProfitAmount' },
    rate: 0.05,
    earnings: byLine('profit'),
    fields: ['commSaleGrossProfitAmount', 'grossProfitAmountRanking', 'grossProfitAmountDifferAmount'],
  },
  {
    name: '铺货件数奖励',
    base: { code: 3, name: '数量', figure: 'saleQuantity' },
    rate: 0.02,
    earnings: byLine('quantity'),
    fields: ['commSaleQuantityAmount', 'quantityAmountRanking', 'quantityAmountDifferAmount'],
  },
  {
    name: '回款提成',
    base: { code: 4, name: '结算金额', figure: 'saleSettleAmount' },
    rate: 0.005,
    earnings: byBill,
    fields: ['commSaleSettleAmount', 'settleAmountRanking', 'settleAmountDifferAmount'],
  },
]

function earned(scheme: Scheme, lines: SoldLine[]) {
  const earnings = scheme.earnings(lines).filter(({ figure }) => figure).map(earning => ({ ...earning, commission: times(2, earning.figure, scheme.rate) }))
  return {
    earnings,
    figure: rounded(sumOf(earnings, ({ figure }) => figure), 3),
    commission: rounded(sumOf(earnings, ({ commission }) => commission)),
  }
}

/** Everybody who has sold in the period, with what he has earned by each scheme. */
function earners(tenant: Tenant, { dateType, dateRangeKind, beginTime, endTime }: Condition) {
  const lines = soldLines(tenant, { dateType, dateRangeKind, beginTime, endTime })
  return employeesOf(tenant).rows.flatMap(({ id, name }) => {
    const own = lines.filter(({ bill }) => bill.handledBy === id)
    return own.length ? [{ id, name, schemes: SCHEMES.map(scheme => earned(scheme, own)) }] : []
  })
}

/** Without the right to manage visits, a user reads only his own commission. */
function isAskedFor(caller: Caller, { employeeIds, keywords = '' }: Condition) {
  const readsAll = rightsOf(caller.member).includes('visit:manage')
  return ({ id, name }: { id: string, name: string }) =>
    (readsAll || id === ownEmployeeId(caller)) && (!employeeIds || among(employeeIds, id)) && name.includes(String(keywords))
}

function rankOf(own: number, all: number[]) {
  return [all.filter(other => other > own).length + 1, rounded(Math.max(...all) - own)]
}

function summaries(caller: Caller, condition: Condition): (CommissionSummary & { id: string })[] {
  const all = earners(caller.tenant, condition).map(earner => ({ ...earner, total: rounded(sumOf(earner.schemes, ({ commission }) => commission)) }))
  return all.filter(isAskedFor(caller, condition)).sort((a, b) => b.total - a.total).map(({ id, name, schemes, total }) => {
    const [ranking, differAmount] = rankOf(total, all.map(other => other.total))
    const byBase = SCHEMES.flatMap(({ base, fields }, index) => {
      const { figure, commission } = schemes[index]
      const values = [commission, ...rankOf(commission, all.map(other => other.schemes[index].commission))]
      return [[base.figure, figure], ...fields.map((field, place) => [field, values[place]])]
    })
    return { id, employeeId: id, employeeName: name, commTotal: total, ranking, differAmount, ...Object.fromEntries(byBase) }
  })
}

function details(caller: Caller, condition: Condition): (CommissionLine & { id: string })[] {
  const earner = earners(caller.tenant, condition).find(isAskedFor(caller, condition))
  const bases = String(condition.commBaseType).split(',')
  return SCHEMES.flatMap(({ name, base }, index) => {
    const scheme = earner?.schemes[index]
    if (!scheme?.earnings.length || !among(bases, base.code))
      return []
    const common = { schemaId: String(base.code), schemaName: name, commBaseType: base.code, commBaseTypeName: base.name }
    const lines = scheme.earnings.map(({ figure, commission, ...subject }) => ({ ...subject, rowDataType: 0, [base.figure]: figure, commAmount: commission }))
    const total = { rowDataType: 1, [base.figure]: scheme.figure, commAmount: scheme.commission }
    return [...lines, total].map((line, place) => ({ id: `${base.code} ${place}`, ...common, ...line }))
  })
}

export const commission = {
  [COMMISSION_REPORTS.SUMMARY]: report({ rows: summaries, showsProfit: true }),
  [COMMISSION_REPORTS.DETAIL]: report({ rows: details, showsProfit: true }),
}
