import type { PlanDay } from '@/api/visit'
import { expect, it } from 'vitest'
import { planBody, routeOptions, withAdded, withCustomers, withRoute } from './planDays'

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
    withRoute(day('rest'), rest, []),
    withRoute(day('other route'), route, [{ ...listed, customerId: 'c' }]),
    withCustomers(withRoute(day('picked'), custom, []), [listed, picked]),
  ])
  expect(planDayList.map(({ planDate, visitRouteType, visitRouteId, customerIds }) => [planDate, visitRouteType, visitRouteId, customerIds])).toEqual([
    ['untouched', 1, '7', ['a']],
    ['rest', 0, 0, []],
    ['other route', 1, '8', ['c']],
    ['picked', 2, 2, ['a', 'b']],
  ])
})

it('adds no customer twice, whether he came with the route or was picked', () => {
  const fresh = { id: 'c', name: '老街小吃' }
  expect(withAdded([listed, picked], [{ id: 'a', name: listed.name }, picked, fresh])).toEqual([listed, picked, fresh])
})
