import type { Customer } from '../../src/api/customer'
import type { PlanDay, VisitDetail, VisitList } from '../../src/api/visit'
import type { Point } from '../../src/platform/map/types'
import dayjs from 'dayjs'
import { pick } from 'es-toolkit'
import { Client } from '../../backend/testing/client'
import { unique } from './records'
// The areas add their own logins to the sample users.
import '../../backend/app'

/** An earlier try may have failed in the middle of a visit, and a salesman has one at a time. */
async function endOpenVisit(salesman: Client) {
  const { records, aggregate } = await salesman.get<VisitList>('mkt/customer/busi/today/visit/query', {})
  const open = records.find(({ customerId }) => customerId === aggregate?.customerId)
  if (!open)
    return
  const { id } = await salesman.get<VisitDetail>(`customer/visit/detail?customerId=${open.customerId}`)
  await salesman.get('mkt/record/signout/commit', { recordId: id, latitude: open.customerLatitude ?? 1, longitude: open.customerLongitude ?? 1 })
}

/** A shop takes one visit a day, so each test gets a new one on the salesman's plan of today. Tells its name. */
export async function newShopOnRoute(baseURL: string, salesmanName: string, place?: Point): Promise<string> {
  const logIn = (name: string) => new Client({ request: (path, init) => fetch(`${baseURL}${path}`, init) }).logIn(name)
  const [manager, salesman] = [await logIn('王建国'), await logIn(salesmanName)]
  await endOpenVisit(salesman)

  const name = unique('沿途小店')
  const { records: [sample] } = await manager.get<{ records: Customer[] }>('customer/listPage', {})
  const terms = pick(sample, ['customerAreaId', 'deliveryMethod', 'deliveryMethodChs', 'applySupplyPrice'])
  const id = await manager.get<string>('customer/save', { ...await manager.get<Customer>('customer/create'), ...terms, name, code: name, ...place })

  const [year, month] = dayjs().format('YYYY-MM').split('-')
  const days = await salesman.get<PlanDay[]>('mkt/customer/me/display/visit', { year, month })
  const { detailList, ...today } = days.find(({ isEdit }) => isEdit)!
  const { records: planned } = await manager.get<{ records: { employeeId: string, employeeName: string }[] }>(
    'mkt/customer/app/visit/search',
    { data: { flag: true, planDate: today.dateId } },
  )
  await manager.get('mkt/customer/save/visit', {
    employeeId: planned.find(({ employeeName }) => employeeName === salesmanName)!.employeeId,
    planDayList: [{ ...today, planDate: today.dateId, customerIds: [...detailList!.map(({ customerId }) => customerId), id] }],
  })
  return name
}
