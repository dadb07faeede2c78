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

/** Leaves the toast as a page goes back: it may say what the page has done. A phone takes it off at this very call. */
export function underToast(goBack: () => void): void {
  // #ifdef APP-PLUS
  uni.addInterceptor('hideToast', {
    invoke() {
      // The page that closes may take it off as well, and then means it.
      uni.removeInterceptor('hideToast')
      return false
    },
  })
  // #endif
  goBack()
  // #ifdef APP-PLUS
  uni.removeInterceptor('hideToast')
  // #endif
}
