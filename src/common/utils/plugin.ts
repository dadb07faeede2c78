import type { RightKind } from '@/platform/rights'
import { pull } from 'es-toolkit'
import { setPullDown } from '@/platform/pull-down'
import { askRight, openAppSettings, rightState } from '@/platform/rights'
import { isIOS } from '@/platform/system'
import { isOpen, openAbove } from './navigation'
import { toast } from './toast'

interface ModalAnswer {
  confirm: boolean
  cancel: boolean
}

export interface ModalOptions {
  /** "uni" asks for the system's own dialog. */
  type?: string
  title?: string
  content?: string
  width?: string
  height?: string
  radius?: string
  bgColor?: string
  maskClick?: boolean
  maskOpacity?: number | string
  showCancel?: boolean
  cancelText?: string
  cancelColor?: string
  confirmText?: string
  confirmColor?: string
  confirmLoading?: boolean
  confirmBlockClose?: boolean
  success?: (answer: ModalAnswer) => void
  complete?: (answer: ModalAnswer) => void
  /** No answer will come: the dialog has been closed without one, or could not be opened. */
  dismissed?: () => void
}

/** What the message page shows: a failed answer with its request, or a request without answer. */
export interface MessageRecord {
  errorTitle?: string
  url?: string
  code?: string
  message?: string
  result?: unknown
  success?: boolean
  errMsg?: string
  /** What the caller's promise was rejected with. */
  answer?: unknown
}

const modals: ModalOptions[] = []
const messages: MessageRecord[] = []
/** Records of the message pages that are open, the one on top last. */
const shown: MessageRecord[] = []

/** Opens a page that takes `request` from `waiting`. `missed` runs if it can't open, or the browser goes to another address at once. */
async function openFor<Request>(waiting: Request[], request: Request, url: string, missed: () => void): Promise<void> {
  waiting.push(request)
  await openAbove(url)
  if (!waiting.includes(request) || isOpen(url))
    return
  pull(waiting, [request])
  missed()
}

/** The app's dialog: a page of its own over the one that asks. */
export function showModal(options: ModalOptions = {}): void {
  if (options.type === 'uni')
    uni.showModal(options as UniApp.ShowModalOptions)
  else
    openFor(modals, options, '/pages/modal', () => options.dismissed?.())
}

/** Whether the user agrees. If the dialog is closed without an answer, a question never resolves, and a notice counts as read. */
export function askUser(question: ModalOptions): Promise<boolean> {
  return new Promise(resolve => showModal({ ...question, success: ({ confirm }) => resolve(confirm) }))
}

/** Each dialog page takes the oldest request that no other page has taken. */
export function takeModal(): ModalOptions | undefined {
  return modals.shift()
}

/**
 * Shows a failure on the message page. A dead network fails many requests at once: one message
 * says it, until it has been read.
 */
export function showMessage(record: MessageRecord = {}): void {
  const unanswered = (other: MessageRecord) => other.errMsg !== undefined
  if (unanswered(record) && [...messages, ...shown].some(unanswered))
    return
  openFor(messages, record, '/pages/message', () => toast(record.message || '请求失败，可能原因：网络异常！'))
}

export function takeMessage(): MessageRecord {
  const record = messages.shift() ?? {}
  shown.push(record)
  return record
}

export function messageOnTop(): MessageRecord | undefined {
  return shown.at(-1)
}

export function messageRead(record: MessageRecord): void {
  const index = shown.indexOf(record)
  if (index >= 0)
    shown.splice(index, 1)
}

export function setEnablePullDownRefresh(flag = false): void {
  setPullDown(flag)
}

const APPS_TAB = 1

export function setAppEntryShow(flag = true): void {
  // Fails on every page that is no tab; the next tab page asks again.
  uni.setTabBarItem({ index: APPS_TAB, visible: flag, fail() {} })
}

const RIGHT_NAMES: Record<RightKind, string> = {
  albumAuthorized: '相册',
  cameraAuthorized: '摄像头',
  bluetoothAuthorized: '蓝牙',
  microphoneAuthorized: '麦克风',
  locationAuthorized: '定位',
  locationAccuracy: '精确定位',
  notificationAuthorized: '通知',
  notificationBadgeAuthorized: '标记通知',
  notificationSoundAuthorized: '声音通知',
  phoneCalendarAuthorized: '日历',
}

export function offerSettings(kind: RightKind): void {
  showModal({
    title: '提示',
    content: `获取${RIGHT_NAMES[kind]}权限失败, 是否前往设置？`,
    confirmText: '去设置',
    success: ({ cancel }) => {
      if (!cancel)
        openAppSettings()
    },
  })
}

/** Runs the callback when the app holds a right, and tells the caller either way. */
export async function checkAuthorizeSetting(kind: RightKind, onGranted?: () => void): Promise<boolean> {
  const granted = await isGranted(kind)
  if (granted)
    onGranted?.()
  return granted
}

async function isGranted(kind: RightKind): Promise<boolean> {
  const asked = askRight(kind)
  if (asked) {
    const granted = await asked
    // An iPhone asks for the microphone only when something begins to record: so the user may not have been asked yet.
    if (!granted && !(kind === 'microphoneAuthorized' && isIOS()))
      offerSettings(kind)
    return granted
  }

  const state = rightState(kind)
  if (kind === 'locationAccuracy') {
    if (state !== 'unsupported')
      return true
    showModal({ title: '提示', content: '系统不支持精确定位', showCancel: false, confirmText: '知道了' })
    return false
  }
  if (state !== 'denied')
    return true
  offerSettings(kind)
  return false
}
