const PAGE = 'hybrid/html/advertise/advertise'
const VIEW_ID = 'advertisePage'

/** The saved launch picture as the launch page can load it; empty without one. */
function pictureAddress(): string {
  // #ifdef APP-PLUS
  const config = uni.getStorageSync('_adpage_config_') as { savedFilePath?: string } | ''
  const path = config && config.savedFilePath
    ? plus.io.convertLocalFileSystemURL(config.savedFilePath)
    : ''
  return path && String(path) !== 'null' ? `file://${path}` : ''
  // #endif

  return ''
}

/**
 * Covers the whole screen with the launch page, which closes itself when the user skips it.
 * Returns a function with which the app closes it.
 */
export function showLaunchPage(onSkipped: () => void): () => void {
  const address = `${PAGE}.html?ad=${encodeURIComponent(pictureAddress())}`
  // #ifdef APP-PLUS
  const view = plus.webview.create(address, VIEW_ID, { top: '0px', bottom: '0px', zindex: 999 })
  view.addEventListener('close', onSkipped, false)
  view.show('fade-in', 500)
  return () => plus.webview.close(view)
  // #endif
  // #ifdef H5

  return coverBrowser(address, onSkipped)
  // #endif
}

// #ifdef H5
function coverBrowser(address: string, onSkipped: () => void): () => void {
  const frame = document.createElement('iframe')
  frame.id = VIEW_ID
  frame.src = address
  frame.title = '启动页'
  frame.style.cssText = 'position:fixed;inset:0;z-index:99999;width:100%;height:100%;border:0;background:#fff'

  const listen = ({ source, data }: MessageEvent) => {
    if (source === frame.contentWindow && data?.type === 'launch-page-closed')
      skip()
  }
  // A blocker of advertisements refuses the page because of its name. Then there is nothing to wait for.
  frame.onload = () => frame.contentDocument || skip()

  function skip() {
    close()
    onSkipped()
  }
  function close() {
    window.removeEventListener('message', listen)
    frame.remove()
  }
  window.addEventListener('message', listen)
  document.body.append(frame)
  return close
}
// #endif
