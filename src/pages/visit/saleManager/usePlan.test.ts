import type { PlanDay } from '@/api/visit'
import { expect, it, vi } from 'vitest'
import { giveAnswer } from '@/composables/useHandOver'
import { accepted, device, page } from '../../../../tests/support/uni'
import { withSetup } from '../../../../tests/support/with-setup'
import { DAY_CUSTOMERS, DAY_KIND } from './planDays'
import { usePlan } from './usePlan'

vi.mock('@dcloudio/uni-app', async () => (await import('../../../../tests/support/page-hooks')).pageHooks)

const DAY = {
  dateId: '2024-03-05',
  dateName: '03-05',
  visitRouteType: DAY_KIND.ROUTE,
  visitRouteId: '1',
  visitNums: 2,
  isEdit: true,
  detailList: [{ customerId: '7' }, { customerId: '8' }],
} as PlanDay

it('asks before it drops a changed day, but not one whose customers were only looked at', async () => {
  device.pages = [page('/pages/visit/saleManager/plan'), page('/pages/visit/saleManager/editVisitPlan')]
  device.onRequest = () => accepted([DAY])
  const { result: plan } = withSetup(usePlan)
  await plan.load({ employeeId: '1', employeeName: '吴桂兰' }, '2024-03')
  await plan.openCustomers(plan.days.value[0])
  device.pages = device.pages.slice(0, 2)

  giveAnswer(DAY_CUSTOMERS, DAY.detailList!)
  expect(await plan.mayDropWork()).toBe(true)
  giveAnswer(DAY_CUSTOMERS, [])
  plan.mayDropWork()
  await vi.waitFor(() => expect(device.pages.at(-1)?.route).toBe('pages/modal'))
})
