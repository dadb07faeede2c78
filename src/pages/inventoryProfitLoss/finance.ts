import type { Num } from '@/api/bill'
import type { FinanceEntry, ProfitLossBill } from '@/api/profitLoss'
import type { StockLine } from '@/api/stockModel'
import { totalOf } from '@/bills/kinds/stock/lines'
import { figure } from '@/bills/lines/calculation'
import { sumOf } from '@/bills/lines/sum'
import { calc } from '@/common/utils/calc'
import { isGain, isLoss } from './utils'

const COMPANY = 0
const BEARER = 1
const INCOME = 2

export function bearersOf({ gainLossFinance }: Pick<ProfitLossBill, 'gainLossFinance'>): FinanceEntry[] {
  return (gainLossFinance ?? []).filter(({ financeType }) => Number(financeType) === BEARER)
}

export function newBearer(): FinanceEntry {
  return {
    financeType: BEARER,
    financeAmount: '',
    otherCompanyid: '',
    otherCompanyName: '',
    accountingPeriodDays: 30,
    incomeExpenditureCode: null,
    otherCompanylist: [],
  }
}

/** What the company bears, as the entries say. */
export function companyPart(entries: FinanceEntry[] | undefined): Num {
  return entries?.find(({ financeType }) => Number(financeType) === COMPANY)?.financeAmount ?? 0
}

/** The gains are income. The company bears the losses, but for the parts of the bearers; without a loss there are no bearers. */
export function financeOf(lines: StockLine[], bearers: FinanceEntry[] = []): FinanceEntry[] {
  const losses = lines.filter(isLoss)
  const borne = (losses.length ? bearers : []).map(entry =>
    ({ ...entry, financeAmount: (entry.financeAmount ?? '') === '' ? null : figure(entry.financeAmount!) }))
  const rest = calc(0).minus(totalOf(losses, 'unitAmount')).minus(sumOf(borne.map(({ financeAmount }) => financeAmount ?? 0))).to2()
  const own = { otherCompanyId: null, accountingPeriodDays: null, otherCompanylist: [] }
  return [
    { ...own, financeType: INCOME, financeAmount: totalOf(lines.filter(isGain), 'unitAmount'), incomeExpenditureCode: 54, incomeExpenditureName: '收入-营业外收入' },
    { ...own, financeType: COMPANY, financeAmount: rest, incomeExpenditureCode: 328, incomeExpenditureName: '支出-仓储费用-盘点损益' },
    ...borne,
  ]
}
