import type { PlanDay } from '@/api/visit'
import { expect, it } from 'vitest'
import { isPlanned, planBody, routeOptions, withAdded, withCustomers, withRoute } from './planDays'

const listed = { id: 'row', customerId: 'a', name: '阳光超市' }
const picked = { id: 'b', name: '学府食堂' }

function day(dateId: string, own: Partial<PlanDay> = {}): PlanDay {
  return { dateId, dateName: dateId, isEdit: true, visitRouteType: 1, visitRouteId: '7', detailList: [listed], ...own }
}

it('saves the days that can be changed and have a plan, each with its own customers', () => {
  const [route, rest, custom] = routeOptions([{ visitId: '8', name: '雨花线', customerCnt: 1 }])
  const { planDayList } = planBody({ year: '2024', month: '03', employeeId: 'e' }, [
    day('past', { isEdit: false }),
    day('unplanned', { visitRouteType: undefined, visitRouteId: undefined }),
    day('untouched'),
    // The server may fill `detailList` and leave `customerIds` empty.
    day('without ids', { customerIds: [] }),
    withRoute(day('rest'), rest, []),
    withRoute(day('other route'), route, [{ ...listed, customerId: 'c' }]),
    withCustomers(withRoute(day('picked'), custom, []), [listed, picked]),
  ])
  expect(planDayList.map(({ planDate, visitRouteType, visitRouteId, customerIds }) => [planDate, visitRouteType, visitRouteId, customerIds])).toEqual([
    ['untouched', 1, '7', ['a']],
    ['without ids', 1, '7', ['a']],
    ['rest', 0, 0, []],
    ['other route', 1, '8', ['c']],
    ['picked', 2, 2, ['a', 'b']],
  ])
})

it('knows the month again when the server has it as it was sent', () => {
  const both = withCustomers(day('1'), [listed, picked])
  const sent = planBody({ year: '2024', month: '03', employeeId: 'e' }, [both, day('2')])
  const reordered = { ...both, detailList: [{ ...picked, customerId: 'b' }, listed] }
  expect(isPlanned([reordered, day('2'), day('3')], sent)).toBe(true)
  expect(isPlanned([reordered, day('2', { visitRouteId: 0 })], sent)).toBe(false)
  expect(isPlanned([day('1'), day('2')], sent)).toBe(false)
})

it('adds no customer twice, whether he came with the route or was picked', () => {
  const fresh = { id: 'c', name: '老街小吃' }
  expect(withAdded([listed, picked], [{ id: 'a', name: listed.name }, picked, fresh])).toEqual([listed, picked, fresh])
})
