import { isWeb } from './system'

/**
 * Tells of each press on the platform's own back arrow, or on the back key, before any page hears
 * of it. On phones both lie outside the page, where nothing can cover them: there a press is
 * dropped while `isCovered`.
 */
export function watchBackPresses(isCovered: () => boolean, pressed: () => void): void {
  uni.addInterceptor('navigateBack', {
    invoke({ from }: { from?: string }) {
      if (from !== 'backbutton')
        return
      if (!isWeb() && isCovered())
        return false
      pressed()
    },
  })
}

/** Goes back and leaves the toast up, which may say what the page has just done. A phone would take it off. */
export function underToast(goBack: () => void): void {
  const release = () => uni.removeInterceptor('hideToast')
  uni.addInterceptor('hideToast', {
    invoke() {
      // Only the platform's own call is stopped. If the closing page takes the toast off itself, it does so on purpose.
      release()
      return false
    },
  })
  goBack()
  release()
}
