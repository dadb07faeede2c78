/** Switches the pull-down refresh of the page on top. */
export function setPullDown(enabled: boolean): void {
  const page = getCurrentPages().at(-1)
  if (!page)
    return
  // #ifdef APP-PLUS
  const view = (page as unknown as { $getAppWebview: () => PlusWebviewWebviewObject }).$getAppWebview()
  view.setStyle({ pullToRefresh: { support: enabled, style: 'circle' } } as PlusWebviewWebviewStyles)
  // #endif
  // #ifdef H5
  // The web build draws the indicator from the page's settings, which are reactive.
  const { meta } = (page as unknown as { $page: { meta: { enablePullDownRefresh?: boolean } } }).$page
  meta.enablePullDownRefresh = enabled
  // #endif
}
