/** Covers the top of the page, with the phone's own status bar at most. */
const TITLE_BAR = 96

/** Scrolls the first match clear of what covers the top of the page, so many pixels of it. */
export function bringIntoView(selector: string, covered = TITLE_BAR): void {
  uni.createSelectorQuery()
    .select(selector)
    .boundingClientRect()
    .selectViewport()
    .scrollOffset(() => {})
    .exec(([box, page]: [UniApp.NodeInfo | null, UniApp.NodeInfo]) => {
      if (box)
        uni.pageScrollTo({ scrollTop: Math.max(0, (page.scrollTop ?? 0) + (box.top ?? 0) - covered) })
    })
}
