import type { DealingsFilter } from './filter'
import type { Order, Page } from '@/common/utils/request'
import type { DateItem, DateSelection } from '@/components/public/pub-picker-type/selection'
import type { SortColumn } from '@/composables/selector/list'
import type { PageNumber } from '@/composables/usePagedList'
import { getReportList, getSaleList, submitReportTask } from '@/api/reportTask'
import { idsIfAny } from '@/common/utils/ids'
import { getYearMonthDate } from '@/common/utils/timer'
import { BUSINESS_DATE, CUSTOM } from '@/components/public/pub-picker-type/selection'
import { LAST_30_DAYS, LAST_YEAR, UP_TO_30_DAYS, UP_TO_A_YEAR } from '../periods'
import { noFilter, onlyValid } from './filter'

/** A row of a tab: a bill, and the amount that this tab shows of it. */
export interface Dealing {
  date: string
  billNo: string
  amount?: number
}

export interface Dealings extends Page<Dealing> {
  /** Over all pages. */
  sum: number
}

/** What the user has set on a tab. Each tab keeps its own. */
export interface TabView {
  keywords: string
  date: DateSelection
  orders: Order[]
  filter: DealingsFilter
}

interface DealingsTab {
  text: string
  placeholder: string
  amountTitle: string
  dateKinds: DateItem[]
  periods: DateItem[]
  sorts: SortColumn[]
  /** The dictionary of the bill types that it can be narrowed down to. */
  billTypes?: string
  /** What a tab begins with. */
  date: DateSelection
  orders: Order[]
  filter: () => DealingsFilter
  load: (customerIds: string[], view: TabView, page: PageNumber) => Promise<Dealings>
}

const CREATION_DATE = { value: '15', label: '创建日期' }

export const SALE_DATES = [CREATION_DATE, BUSINESS_DATE, { value: '35', label: '红冲日期' }, { value: '20', label: '生效日期' }]

function selection(type: DateItem, period: DateItem): DateSelection {
  return { type: type.value, range: period.value, customDate: [], selectedDateTypeItem: type, selectedDateRangeItem: period }
}

/** Without a period all dealings count, however old. `anyDate` is the kind of date that the server wants in that case. */
function dateFilter({ type, range, customDate }: DateSelection, anyDate = type) {
  const isCustom = !range || range === CUSTOM.value
  const [beginTime, endTime] = isCustom ? [customDate[0] ?? '1990-01-01', customDate[1] ?? getYearMonthDate()] : ['', '']
  return { dateType: range ? type : anyDate, dateRangeKind: range || CUSTOM.value, beginTime, endTime }
}

/** Zero is a bound too. */
const boundOf = (amount: number | string) => amount === '' ? undefined : amount

const dayOf = (time = '') => time.split(' ')[0]

export const sales: DealingsTab = {
  text: '销售开单',
  placeholder: '单据编号/备注',
  amountTitle: '开单金额',
  dateKinds: SALE_DATES,
  periods: UP_TO_30_DAYS,
  sorts: [{ column: 'businessTime', text: '按业务日期' }, { column: 'createTime', text: '按创建日期' }],
  date: selection(CREATION_DATE, LAST_30_DAYS),
  orders: [{ column: 'createTime', asc: false }],
  filter: onlyValid,
  async load(customerIds, { keywords, date, orders, filter }, page) {
    const [minorBeginDate, minorEndDate] = filter.date.customDate
    const data = {
      keywords,
      customerIds,
      ...dateFilter(date),
      goodsIds: idsIfAny(filter.goods),
      warehouseIds: idsIfAny(filter.warehouses),
      brandIds: idsIfAny(filter.brands),
      handledIds: idsIfAny(filter.handlers),
      deptIdList: idsIfAny(filter.departments),
      minorDateType: filter.date.type || undefined,
      minorBeginDate,
      minorEndDate,
      beginBillAmount: boundOf(filter.amount.lowValue),
      endBillAmount: boundOf(filter.amount.highValue),
      state: idsIfAny<number>(filter.states),
    }
    const { records = [], total, pages, aggregate } = await getSaleList({ data, page: { ...page, orders } }, true)
    return {
      records: records.map(({ billNo = '', businessTime, receivableAmount }) => ({ date: dayOf(businessTime), billNo, amount: receivableAmount })),
      total,
      pages,
      sum: aggregate?.receivableAmount ?? 0,
    }
  },
}

type Figure = 'balance' | 'receiptAmount'
type ReportRow = { billNo: string, billTime?: string } & { [figure in Figure]?: number }

/** These dealings come from a report, which the server works out anew, as a task, before each page is loaded. */
function report(code: string, figure: Figure, { anyDate, ...look }: Pick<DealingsTab, 'text' | 'placeholder' | 'amountTitle' | 'billTypes' | 'periods' | 'date'> & { anyDate?: string }): DealingsTab {
  const reportCode = `report.current.view.${code}`
  return {
    ...look,
    dateKinds: [BUSINESS_DATE],
    sorts: [{ column: 'billTime', text: '按业务日期' }],
    orders: [{ column: 'billTime', asc: false }],
    filter: noFilter,
    async load(customerIds, { keywords, date, orders, filter }, page) {
      const condition = {
        keywords,
        ...dateFilter(date, anyDate),
        customerId: customerIds.join(','),
        billCatIds: idsIfAny(filter.billTypes),
        handledIds: idsIfAny(filter.handlers),
        deptIdList: idsIfAny(filter.departments),
        amountBegin: boundOf(filter.amount.lowValue),
        amountEnd: boundOf(filter.amount.highValue),
      }
      const { taskId } = (await submitReportTask({ code: reportCode, condition, pageSize: 1 })).aggregate ?? {}
      if (!taskId)
        throw new Error(`no task for ${reportCode}`)
      const { records = [], total, pages, aggregate } = await getReportList<ReportRow>({ data: { reportCode, taskId }, page: { ...page, orders } })
      return {
        records: records.map(row => ({ date: dayOf(row.billTime), billNo: row.billNo, amount: row[figure] })),
        total,
        pages,
        sum: Number(aggregate?.[figure] ?? 0),
      }
    },
  }
}

const receivables = report('receivable', 'balance', {
  text: '应收账款',
  placeholder: '单据编号/单据类型/摘要',
  amountTitle: '应收余额',
  billTypes: 'current_view_receivable_bill_cat',
  periods: UP_TO_A_YEAR,
  date: selection(BUSINESS_DATE, LAST_YEAR),
})

const marketExpenses = report('market.expenses', 'balance', {
  text: '市场费用',
  placeholder: '单据编号/单据类型/摘要',
  amountTitle: '市场费用余额',
  periods: UP_TO_A_YEAR,
  date: selection(BUSINESS_DATE, LAST_YEAR),
})

const receipts = report('finance.fund.account', 'receiptAmount', {
  text: '资金往来',
  placeholder: '单据编号/单据类型/摘要/备注',
  amountTitle: '收款金额',
  billTypes: 'current_view_finance_fund_account_bill_cat',
  anyDate: CREATION_DATE.value,
  periods: UP_TO_30_DAYS,
  date: selection(BUSINESS_DATE, LAST_30_DAYS),
})

export const TABS = [sales, receivables, marketExpenses, receipts]
