import type { Recording } from '@/platform/recorder'
import { checkAuthorizeSetting, offerSettings } from '@/common/utils/plugin'
import { toast } from '@/common/utils/toast'
import { startRecording } from '@/platform/recorder'
import { rightState } from '@/platform/rights'
import { isIOS } from '@/platform/system'

/** Starts to record; resolves with nothing when the app may not, or the button isn't held any more. */
export async function openMicrophone(isHeld: () => boolean): Promise<Recording | undefined> {
  try {
    if (await checkAuthorizeSetting('microphoneAuthorized'))
      return await startRecording(isHeld)
    // iOS asks its user for the right only when something begins to record, and only once.
    if (isIOS() && rightState('microphoneAuthorized') === 'denied')
      offerSettings('microphoneAuthorized')
    else if (isIOS())
      (await startRecording())?.cancel()
  }
  catch (failure) {
    console.warn('microphone', failure)
    toast('获取麦克风权限失败')
  }
  return undefined
}
