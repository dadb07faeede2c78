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

/** The running timer. The id in the storage isn't used to stop it: left by an earlier start of the app, it may be another timer's now. */
let timer: ReturnType<typeof setInterval> | undefined
/** Grows with each start and stop: a report that began under an earlier number no longer counts. */
let run = 0

export function locationReport(report: PositionReport) {
  return request<ApiResponse>({ url: '/mkt/track/save', method: 'POST', data: report, isTransformResponse: true })
}

/** The address to report. A browser never knows it and reports an empty one; a phone's fix without an address isn't reported. */
function addressOf({ address, addressDetail = '' }: LocationResult): string | undefined {
  if (!address)
    return isWeb() ? '' : undefined
  return address.poiName ? `${addressDetail}(${address.poiName})` : addressDetail
}

/** Whether both the tenant and the user have the reports switched on. */
const isWanted = () => getBusiSetup()?.isControlStrictSalesTrajectory && getUserInfo()?.user?.enableEmployeeMap

async function report(ofRun: number): Promise<void> {
  // The reports may have been switched off since they began.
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
    // The request layer has shown the failure. The next report tries again.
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

/** Reports the position at once, then at the tenant's interval, if reports are switched on. A timer that already runs is stopped first. */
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
