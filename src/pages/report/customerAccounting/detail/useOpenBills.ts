import type { CustomerBalanceRow, OpenBillRow } from '@/api/reportModel'
import type { Order } from '@/common/utils/request'
import { differenceBy, partition, pick } from 'es-toolkit'
import { computed, ref, shallowRef } from 'vue'
import { getOne } from '@/api/customer'
import { rowKey } from '@/bills/kinds/money/receipt/writeoffs'
import { isMarketExpense } from '@/common/config/bills'
import { quietly } from '@/common/utils/request'
import { getYearMonthDate } from '@/common/utils/timer'
import { toast } from '@/common/utils/toast'
import { useLatest } from '@/composables/useLatest'
import { useNewDay } from '@/composables/useNewDay'
import { useWholeReport } from '@/composables/useReport'
import { useTicks } from '@/composables/useTicks'
import { isLocked, openBillCondition, sorted, unsettledOf } from './openBills'

/** What is open with one customer, in two tabs, and what the user has ticked of it. */
export function useOpenBills(listed: Partial<CustomerBalanceRow>) {
  const customer = shallowRef(listed)
  const untilToday = () => ['1990-01-01', getYearMonthDate()]
  let allDays = untilToday()
  const days = shallowRef(allDays)
  const orders = shallowRef<Order[]>([{ column: 'billTime', asc: true }])
  const tab = ref(0)

  const report = useWholeReport<OpenBillRow>(() =>
    ({ code: 'report.current.settlement.query.customer', condition: openBillCondition(listed.customerId, days.value) }))

  const all = computed(() => report.failed.value ? [] : sorted(report.rows.value, orders.value[0]))
  const tabs = computed(() => partition(all.value, bill => !isMarketExpense(bill)))
  const bills = computed(() => tabs.value[tab.value])

  const choosable = computed(() => all.value.filter(bill => !isLocked(bill)))
  const choosableHere = computed(() => bills.value.filter(bill => !isLocked(bill)))
  const ticks = useTicks(() => choosable.value, rowKey)
  const chosen = ticks.inTickedOrder

  const extent = computed(() => {
    const count = chosen.value.filter(bill => Number(isMarketExpense(bill)) === tab.value).length
    return !count ? 'none' : count < choosableHere.value.length ? 'some' : 'all'
  })

  function toggle(bill: OpenBillRow) {
    if (isLocked(bill))
      toast('该单据可收金额为0')
    else
      ticks.toggle(bill)
  }

  /** The other tab keeps its ticks. */
  function toggleAll() {
    const isOn = extent.value !== 'all'
    choosableHere.value.forEach(bill => ticks.tick(bill, isOn))
  }

  async function load(period = days.value): Promise<boolean> {
    // A ticked bill that is only hidden by another period stays ticked.
    const listedBefore = period === days.value ? chosen.value : []
    days.value = period
    if (!await report.load())
      return false
    // What can't be collected any more doesn't come back ticked.
    const gone = differenceBy(listedBefore, all.value, rowKey)
    gone.concat(all.value.filter(isLocked)).forEach(bill => ticks.tick(bill, false))
    return true
  }

  useNewDay(() => days.value === allDays ? load(allDays = untilToday()) : load())

  const balances = useLatest()

  function reload() {
    balances.ask(() => quietly(() => getOne({ id: listed.customerId ?? '' })), (found) => {
      if (found)
        customer.value = { ...customer.value, ...pick(found, ['advanceReceiptsBalance', 'receivableBalance', 'marketExpensesBalance']) }
    })
    return load()
  }

  return {
    customer,
    days,
    orders,
    tab,
    bills,
    summary: computed(() => ({
      receivableBalance: unsettledOf(tabs.value[0]),
      advanceReceiptsBalance: customer.value.advanceReceiptsBalance,
      marketExpensesBalance: unsettledOf(tabs.value[1]),
    })),
    isLoading: computed(() => report.loading.value || !report.loaded.value),
    failed: report.failed,
    emptyCode: report.emptyCode,
    chosen,
    extent,
    isTicked: ticks.isTicked,
    toggle,
    toggleAll,
    load,
    reload,
  }
}
