/** Lays a dimmed window of its own over the current one; a back press closes it. Only phones have such windows. */
export function openMaskWindow(page: string): void {
  // #ifdef APP-PLUS
  const below = plus.webview.currentWebview()
  const styles = { top: '0', bottom: '0', background: 'rgba(0,0,0,0.3)', backButtonAutoControl: 'close' } as const
  plus.webview.create(page, `page${Date.now()}`, styles, { openerId: below.id }).show('fade-in', 300)
  // #endif
}
