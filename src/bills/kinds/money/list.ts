import type { BillFilter, FilterPage } from '../../list/filter'
import type { BillList } from '../../list/useList'
import type { RowPage } from '../../list/useRowActions'
import type { MoneyType } from './moneyType'
import type { MoneyBill, MoneyFilter, MoneyPage } from '@/api/moneyModel'
import type { SortColumn } from '@/composables/selector/list'
import { omit } from 'es-toolkit'
import { navigateTo, redirectTo } from '@/common/utils/navigation'
import { toast } from '@/common/utils/toast'
import { ACTIONS, STATES } from '../../core/actions'
import { asDone } from '../../core/arrival'
import { getListPageOperBtn } from '../../core/category'
import { getTblRowBtnPerm, GRANT_KEYS } from '../../core/permissions'
import { questionOf } from '../../list/filter'
import { useList } from '../../list/useList'
import { useListFilter } from '../../list/useListFilter'
import { keyOf } from './moneyType'

const PAGE_SIZE = 10

/** Asks for all bills at once, at most `size`: the app works out the details of the sums from them. */
const WHOLE = { current: 1, size: 10_000, total: 0, orders: [] }

export interface MoneyList<B extends MoneyBill> {
  type: MoneyType<B>
  range: string
  sorts: SortColumn[]
  filterPage: FilterPage
  /** The list's filter as the server takes it for this type of bill; `moneyQuestion` makes the part that all types share. */
  question: (filter: BillFilter) => MoneyFilter
  addPage: string
  pageOf: (bill: B) => string
  /** Fetches the bills for the details of the sums right after the first page, not only when the user opens the details. */
  sumsAhead?: boolean
  /** Some tenants settle bills of this type only as they take effect. Says whether this tenant does, and on which page. */
  settling?: { isWanted: () => boolean, pageOf: (bill: B) => Promise<string> }
}

/** `amount` is how the server's names for the lowest and the highest amount begin. */
export function moneyQuestion(filter: BillFilter, amount: string): MoneyFilter {
  const question: MoneyFilter & { beginBillAmount?: number, endBillAmount?: number } = questionOf(filter)
  const states = filter.chosen.state ?? []
  return {
    ...omit(question, ['state', 'beginBillAmount', 'endBillAmount']),
    keywords: filter.keywords,
    state: states.length ? states.map(({ id }) => Number(id)) : undefined,
    [`${amount}Begin`]: question.beginBillAmount,
    [`${amount}End`]: question.endBillAmount,
  }
}

/** Whether a tap on a row leads straight to the editor. */
export function isEditable({ billState, tblActions }: MoneyBill): boolean {
  return Number(billState) === STATES.SAVED.code && getTblRowBtnPerm(tblActions, GRANT_KEYS.edit, ACTIONS.UPDATE.code)
}

/** A list of money bills. `allBills` gets all that match its filter, for the details of the sums. */
export function useMoneyList<B extends MoneyBill>(list: MoneyList<B>) {
  const { type, question, settling } = list

  const fetchAll = async (filter: BillFilter) => (await type.api.getList({ data: question(filter), page: WHOLE })).records ?? []
  let ahead: { filter: BillFilter, bills: Promise<B[] | undefined> } | undefined

  const load: BillList<B, MoneyPage<B>>['load'] = async (filter, page) => {
    const found = await type.api.getList({ data: question(filter), page: { ...page, orders: filter.orders } })
    // After a failure, which the request layer has shown, a tap on the sums asks again.
    if (list.sumsAhead && page.current === 1)
      ahead = { filter, bills: fetchAll(filter).catch(() => undefined) }
    return found
  }

  function activate({ bill, open, write, reload }: RowPage<B>) {
    if (settling?.isWanted())
      return open(settling.pageOf(bill))
    const key = keyOf(bill)
    return write({
      record: key.billId,
      send: ignoreError => type.api.doAction([key], ACTIONS.ACTIVE, ignoreError),
      landed: asDone(ACTIONS.ACTIVE, () => type.api.getByid({ id: key.billId })),
      done() {
        toast('生效成功')
        reload()
      },
    })
  }

  function buttons({ tblActions }: B) {
    const action = settling?.isWanted() ? ACTIONS.FEE_ACTIVE : ACTIONS.ACTIVE
    return getTblRowBtnPerm(tblActions, GRANT_KEYS.listRow, action.code) ? [{ ...action, run: activate }] : []
  }

  const page = useList<B, MoneyPage<B>>({
    cat: type.cat,
    range: list.range,
    sorts: list.sorts,
    size: PAGE_SIZE,
    filterPage: list.filterPage,
    refreshEvents: [type.events.list],
    load,
    buttons,
    adds: async () => (await getListPageOperBtn(type.cat.id)).new,
    starts: [{ cat: type.cat, start: ({ redirect }) => (redirect ? redirectTo : navigateTo)(list.addPage).then(() => true) }],
    pageOf: list.pageOf,
  })

  async function allBills(): Promise<B[]> {
    const { filter } = page
    return (ahead?.filter === filter && await ahead.bills) || fetchAll(filter)
  }

  return { page, allBills }
}

/** The filter page of a list of money bills. A reset brings the usual states back. */
export function useMoneyFilter(list: Pick<MoneyList<MoneyBill>, 'filterPage' | 'range'>) {
  const page = useListFilter(list)
  const { reset, states } = page
  page.reset = () => {
    reset()
    if (states.length)
      page.filter.chosen.state = states.filter(({ isDefault }) => isDefault)
  }
  return page
}
