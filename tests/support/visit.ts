import type { Page } from '@playwright/test'
import type { Customer } from '../../src/api/customer'
import type { PlanDay } from '../../src/api/visit'
import type { Point } from '../../src/platform/map/types'
import dayjs from 'dayjs'
import { pick } from 'es-toolkit'
import { Client } from '../../backend/testing/client'
import { openPage, text, walkTo } from './app'
// Without this import, the sample users would lack those that the back end's areas add.
import '../../backend/app'

/** Puts a new shop on the salesman's plan of today, and tells its name. */
export async function newShopOnRoute(baseURL: string, salesmanName: string, place?: Point): Promise<string> {
  const logIn = (name: string) => new Client({ request: (path, init) => fetch(`${baseURL}${path}`, init) }).logIn(name)
  const [manager, salesman] = [await logIn('王建国'), await logIn(salesmanName)]

  const name = '沿途小店'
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

const OUT_OF_TOWN = { latitude: 28.45, longitude: 113.3 }

/** Walks to a shop that nobody has been to, and opens today's list there. */
export async function walkToShop(page: Page, baseURL: string): Promise<string> {
  const shop = await newShopOnRoute(baseURL, '王建国', OUT_OF_TOWN)
  await walkTo(page, OUT_OF_TOWN)
  await openPage(page, 'pages/visit/customer/list')
  await text(page, shop).waitFor()
  return shop
}
