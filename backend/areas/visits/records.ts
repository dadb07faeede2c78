import type { ListQuery } from '../../kit/records'
import type { Session } from '../../system/session'
import type { Tenant } from '../../system/tenants'
import type { Visit } from './model'
import type { VisitRecord } from '@/api/visit'
import dayjs from 'dayjs'
import { Hono } from 'hono'
import { CATS } from '../../../src/common/config/bills'
import { CANCELLED } from '../../bills/states'
import { billsOf } from '../../bills/store'
import { sumOf } from '../../kit/amounts'
import { answer, bodyOf } from '../../kit/envelope'
import { among, equalTo, Records } from '../../kit/records'
import { customersOf } from '../../master/customers'
import { employeesOf } from '../../master/staff'
import { requireRight } from '../../system/session'
import { ownVisits, visitsOf } from './store'
import { dateOf, durationText } from './times'

type Row = VisitRecord & Pick<Visit, 'id' | 'employeeId' | 'customerId' | 'startTime'> & { seconds: number }

function rowsOf(tenant: Tenant, visits: Visit[]): Row[] {
  const sales = billsOf(tenant).rows.filter(({ billCatId, billState }) => billCatId === CATS.SALE.id && billState !== CANCELLED)
  const billed = new Set(sales.map(({ dataSourceId }) => dataSourceId))
  return visits.map(({ id, employeeId, customerId, startTime, endTime, skipReason, isPlan, photos }): Row => {
    const employee = employeesOf(tenant).rows.find(employee => employee.id === employeeId)
    const customer = customersOf(tenant).rows.find(customer => customer.id === customerId)
    const seconds = endTime ? dayjs(endTime).diff(startTime, 'second') : 0
    return {
      id,
      recordId: id,
      employeeId,
      employeeName: employee?.name ?? '',
      employeeIconPath: employee?.iconPath,
      customerId,
      customerName: customer?.name ?? '',
      customerIconPath: customer?.iconPath,
      startTime,
      createTimeName: startTime.slice(5, 16),
      seconds,
      totalTimeName: seconds ? `停留${durationText(seconds)}` : '',
      isSkip: Boolean(skipReason),
      skipReasonName: skipReason,
      isBilling: billed.has(id),
      isPlan,
      recordFileList: photos,
    }
  })
}

function totalsOf(found: Row[]) {
  const totalTime = sumOf(found, ({ seconds }) => seconds)
  const customers = new Set(found.filter(({ isSkip }) => !isSkip).map(({ customerId }) => customerId))
  return { totalVisitCustomerNums: customers.size, totalTime, totalTimeName: totalTime ? durationText(totalTime) : '' }
}

/** The newest first. */
function listOf(tenant: Tenant, visits: Visit[]) {
  return new Records(rowsOf(tenant, visits).reverse().sort((a, b) => b.startTime.localeCompare(a.startTime)), {
    filters: {
      beginTime: ({ startTime }, first) => dateOf(startTime) >= String(first),
      endTime: ({ startTime }, last) => dateOf(startTime) <= String(last),
      employeeIds: equalTo('employeeId'),
      customerIds: equalTo('customerId'),
      billingSituation: ({ isBilling }, wanted) => among(wanted, isBilling ? 1 : 0),
      visitType: ({ isSkip }, wanted) => among(wanted, isSkip ? 0 : 1),
    },
    aggregate: totalsOf,
  })
}

export const records = new Hono<Session>()
  .post('/mkt/record/list', requireRight('visit:manage'), async c => answer(c, listOf(c.var.tenant, visitsOf(c.var.tenant)).page(await bodyOf<ListQuery>(c))))
  .post('/mkt/record/me/list', async c => answer(c, listOf(c.var.tenant, ownVisits(c.var)).page(await bodyOf<ListQuery>(c))))
