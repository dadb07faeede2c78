import { isWeb, systemInfo } from '@/platform/system'
import { appid } from '../config/appid'
import { UPGRADE_URL } from '../config/constants'
import { openAbove } from './navigation'

/** What the deployment announces about the newest version of the app. */
interface Upgrade {
  version: string
  note?: string
  /** The download page or the store page. It opens outside the app, which installs nothing itself. */
  url: string
}

interface UpgradeCheck {
  result: { message: string }
}

const CURRENT = '当前版本已经是最新的，不需要更新'
const UNKNOWN = '暂无更新或检查appid是否填写正确'

let offered: Upgrade | undefined

export function offeredUpgrade(): Upgrade | undefined {
  return offered
}

function isNewer(version: string, than: string): boolean {
  const parts = (text: string) => text.split('.').map(Number)
  const [left, right] = [parts(version), parts(than)]
  for (let index = 0; index < Math.max(left.length, right.length); index++) {
    const difference = (left[index] ?? 0) - (right[index] ?? 0)
    if (difference)
      return difference > 0
  }
  return false
}

function newest(): Promise<Upgrade | undefined> {
  return new Promise((resolve, reject) => {
    uni.request({
      url: UPGRADE_URL,
      data: { appid, platform: systemInfo().platform },
      success: ({ statusCode, data }) => resolve(statusCode === 200 ? data as Upgrade : undefined),
      fail: reject,
    })
  })
}

/** Resolves when the app is current or the newer version has been offered; rejects with the reason. */
export async function checkUpgrade(): Promise<UpgradeCheck> {
  if (!UPGRADE_URL || isWeb())
    return { result: { message: CURRENT } }

  const upgrade = await newest()
  if (!upgrade?.version || !/^https?:/.test(upgrade.url))
    throw Object.assign(new Error(UNKNOWN), { result: { message: UNKNOWN } })
  if (!isNewer(upgrade.version, systemInfo().appVersion ?? ''))
    return { result: { message: CURRENT } }

  offered = upgrade
  openAbove('/pages/upgrade/popup')
  return { result: { message: '' } }
}
