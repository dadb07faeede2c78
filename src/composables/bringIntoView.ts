/** In px: the title bar that covers the top of a page, with some room to spare. */
const TITLE_BAR = 96

/** Scrolls the first match clear of what covers the top of the page: the phone's status bar and so many pixels more. */
export function bringIntoView(selector: string, covered = TITLE_BAR): void {
  // 0 where the system draws the title bar.
  const statusBar = uni.getWindowInfo().safeAreaInsets?.top ?? 0
  uni.createSelectorQuery()
    .select(selector)
    .boundingClientRect()
    .selectViewport()
    .scrollOffset(() => {})
    .exec(([box, page]: [UniApp.NodeInfo | null, UniApp.NodeInfo]) => {
      if (box)
        uni.pageScrollTo({ scrollTop: Math.max(0, (page.scrollTop ?? 0) + (box.top ?? 0) - covered - statusBar) })
    })
}
