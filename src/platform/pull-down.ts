interface PullablePage {
  $page: { meta: { enablePullDownRefresh?: boolean } }
  /** Exists only on phones. */
  $getAppWebview: () => Pick<PlusWebviewWebviewObject, 'getStyle' | 'endPullToRefresh'> & {
    setPullToRefresh: (style: PlusWebviewWebviewPullToRefreshStyles) => void
  }
}

/** Switches the pull-down refresh of the page on top. */
export function setPullDown(enabled: boolean): void {
  const page = getCurrentPages().at(-1) as unknown as PullablePage | undefined
  if (!page)
    return
  const { meta } = page.$page
  // #ifdef APP-PLUS
  // A page that has no pull-down refresh in `pages.json` gets none here.
  if (!meta.enablePullDownRefresh)
    return
  const view = page.$getAppWebview()
  // Once it is off, Android can't end a refresh any more: its circle would turn for ever.
  if (!enabled)
    view.endPullToRefresh()
  // Not by `setStyle`: while a finger moves its list, a `scroll-view` keeps the page from being pulled down, but not if
  // it has once found the refresh off in the style.
  view.setPullToRefresh({ style: 'circle', ...view.getStyle()?.pullToRefresh, support: enabled })
  // #endif
  // #ifdef H5
  // The web build draws the indicator from the page's settings, which are reactive.
  meta.enablePullDownRefresh = enabled
  // #endif
}
