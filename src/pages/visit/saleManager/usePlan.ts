import type { RouteOption } from './planDays'
import type { PlanDay, PlanMonth } from '@/api/visit'
import { shallowRef } from 'vue'
import { getCustomerByRoute, getMyVisitPlan, getVisitDetail, saveVisitInfo } from '@/api/visit'
import { navigateTo } from '@/common/utils/navigation'
import { storage } from '@/common/utils/storage'
import { useHandOver } from '@/composables/useHandOver'
import { useLatest } from '@/composables/useLatest'
import { useUnsaved } from '@/composables/useUnsaved'
import { storedAs } from '@/composables/write'
import { DAY_CUSTOMERS, DAY_KIND, hasKind, isPlanned, monthOf, PLAN_CHANGED, planBody, withCustomers, withRoute } from './planDays'

export interface PlanOwner {
  employeeId: string
  employeeName: string
  /** The user's own plan, which he only reads. */
  isOwn?: boolean
}

/** One salesman's month, changed on the page until it is saved. */
export function usePlan() {
  const { ask, loading, failed } = useLatest()
  const days = shallowRef<PlanDay[]>([])
  /** Whose days these are, and of which month; nothing until they have come. */
  const loaded = shallowRef<{ owner: PlanOwner, month: PlanMonth }>()
  const { back, close, settle, mayDropWork, attempt, write } = useUnsaved(() => loaded.value && planBody(loaded.value.month, days.value))
  let openedDay: string | undefined

  function load(owner: PlanOwner, date: string) {
    const month = { ...monthOf(date), employeeId: owner.employeeId }
    days.value = []
    loaded.value = undefined
    settle()
    return ask(() => (owner.isOwn ? getMyVisitPlan : getVisitDetail)(month), (found) => {
      days.value = found ?? []
      loaded.value = { owner, month }
      settle()
    })
  }

  function change(dateId: string | undefined, changed: (day: PlanDay) => PlanDay) {
    days.value = days.value.map(day => day.dateId === dateId ? changed(day) : day)
  }

  /** The day stays as it is when the route's customers can't be read. */
  async function setRoute(dateId: string, route: RouteOption) {
    const customers = route.visitRouteType === DAY_KIND.ROUTE
      ? await attempt(async () => await getCustomerByRoute({ visitId: route.visitId }) ?? [])
      : []
    if (customers)
      change(dateId, day => withRoute(day, route, customers))
  }

  const toCustomers = useHandOver(DAY_CUSTOMERS, (customers) => {
    storage.remove(DAY_CUSTOMERS.key)
    change(openedDay, day => day.isEdit ? withCustomers(day, customers) : day)
  })

  function openCustomers(day: PlanDay) {
    const { dateId, visitRouteId, detailList, isEdit } = day
    const owner = loaded.value?.owner
    if (!owner || !hasKind(day))
      return
    if (owner.isOwn)
      return navigateTo(`${DAY_CUSTOMERS.page}?planDate=${dateId}&isEdit=0&isFormMine=1`)

    openedDay = dateId
    const query = `routeId=${visitRouteId}&dateStr=${encodeURIComponent(owner.employeeName + dateId)}&isEdit=${isEdit ? 1 : 0}`
    return toCustomers(detailList?.length ? detailList : undefined, query)
  }

  function save() {
    const month = loaded.value?.month
    if (!month)
      return
    const plan = planBody(month, days.value)
    write({
      send: () => saveVisitInfo(plan),
      landed: storedAs(() => getVisitDetail(month), stored => isPlanned(stored, plan)),
      repeats: true,
      done() {
        settle()
        close()
      },
      tells: [PLAN_CHANGED],
    })
  }

  return { days, loaded, loading, failed, load, mayDropWork, setRoute, openCustomers, save, back }
}
