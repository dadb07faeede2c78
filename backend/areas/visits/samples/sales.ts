import type { CustomerName } from '../../../master/customers'
import type { Tenant } from '../../../system/tenants'
import { EFFECTIVE } from '../../../bills/states'
import { customersOf } from '../../../master/customers'
import { sampleSale } from '../../sale/samples/sampleSale'
import { daysSince } from '../times'
import { sampleVisits } from './visits'

const ON_A_VISIT = 27
/** The numbers of these bills begin behind those of the other samples. */
const FIRST_NUMBER = 55

/** Three days ago, each salesman who was out sold something at his first customer's. */
export function visitSales(tenant: Tenant) {
  const visits = sampleVisits(tenant).filter(({ startTime }) => daysSince(startTime) === 3 && startTime.endsWith('09:00:00'))
  return visits.map(({ id, customerId, employeeId }, index) => sampleSale(tenant, {
    customer: customersOf(tenant).find(customerId).name as CustomerName,
    remarks: `拜访时补货${index + 1}`,
    state: EFFECTIVE,
    daysAgo: 3,
    goods: [['100%橙汁', 6]],
    header: { dataSourceType: ON_A_VISIT, dataSourceId: id, handledBy: employeeId },
  }, FIRST_NUMBER + index))
}
