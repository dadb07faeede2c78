import type { Component } from 'vue'
import type { PermissionTips } from '@/platform/permission-tips'
import { getTenantId, isLoggedIn, loginNumber } from '@/common/utils/auth'
import { setCanNavigateBack } from '@/common/utils/index'
import { clearLocationReportInterval, createLocationReportInterval } from '@/common/utils/locationReport'
import { requireLogin, switchTab } from '@/common/utils/navigation'
import { hear } from '@/common/utils/news'
import { fetchPagesAhead } from '@/common/utils/pagesAhead'
import { showMessage, showModal } from '@/common/utils/plugin'
import { failureKind } from '@/common/utils/request'
import { storage } from '@/common/utils/storage'
import { areTapsHeld, noteTap } from '@/common/utils/taps'
import { toast } from '@/common/utils/toast'
import { checkUpgrade } from '@/common/utils/upgrade'
import { useMask } from '@/composables/useMask'
import { watchBackPresses } from '@/platform/back-press'
import { leaveWordsToInputMethod } from '@/platform/keyboard'
import { lateComponent } from '@/platform/late-component'
import { showLaunchPage } from '@/platform/launch-page'
import { treatMouseAsFinger } from '@/platform/mouse'
import { divertTabs, isReplaced } from '@/platform/page-files'
import { explainPermissions } from '@/platform/permission-tips'
import { holdScale, lockPortrait, playSound } from '@/platform/screen'
import { measureOnOwnPage } from '@/platform/selector-query'
import { systemInfo } from '@/platform/system'
import { homeBlocks } from '@/store/homeBlocks'
import { sessionTasks } from '@/store/session'
import { useThemeStore } from '@/store/theme'
import { useUserStore } from '@/store/user'

const LAUNCH_PAGE_TIME = 5000
const ASK_AGAIN = 5000
const START_SOUND = '/static/media/start.mp3'
const UPDATED = { message: '应用已更新，请刷新页面后继续使用' }

const POSITION = { title: '位置权限使用说明', text: '用于获取客户位置、业务员拜访定位、查询员工地图等场景' }
const PICTURES = '用于商品图片、客户门头照、客户拜访拍照、附件图片等场景'
const ALBUM = { title: '相册权限使用说明', text: PICTURES }

const PERMISSION_TIPS: PermissionTips = {
  'android.permission.CAMERA': { title: '拍照权限使用说明', text: PICTURES },
  'android.permission.ACCESS_COARSE_LOCATION': POSITION,
  'android.permission.ACCESS_FINE_LOCATION': POSITION,
  'android.permission.WRITE_EXTERNAL_STORAGE': ALBUM,
  // From Android 13 on, the right to the album has this name.
  'android.permission.READ_MEDIA_IMAGES': ALBUM,
  'android.permission.RECORD_AUDIO': { title: '语音权限使用说明', text: '用于语音快速开单等场景' },
}

/** What happens once per start, while the home tab loads beneath the launch page. */
export function launch(): void {
  measureOnOwnPage()
  lockPortrait()
  holdScale()
  storage.set('adLoaded', false, 0, false)
  setCanNavigateBack(true)
  watchBackPresses(() => areTapsHeld.value, noteTap)
  treatMouseAsFinger()
  leaveWordsToInputMethod()
  // The mask blocks taps while the host is asked whether it has another version of the app: a second tap would open a second message.
  hear('pageUnreachable', async failure => showMessage(await useMask().withMask(isReplaced) ? UPDATED : failure))
  useThemeStore().setAppFontSize()
  // Until the login has been checked, a message page says why the user has to log in again.
  const stopTelling = hear('loginEnded', showMessage)
  sessionTasks.add({ start: createLocationReportInterval, stop: clearLocationReportInterval })
  homeBlocks.loan = lateComponent(fetchLoanBlock)
  coverStart(() => afterLaunchPage(stopTelling))
  playSound(START_SOUND)
}

/** Without a network the home tab leaves the block out. */
function fetchLoanBlock(): Promise<Component> {
  return import('./pages/banking/components/ad.vue').then(block => block.default, (failure) => {
    console.warn('loan block', failure)
    return () => null
  })
}

/** Runs `next` once: when the user skips the launch page, or when its time is over. */
function coverStart(next: () => void): void {
  let over = false
  let timer: ReturnType<typeof setTimeout>
  const finish = () => {
    if (over)
      return
    over = true
    clearTimeout(timer)
    next()
  }
  const close = showLaunchPage(finish)
  timer = setTimeout(() => {
    close()
    finish()
  }, LAUNCH_PAGE_TIME)
}

function afterLaunchPage(stopTelling: () => void): void {
  divertTabs(switchTab)
  fetchPagesAhead()
  checkUpgrade().catch(failure => console.warn('upgrade', failure))
  checkLogin().finally(() => {
    stopTelling()
    // If the login ends later, while the user works, a toast over the login page says so, and no message page opens.
    hear('loginEnded', ({ message }) => requireLogin().then(() => toast(message || '登录已失效，请重新登录')))
  })
  storage.set('adLoaded', true, 0, false)
}

/** Stays on the home tab with a complete login; every other outcome leads to the login page. */
async function checkLogin(isRepeated = false): Promise<void> {
  if (!isLoggedIn()) {
    requireLogin()
    return
  }
  try {
    const result = await useUserStore().getUserInfo(getTenantId(), { isQuiet: isRepeated })
    if (!result || !result.loginComplete)
      requireLogin()
  }
  catch (failure) {
    console.warn('login check', failure)
    // Until the network is back, the stored login serves.
    const login = loginNumber()
    if (failureKind(failure) === 'silence')
      setTimeout(() => login === loginNumber() && checkLogin(true), ASK_AGAIN)
  }
}

/** On Android, explains what a right is for while the system asks the user for it. Returns a function that ends these explanations. */
export function explainRights(): () => void {
  let tips = PERMISSION_TIPS
  /** Refused rights that the user has been told of. He is told once: the page of customers asks for the position whenever it opens. */
  const told = new Set<string>()
  return explainPermissions(() => tips, (refused) => {
    // This maker's phones ask again for a refused right without showing the explanation.
    if (String(systemInfo().deviceBrand).toLowerCase() !== 'huawei')
      return
    tips = Object.fromEntries(Object.entries(PERMISSION_TIPS).filter(([name]) => !refused.includes(name)))
    if (refused.every(right => told.has(right)))
      return
    refused.forEach(right => told.add(right))
    showModal({ content: '权限已经被拒绝，请前往设置中开启' })
  })
}
