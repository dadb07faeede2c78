import type { LocationResult } from './location'
import type { ApiResponse } from './request'
import { isWeb } from '@/platform/system'
import { getBusiSetup, getUserInfo } from './auth'
import { checkLocationPermission, getLocation } from './location'
import { request } from './request'
import { getDateTime } from './timer'

export interface PositionReport {
  longitude: string | number
  latitude: string | number
  address: string
}

export const REPORT_REASON = '位置信息：获取当前位置，用于上报行动轨迹，生成员工地图'

/** Stored once for the whole device, whoever is logged in. */
const TIMER_KEY = '_location_report_interval_'
const LAST_REPORT_KEY = '_location_report_location_'

const USUAL_MINUTES = 5

/** Only this one is ever stopped: an id that an earlier run has left in the storage may by now be another timer's. */
let timer: ReturnType<typeof setInterval> | undefined
/** Grows with each start and stop: a report that began under an earlier number no longer counts. */
let run = 0

export function locationReport(report: PositionReport) {
  return request<ApiResponse>({ url: '/mkt/track/save', method: 'POST', data: report, isTransformResponse: true })
}

/** Nothing for a phone's fix without an address. A browser never knows one. */
function addressOf({ address, addressDetail = '' }: LocationResult): string | undefined {
  if (!address)
    return isWeb() ? '' : undefined
  return address.poiName ? `${addressDetail}(${address.poiName})` : addressDetail
}

/** Whether both the tenant and the user have the reports switched on. */
const isWanted = () => getBusiSetup()?.isControlStrictSalesTrajectory && getUserInfo()?.user?.enableEmployeeMap

async function report(ofRun: number): Promise<void> {
  // One of them may have switched the reports off since the start.
  if (!isWanted())
    return
  const location = await getLocation(true)
  if (!location || ofRun !== run)
    return
  const address = addressOf(location)
  if (address === undefined)
    return
  try {
    const { success } = await locationReport({ longitude: location.longitude, latitude: location.latitude, address })
    if (success && ofRun === run)
      uni.setStorageSync(LAST_REPORT_KEY, { location, datetime: getDateTime() })
  }
  catch (failure) {
    // Shown by the request layer; the next report tries again.
    console.warn('position report', failure)
  }
}

export function clearLocationReportInterval(): void {
  run++
  clearInterval(timer)
  timer = undefined
  uni.removeStorageSync(TIMER_KEY)
  uni.removeStorageSync(LAST_REPORT_KEY)
}

/** Reports the position now and at the tenant's interval, if that is wanted. Starts afresh if it runs. */
export async function createLocationReportInterval(): Promise<void> {
  clearLocationReportInterval()
  const started = run
  if (!isWanted())
    return
  if (!await checkLocationPermission(REPORT_REASON) || started !== run)
    return

  const minutes = Number(getBusiSetup()?.salesTrajectoryTime) || USUAL_MINUTES
  report(started)
  timer = setInterval(() => report(started), minutes * 60_000)
  uni.setStorageSync(TIMER_KEY, Number(timer))
}
