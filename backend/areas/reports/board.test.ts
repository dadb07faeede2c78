import { afterEach, expect, it, vi } from 'vitest'
import { sampleTenants } from '../../system/tenants'
import { saleBoard, saleTrend } from './board'
// Importing the app registers the types of bills, and their samples.
import '../../app'

afterEach(() => {
  vi.useRealTimers()
})

it('board and trend tell the same story, on the last day of a long month too', () => {
  vi.useFakeTimers({ now: new Date(2024, 2, 31, 10), toFake: ['Date'] })
  const [tenant] = sampleTenants()
  const [february, march] = saleTrend(tenant, 2, 'month')
  expect([february.businessTime, march.businessTime]).toEqual(['2024-02', '2024-03'])
  expect(saleBoard(tenant, 'month')).toMatchObject({
    netSaleAmountBefore: february.saleAmount,
    netSaleAmountAfter: march.saleAmount,
    newlyAddedSaleCount: march.saleCount - february.saleCount,
  })
})
