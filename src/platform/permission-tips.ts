import { systemInfo } from './system'

interface PermissionTip {
  title: string
  text: string
}

/** What each Android right is for, by the permission's name. */
export type PermissionTips = Record<string, PermissionTip>

interface PermissionListener {
  onRequest: (callback: (permissions: string[]) => void) => void
  onConfirm: (callback: (permissions: string[]) => void) => void
  onComplete: (callback: (permissions: string[]) => void) => void
  stop: () => void
}

/**
 * Explains an Android right at the top of the screen for as long as the system asks for it.
 * `onComplete` receives the rights that were refused. Returns a function that ends these explanations.
 */
export function explainPermissions(tips: () => PermissionTips, onComplete: (refused: string[]) => void): () => void {
  // #ifdef APP-PLUS
  if (systemInfo().platform === 'android')
    return listen(tips, onComplete)
  // #endif
  return () => {}
}

// #ifdef APP-PLUS
function listen(tips: () => PermissionTips, onComplete: (refused: string[]) => void) {
  const listener = (uni as unknown as { createRequestPermissionListener: () => PermissionListener })
    .createRequestPermissionListener()
  let view: PlusNativeObjView | undefined

  listener.onConfirm((permissions) => {
    const tip = permissions.map(permission => tips()[permission]).find(Boolean)
    if (tip)
      view = draw(tip)
  })
  listener.onComplete((permissions) => {
    view?.close()
    view = undefined
    onComplete(permissions.filter(isRefused))
  })
  return () => listener.stop()
}

/**
 * On Android the platform may call a refused right "undetermined", and on Android 5 an allowed one "notdeny". Android's
 * own classes would tell it plainly, but hold up the app while they load.
 */
function isRefused(permission: string): boolean {
  return ['undetermined', 'denied'].includes(plus.navigator.checkPermission(permission as PlusNavigatorPermissionNames))
}

function draw({ title, text }: PermissionTip): PlusNativeObjView {
  const view = new plus.nativeObj!.View!('permissionTip', { top: '40px', left: '12px', width: '92%', height: '88px' }, [])
  view.drawRect({ color: '#FFFFFF', radius: '8px' }, {})
  view.drawText(title, { top: '12px', left: '16px', height: '24px' }, { size: '16px', weight: 'bold', align: 'left' })
  view.drawText(text, { top: '40px', left: '16px', width: '90%', height: '40px' }, { size: '14px', align: 'left', whiteSpace: 'normal' })
  view.show()
  return view
}
// #endif
