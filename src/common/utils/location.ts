import type { ModalOptions } from './plugin'
import type { Address, Fix } from '@/platform/position'
import { isPositionServiceOn, mayUsePosition, openPositionSettings, takeFix } from '@/platform/position'
import { openAppSettings } from '@/platform/rights'
import { calc } from './calc'
import { askUser } from './plugin'

/** A fix as the back end takes it. */
export interface LocationResult extends Omit<Fix, 'latitude' | 'longitude'> {
  /** Text with 7 decimals; a number only when one of the two is 0. */
  latitude: string | number
  longitude: string | number
  /** The address on one line. */
  addressDetail?: string
}

const REASON = '位置信息：获取当前位置，用于定位客户门店位置或查找附近客户门店'

/** Asks the user. A browser's back button may close the question: that counts as a no, as the caller waits for an answer. */
function ask(question: ModalOptions): Promise<boolean> {
  return new Promise((resolve) => {
    askUser({ ...question, maskClick: false, dismissed: () => resolve(false) }).then(resolve)
  })
}

async function isServiceOn(): Promise<boolean> {
  if (isPositionServiceOn())
    return true
  const toSettings = await ask({
    title: '系统提示',
    content: '当前系统位置信息服务未打开，是否前往设置进行开启',
    cancelText: '取消',
    confirmText: '设置',
  })
  if (toSettings)
    openPositionSettings()
  return false
}

/** Whether the app may take a position now. If it may not, asks the user to allow it, and leads him to the settings where he can. */
export async function checkLocationPermission(reason = REASON): Promise<boolean> {
  if (await mayUsePosition())
    return isServiceOn()

  const agreed = await ask({ title: '请同意权限', content: reason, cancelText: '拒绝', confirmText: '同意' })
  if (!agreed || !await isServiceOn())
    return false
  // The first fix makes the system ask the user for permission.
  if (await getLocation())
    return true
  openAppSettings()
  return false
}

function onOneLine({ province = '', city = '', district = '', street = '', streetNum = '' }: Address): string {
  return [province, city === province ? '' : city, district, street, streetNum].join('')
}

/** Takes one fix, with `geocode` also its address. A failure resolves to false, or with `returnError` to `{ error }`. */
export async function getLocation(geocode?: boolean, returnError?: false): Promise<LocationResult | false>
export async function getLocation(geocode: boolean, returnError: true): Promise<LocationResult | { error: { errMsg?: string } }>
export async function getLocation(geocode = false, returnError = false) {
  try {
    const fix: LocationResult = await takeFix(geocode)
    if (geocode && fix.address)
      fix.addressDetail = onOneLine(fix.address)
    if (fix.latitude && fix.longitude) {
      fix.latitude = calc(fix.latitude).toFixed(7)
      fix.longitude = calc(fix.longitude).toFixed(7)
    }
    return fix
  }
  catch (error) {
    return returnError && { error }
  }
}

/** A distance in metres as lists show it. */
export function getDistanceText(metres?: number | string | null): string {
  const distance = calc(metres).toNum()
  if (Number.isNaN(distance))
    return ''
  return distance < 1000 ? `${distance}m` : `${calc(distance).div(1000).to2()}km`
}
