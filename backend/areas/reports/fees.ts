import type { DateQuery } from '../../kit/dates'
import type { Tenant } from '../../system/tenants'
import type { OperatingProfitRow } from '@/api/reportModel'
import { getBillCatById } from '../../../src/common/config/bills'
import { rounded } from '../../kit/amounts'
import { kindsOf } from '../../master/kinds'
import { employeesOf } from '../../master/staff'
import { dictionary } from '../../system/dictionaries'
import { report } from '../../system/reports'
import { entriesIn, percent, periodBefore, slotsOf, worthOf } from './figures'
import { costOfSales, salesOf } from './sales'

/** The codes of the branches of the tree of items. An item's code begins with that of its parent. */
const EXPENSES = ['1', '2', '3', '4']
const OTHER_INCOMES = ['53', '54']

const itemsOf = (tenant: Tenant) => kindsOf(tenant).financeIncomeExpenditure

/** What bills have booked on these items and on the items below them. Expenses are above 0, income is below. */
export function feesOf(tenant: Tenant, range: DateQuery, codes: unknown = EXPENSES) {
  return entriesIn(tenant, 'result', range).flatMap(({ of, amount, source }) => {
    const item = itemsOf(tenant).find(({ code }) => code === of)
    return item && [codes].flat().some(code => of.startsWith(String(code))) ? { item, source, amount: -amount } : []
  })
}

type Fee = ReturnType<typeof feesOf>[number]

const under = (fees: Fee[], code: string) => fees.filter(({ item }) => item.code.startsWith(code))

const totals = report({
  rows({ tenant }, condition) {
    const fees = feesOf(tenant, condition, condition.incomeExpenditureCodes)
    return itemsOf(tenant)
      .map(({ id, code, name, fullName = '' }) => ({
        id,
        incomeExpenditureCode: code,
        incomeExpenditureName: name,
        incomeExpenditureFullName: fullName,
        treeLevel: fullName.split('/').length,
        expenditureAmount: worthOf(under(fees, code)),
        proportion: `${percent(worthOf(under(fees, code)), worthOf(fees))}%`,
      }))
      .filter(({ incomeExpenditureCode, treeLevel }) => under(fees, incomeExpenditureCode).length && treeLevel <= (Number(condition.treeLevel) || 1))
  },
  totals: rows => ({ expenditureAmount: worthOf(rows.filter(({ treeLevel }) => treeLevel === 1).map(row => ({ amount: row.expenditureAmount }))) }),
})

const detail = report({
  rows: ({ tenant }, condition) => feesOf(tenant, condition, condition.incomeExpenditureCodes)
    .sort((a, b) => b.source.time.localeCompare(a.source.time))
    .map(({ item, amount, source: { billId, billNo, billCatId, time, handledBy } }, index) => ({
      ...{ id: `${billId}/${index}`, billId, billNo, billCatId, amount },
      billCatName: getBillCatById(billCatId)?.name,
      billTime: time,
      expenditureAmount: amount,
      handledName: employeesOf(tenant).rows.find(({ id }) => id === handledBy)?.name,
      incomeExpenditureFullName: item.fullName,
    })),
  totals: rows => ({ expenditureAmount: worthOf(rows) }),
})

const trend = report({
  rows({ tenant }, condition) {
    const fees = feesOf(tenant, condition, condition.incomeExpenditureCodes)
    const sales = salesOf(tenant, condition)
    return slotsOf(condition).map(slot => ({
      id: slot,
      countTimeSlot: slot,
      expenditureAmount: worthOf(fees.filter(({ source }) => source.time.startsWith(slot))),
      incomeAmount: worthOf(sales.filter(({ time }) => time.startsWith(slot))),
    }))
  },
})

const FEES = 'report.income.expenditure.bsd.finance.income.expenditure'

export const feeReports = { [`${FEES}.aggr`]: totals, [`${FEES}.detail`]: detail, [`${FEES}.aggr.trend`]: trend }

const [PROFIT, INCOME, EXPENSE] = [0, 1, 2]
const OF_INCOME = 2

export const ratioTypes = dictionary('rop_changes_in_ratio_type', [[1, '费占比 费用项÷费用合计'], [OF_INCOME, '费销比 费用项÷收入合计']])

/** Has the same rows for every range, so that two ranges can be compared row by row. A row without a name is the total of its kind. */
function statementOf(tenant: Tenant, range: DateQuery, ratioType: unknown) {
  const sales = salesOf(tenant, range)
  const fees = feesOf(tenant, range)
  const incomes = [
    { name: '主营业务收入', amount: worthOf(sales) },
    ...itemsOf(tenant).filter(({ code }) => OTHER_INCOMES.includes(code)).map(({ name, code }) => ({ name, amount: -worthOf(feesOf(tenant, range, code)) || 0 })),
  ]
  const expenses = [
    { name: '主营业务成本', amount: costOfSales(sales) },
    ...itemsOf(tenant).filter(({ code }) => EXPENSES.includes(code)).map(({ name, code }) => ({ name, amount: worthOf(under(fees, code)) })),
  ]
  const [income, expense] = [worthOf(incomes), worthOf(expenses)]
  return [
    { kind: PROFIT, name: '', amount: rounded(income - expense) },
    ...[{ name: '', amount: income }, ...incomes].map(row => ({ kind: INCOME, ...row })),
    ...[{ name: '', amount: expense }, ...expenses].map(row => ({ kind: EXPENSE, ...row })),
  ].map(row => ({ ...row, share: percent(row.amount, Number(ratioType) === OF_INCOME ? income : expense) }))
}

export const operatingProfit = {
  'report.operate.profit': report<OperatingProfitRow & { id: string }>({
    rows({ tenant }, condition) {
      const [now, before] = [condition, periodBefore(condition)].map(range => statementOf(tenant, range, condition.changesInRatioType))
      return now.map(({ kind, name, amount, share }, index) => ({
        id: `${kind}/${name}`,
        dataKinds: kind,
        rowDataType: name ? 0 : 1,
        incomeExpenditureName: name,
        currentAmount: amount,
        changesInAmount: rounded(amount - before[index].amount),
        ...kind === EXPENSE && { currentRatio: `${share}%`, changesInRatio: `${rounded(share - before[index].share)}%` },
      }))
    },
  }),
}
