import type { BusiSetup, UserInfo } from '../types'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { accepted, device } from '../../../tests/support/uni'
import { setSystemSetup, setUserInfo } from './auth'
import { checkLocationPermission, getLocation } from './location'
import { clearLocationReportInterval, createLocationReportInterval } from './locationReport'

vi.mock('./location', () => ({ checkLocationPermission: vi.fn(), getLocation: vi.fn() }))
vi.mock('@/platform/system', async original => ({ ...await original<object>(), isWeb: () => false }))

const MINUTE = 60_000
const FIX = { latitude: '28.1941000', longitude: '112.9823000', addressDetail: '长沙市解放路1号', address: { poiName: '阳光超市' } }

function logIn(setup: BusiSetup = {}, enableEmployeeMap = true) {
  setUserInfo({ user: { enableEmployeeMap } } as UserInfo)
  setSystemSetup({ busiSetup: { isControlStrictSalesTrajectory: true, ...setup }, dictSetup: [], tlbListRow: [] })
}

async function reportsWithin(minutes: number) {
  await vi.advanceTimersByTimeAsync(minutes * MINUTE)
  return device.requests.map(({ data }) => data)
}

beforeEach(() => {
  vi.useFakeTimers()
  device.onRequest = () => accepted()
  vi.mocked(checkLocationPermission).mockResolvedValue(true)
  vi.mocked(getLocation).mockResolvedValue(FIX as never)
})
afterEach(() => {
  clearLocationReportInterval()
  vi.useRealTimers()
})

it.each([
  ['every 5 minutes without an interval', {}, true, 5],
  ['at the tenant\'s interval', { salesTrajectoryTime: 10 }, true, 3],
  ['nothing for a tenant that keeps no tracks', { isControlStrictSalesTrajectory: false }, true, 0],
  ['nothing for a user who has switched it off', {}, false, 0],
])('reports %s', async (_, setup, isWanted, count) => {
  logIn(setup, isWanted)
  await createLocationReportInterval()
  expect(await reportsWithin(20)).toHaveLength(count)
})

it('reports nothing more once the tenant keeps no tracks', async () => {
  logIn()
  await createLocationReportInterval()
  logIn({ isControlStrictSalesTrajectory: false })
  expect(await reportsWithin(20)).toHaveLength(1)
})

it.each([
  [FIX.address, ['长沙市解放路1号(阳光超市)']],
  [{}, ['长沙市解放路1号']],
  [undefined, []],
])('writes the address %j', async (address, sent) => {
  logIn()
  vi.mocked(getLocation).mockResolvedValue({ ...FIX, address } as never)
  await createLocationReportInterval()
  expect(await reportsWithin(1)).toEqual(sent.map(text => ({ latitude: FIX.latitude, longitude: FIX.longitude, address: text })))
})

it.each([
  ['a logout', clearLocationReportInterval, 0],
  ['another start', createLocationReportInterval, 2],
])('starts no timer when %s overtakes the question for the right', async (_, overtake, count) => {
  logIn()
  await Promise.all([createLocationReportInterval(), overtake()])
  expect(await reportsWithin(6)).toHaveLength(count)
})

it('leaves alone a timer whose id an earlier run has stored', async () => {
  const tick = vi.fn()
  uni.setStorageSync('_location_report_interval_', Number(setInterval(tick, MINUTE)))
  clearLocationReportInterval()
  await reportsWithin(1)
  expect(tick).toHaveBeenCalledOnce()
  expect(uni.getStorageSync('_location_report_interval_')).toBe('')
})
