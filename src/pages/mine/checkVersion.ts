import { hideLoading, loading } from '@/common/utils/index'
import { showModal } from '@/common/utils/plugin'
import { checkUpgrade } from '@/common/utils/upgrade'

const PATIENCE = 5000

/** What to tell the user after the check. Empty if there is a newer version: `checkUpgrade` offers that itself. */
async function findings(): Promise<string> {
  try {
    const { result } = await checkUpgrade()
    return result.message && '当前版本已是最新版本'
  }
  catch (failure) {
    console.warn('upgrade', failure)
    // A failure that has a result means that the server has answered, but names no version to download.
    const isUnknown = Boolean((failure as { result?: { message?: string } }).result?.message)
    return isUnknown ? '当前版本已是最新版本' : '版本更新失败，请稍后重试！'
  }
}

export async function checkVersion(): Promise<void> {
  loading('版本检查中...')
  const timer = setTimeout(hideLoading, PATIENCE)
  const content = await findings()
  clearTimeout(timer)
  hideLoading()
  if (content)
    showModal({ title: '提示', content, showCancel: false })
}
