import { beforeEach, describe, expect, it, vi } from 'vitest'
import * as position from '@/platform/position'
import { openAppSettings } from '@/platform/rights'
import { checkLocationPermission, getDistanceText, getLocation } from './location'
import { askUser } from './plugin'

vi.mock('@/platform/position')
vi.mock('@/platform/rights')
vi.mock('./plugin')

const fix = {
  latitude: 31.2304,
  longitude: 121.47370049,
  address: { province: '上海市', city: '上海市', district: '黄浦区', street: '人民大道', poiName: '广场' },
} as position.Fix

/** The user's answers, by the button that a dialog offers. */
let taps: Record<string, boolean>
let asked: string[]

beforeEach(() => {
  vi.resetAllMocks()
  taps = {}
  asked = []
  vi.mocked(position.takeFix).mockResolvedValue(fix)
  vi.mocked(askUser).mockImplementation(async ({ confirmText = '' }) => {
    asked.push(confirmText)
    return taps[confirmText]
  })
})

describe('checkLocationPermission', () => {
  function device(right: boolean, service: boolean) {
    vi.mocked(position.mayUsePosition).mockResolvedValue(right)
    vi.mocked(position.isPositionServiceOn).mockReturnValue(service)
  }

  it('asks nothing when all is granted', async () => {
    device(true, true)
    expect(await checkLocationPermission()).toBe(true)
    expect(asked).toEqual([])
  })

  it.each([true, false])('leads to the settings of a service that is off: %s', async (wanted) => {
    device(true, false)
    taps = { 设置: wanted }
    expect(await checkLocationPermission()).toBe(false)
    expect(position.openPositionSettings).toHaveBeenCalledTimes(wanted ? 1 : 0)
  })

  it('leaves the system alone when the user refuses', async () => {
    device(false, true)
    expect(await checkLocationPermission('why')).toBe(false)
    expect(askUser).toHaveBeenCalledWith(expect.objectContaining({ content: 'why', maskClick: false }))
    // A browser's back button closes the question without an answer.
    vi.mocked(askUser).mockImplementation(({ dismissed }) => new Promise(() => dismissed?.()))
    expect(await checkLocationPermission()).toBe(false)
    expect(position.takeFix).not.toHaveBeenCalled()
  })

  it('takes a first fix when the user agrees, and opens the settings when the system refuses it', async () => {
    device(false, true)
    taps = { 同意: true }
    expect(await checkLocationPermission()).toBe(true)
    expect(openAppSettings).not.toHaveBeenCalled()

    vi.mocked(position.takeFix).mockRejectedValue({ errMsg: 'denied' })
    expect(await checkLocationPermission()).toBe(false)
    expect(openAppSettings).toHaveBeenCalledOnce()
  })
})

describe('getLocation', () => {
  it('writes coordinates as the back end takes them, with the address on one line', async () => {
    expect(await getLocation(true)).toMatchObject({
      latitude: '31.2304000',
      longitude: '121.4737005',
      addressDetail: '上海市黄浦区人民大道',
    })
  })

  it('tells a failure in the form that the caller wants', async () => {
    const error = { errMsg: 'getLocation:fail' }
    vi.mocked(position.takeFix).mockRejectedValue(error)
    expect(await getLocation()).toBe(false)
    expect(await getLocation(true, true)).toEqual({ error })
  })
})

it.each([
  [0, '0m'],
  [999, '999m'],
  ['523', '523m'],
  [1000, '1km'],
  [1005, '1.01km'],
  [1500, '1.5km'],
  [undefined, ''],
  [null, ''],
  [Number.NaN, ''],
])('shows a distance of %j as %j', (metres, text) => {
  expect(getDistanceText(metres)).toBe(text)
})
