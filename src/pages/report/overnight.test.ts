import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { RANGE } from '@/common/utils/dateRange'
import { fire } from '../../../tests/support/page-hooks'
import { accepted, device, page } from '../../../tests/support/uni'
import { withSetup } from '../../../tests/support/with-setup'
import { useOpenBills } from './customerAccounting/detail/useOpenBills'
import { useRangedReport } from './useRangedReport'

vi.mock('@dcloudio/uni-app', async () => (await import('../../../tests/support/page-hooks')).pageHooks)

const TODAY = { dateRangeKind: RANGE.TODAY }
const settled = () => new Promise(resolve => setTimeout(resolve, 20))

beforeEach(() => vi.useFakeTimers({ toFake: ['Date'], now: new Date('2024-03-04T18:00') }))
afterEach(() => void vi.useRealTimers())

it.each([
  ['a block of the dashboard', () => useRangedReport({ kind: RANGE.TODAY }, () => ({ code: '1', condition: TODAY })).show(), TODAY],
  ['the open bills of a customer', () => useOpenBills({ customerId: '1' }).load(), { endTime: '2024-03-05' }],
])('%s that stays open overnight is worked out anew in the morning, once', async (_, open, condition) => {
  device.pages = [page('/pages/report')]
  device.onRequest = () => accepted({ records: [], aggregate: {} })
  withSetup(open)
  await settled()
  device.requests = []
  await fire('onShow')
  expect(device.requests).toEqual([])

  vi.setSystemTime(new Date('2024-03-05T08:00'))
  await fire('onShow')
  await fire('onShow')
  expect(device.requests.map(({ data }) => data)).toMatchObject([{ condition }])
})

it('nobody takes yesterday\'s figures for today\'s, whether the answer is late or none comes', async () => {
  device.pages = [page('/pages/report')]
  device.onRequest = () => accepted({ records: [], aggregate: { saleAmount: 100 } })
  const { result: report } = withSetup(() => useRangedReport({ kind: RANGE.TODAY }, () => ({ code: '1', condition: TODAY })))
  await report.show()
  expect([report.isKnown.value, report.totals.value]).toEqual([true, { saleAmount: 100 }])

  vi.setSystemTime(new Date('2024-03-05T08:00'))
  let fail = () => {}
  device.onRequest = () => new Promise((_, reject) => fail = () => reject(new Error('no network')))
  await fire('onShow')
  expect([report.isKnown.value, report.isMissing.value, report.totals.value]).toEqual([false, false, {}])
  fail()
  await settled()
  expect([report.isKnown.value, report.isMissing.value]).toEqual([false, true])
})
