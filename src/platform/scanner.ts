import type { ScannedCode } from './barcodes'
import type { Box, Control, Scanner, ScannerEvents } from './scanner-types'
import { CODE_TYPES } from './barcodes'
// #ifdef H5
import { openCamera } from './camera'
// #endif
import { isIOS } from './system'

export type { ScannedCode }
export type { Box, Control, Scanner }

/** The element of the page that a browser shows its camera in. */
export const CAMERA_ID = 'scanner-camera'

const FRAME = '#2196F3'

/** Opens the camera over the page in front, which is see-through for it. */
export function openScanner(events: ScannerEvents): Scanner {
  // #ifdef H5
  return openCamera(document.getElementById(CAMERA_ID)!, events)
  // #endif
  // #ifdef APP-PLUS
  return openNative(events)
  // #endif
}

// #ifdef APP-PLUS
function openNative({ onCode, onFailure, onTap }: ScannerEvents): Scanner {
  const page = (getCurrentPages().at(-1) as Page.PageInstance).$getAppWebview!()
  // iOS keeps a frame of its own in the middle: a view larger than the page moves it out of sight.
  const styles = isIOS()
    ? { top: '-50%', left: '-50%', width: '200%', height: '150%', frameColor: 'rgba(0,0,0,0)' }
    : { top: '0', left: '0', width: '100%', height: '100%', frameColor: FRAME }
  const view = plus.barcode!.create('scanner', Object.values(CODE_TYPES) as never, { ...styles, scanbarColor: FRAME })
  view.onmarked = (type, code) => onCode({ type, code })
  view.onerror = onFailure
  page.append(view as never)
  plus.navigator.setFullscreen(true)

  const controls = new Map<string, PlusNativeObjView>()
  let isLit = false

  function place({ id, box }: Control): PlusNativeObjView {
    const control = new plus.nativeObj!.View!(`scanner-${id}`, box, [])
    control.addEventListener('click', () => onTap(id))
    page.append(control as never)
    controls.set(id, control)
    return control
  }

  return {
    start() {
      view.start()
      // The lamp has gone out with the camera: on an iPhone after each code, on Android after each time out of sight.
      if (isLit)
        view.setFlash(true)
    },
    stop: () => view.cancel(),
    async light(on) {
      isLit = on
      view.setFlash(on)
      return true
    },
    draw: list => list.forEach((control) => {
      const drawn = controls.get(control.id) ?? place(control)
      drawn.reset()
      if (control.frame)
        drawn.drawRect({ ...control.frame, borderWidth: '1px' }, {})
      if (control.picture)
        drawn.drawBitmap(`_www${control.picture.src}`, {}, control.picture.box)
      for (const { text, color, size, box } of control.texts)
        drawn.drawText(text, box, { color, size })
    }),
    close() {
      plus.navigator.setFullscreen(false)
      controls.forEach(control => control.close())
      view.close()
    },
  }
}
// #endif
