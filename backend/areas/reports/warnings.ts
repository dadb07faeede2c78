import type { Filter } from '../../kit/records'
import type { Condition } from '../../system/reports'
import type { Tenant } from '../../system/tenants'
import type { CustomerTag } from '@/api/customer'
import type { WarningGroupRow } from '@/api/reportModel'
import { maxBy, uniq } from 'es-toolkit'
import { CATS } from '../../../src/common/config/bills'
import { effectiveBills } from '../../bills/store'
import { among, Records } from '../../kit/records'
import { customersOf } from '../../master/customers'
import { kindsOf } from '../../master/kinds'
import { report } from '../../system/reports'
import { visitsOf } from '../visits/store'
import { daysSince } from '../visits/times'
import { groupsOf, NOBODY } from './figures'
import { employeeName } from './returnedMoney'

interface Habits {
  notSaleDays: number
  notVisitDays: number
  customerLevel?: string
}

/** Tags are set up at the desk, with their conditions. */
export const customerTags: (CustomerTag & { fits: (habits: Habits) => boolean })[] = [
  { id: '1', text: '一月未开单', color: '#FF4D4F', isWarning: true, fits: ({ notSaleDays }) => notSaleDays > 30 },
  { id: '2', text: '两周未拜访', color: '#FAAD14', isWarning: true, fits: ({ notVisitDays }) => notVisitDays > 14 },
  { id: '3', text: '重点客户', color: '#1A8BFF', isWarning: false, fits: ({ customerLevel }) => customerLevel === 'A' },
]

/** If a customer has never bought, or never been visited, the days count from when he became a customer. */
function customersWithHabits(tenant: Tenant, condition: Condition) {
  const sales = effectiveBills(tenant, CATS.SALE.id)
  const visits = visitsOf(tenant).filter(({ skipReason }) => !skipReason)
  const customers = customersOf(tenant).filter({
    ...condition,
    status: false,
    customerAreaIds: condition.customerAreaIdList,
    customerType: condition.customerTypeList,
  })
  return customers.map((customer) => {
    const { id, name, code, customerAreaId, customerType, customerLevel, salesmanName, createTime = '' } = customer
    const sale = sales.find(({ customerId }) => customerId === id)
    const visit = maxBy(visits.filter(({ customerId }) => customerId === id), ({ startTime }) => Date.parse(startTime))
    const habits = { customerLevel, notSaleDays: daysSince(sale?.businessTime ?? createTime), notVisitDays: daysSince(visit?.startTime ?? createTime) }
    const tags = customerTags.filter(({ fits }) => fits(habits))
    return {
      ...{ id, code, customerAreaId, customerType, salesmanName, tags, ...habits },
      customerName: name,
      tagIds: tags.map(({ text }) => text).join(','),
      lastSaleTimeStr: sale?.businessTime,
      lastSaleAmount: sale?.saleAmount,
      checkInTimeStr: visit?.startTime,
      checkInEmployeeId: visit?.employeeId,
      checkInEmployeeName: visit && employeeName(tenant, visit.employeeId),
    }
  })
}

type Warned = ReturnType<typeof customersWithHabits>[number]

const filters: Record<string, Filter<Warned>> = {
  isWarning: ({ tags }, isWanted) => !isWanted || tags.some(({ isWarning }) => isWarning),
  tagIds: ({ tags }, wanted) => tags.some(({ id }) => among(wanted, id)),
  checkInEmployeeIds: ({ checkInEmployeeId }, wanted) => among(wanted, checkInEmployeeId),
  notSaleDaysMin: ({ notSaleDays }, least) => notSaleDays >= Number(least),
  notSaleDaysMax: ({ notSaleDays }, most) => notSaleDays <= Number(most),
  notVisitDaysMin: ({ notVisitDays }, least) => notVisitDays >= Number(least),
  notVisitDaysMax: ({ notVisitDays }, most) => notVisitDays <= Number(most),
}

const warned = (tenant: Tenant, condition: Condition) => new Records(customersWithHabits(tenant, condition), { filters }).filter(condition)

const BY_AREA = '30'

/** The groups that a customer counts in, by the code of the dimension. */
const groupNames: Record<string, (customer: Warned) => (string | undefined)[]> = {
  10: ({ tags }) => tags.map(({ text }) => text),
  20: ({ salesmanName }) => [salesmanName],
  40: ({ customerType }) => [customerType],
  50: ({ customerLevel }) => [customerLevel],
}

type Group = WarningGroupRow & { customerIds: string[] }

function groupOf(groupByName: string, customers: { id: string }[], areaLevel?: number): Group {
  return { id: groupByName, groupByName, groupByCount: customers.length, areaLevel, customerIds: customers.map(({ id }) => id) }
}

/** Each area down to a level, with the customers of those below it. */
function byArea(tenant: Tenant, customers: Warned[], deepest: number): Group[] {
  const areas = kindsOf(tenant).customerArea
  const pathOf = ({ customerAreaId }: Warned) => areas.find(({ id }) => id === customerAreaId)?.fullPath ?? ''
  return areas
    .map(({ name, fullPath }) => groupOf(name, customers.filter(customer => pathOf(customer).startsWith(fullPath)), fullPath.split('/').length - 1))
    .filter(({ areaLevel = 1, groupByCount }) => groupByCount && areaLevel > 1 && areaLevel <= deepest)
}

const WARNINGS = 'report.fin.customer.analysis.purchase.frequency'

export const warnings = {
  [WARNINGS]: report<Warned>({
    rows: ({ tenant }, condition) => warned(tenant, condition),
    sorts: { notSaleDays: ({ notSaleDays }) => notSaleDays, notVisitDays: ({ notVisitDays }) => notVisitDays },
  }),

  [`${WARNINGS}.group`]: report<Group>({
    rows({ tenant }, condition) {
      const customers = warned(tenant, condition)
      const dimension = String(condition.groupType)
      if (dimension === BY_AREA)
        return byArea(tenant, customers, Number(condition.areaLevel))
      const members = customers.flatMap(customer => groupNames[dimension]?.(customer).map(name => ({ id: customer.id, name: name || NOBODY.name })) ?? [])
      return groupsOf(members, ({ name }) => name).map(group => groupOf(group[0].name, group))
    },
    totals: groups => ({ customerCount: uniq(groups.flatMap(({ customerIds }) => customerIds)).length, groupByCount: groups.length }),
  }),
}
