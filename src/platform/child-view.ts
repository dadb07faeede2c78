import type { ComponentPublicInstance } from 'vue'

/** A foreign page, shown in a part of one of the app's. */
export interface ChildView {
  show: (url: string) => void
  hide: () => void
  /** Fits the view to its box: at first, and whenever that has moved. */
  place: () => void
}

interface ChildViewOptions {
  id: string
  /** What a screen reader calls the view. */
  title: string
  /** The component that has a box for the view to fill. */
  owner: ComponentPublicInstance
  /** Selects that box within the component. */
  selector: string
  onLoaded: () => void
}

// #ifdef APP-PLUS
/** A child view counts from the top of the screen, the page from below its title bar. */
const TITLE_BAR = 46
const GAP = 4

function onPhone({ id, owner, selector, onLoaded }: ChildViewOptions): ChildView {
  const page = owner.$root as unknown as { $getAppWebview: () => PlusWebviewWebviewObject }
  let edges = { top: '254px', bottom: '68px' }
  let view: PlusWebviewWebviewObject | undefined

  return {
    show(url) {
      if (view) {
        view.loadURL(url)
        view.setVisible(true)
        return
      }
      // A foreign page gets none of the phone's own interfaces.
      const style = { ...edges, 'kernel': 'WKWebview', 'plusrequire': 'none', 'uni-app': 'none' }
      view = plus.webview.create(url, id, style as PlusWebviewWebviewStyles)
      view.addEventListener('loaded', onLoaded, false)
      view.addEventListener('error', onLoaded, false)
      page.$getAppWebview().append(view)
    },
    hide: () => view?.setVisible(false),
    place() {
      const { statusBarHeight = 0, windowHeight } = uni.getWindowInfo()
      uni.createSelectorQuery().in(owner).select(selector).boundingClientRect((box) => {
        if (!box)
          return
        const { top = 0, bottom = 0 } = box as UniApp.NodeInfo
        edges = { top: `${top + statusBarHeight + TITLE_BAR}px`, bottom: `${windowHeight - bottom + GAP}px` }
        view?.setStyle(edges)
      }).exec()
    },
  }
}
// #endif

// #ifdef H5
function inBrowser({ id, title, owner, selector, onLoaded }: ChildViewOptions): ChildView {
  let frame: HTMLIFrameElement | undefined
  const hide = () => frame?.remove()

  return {
    // A new frame each time: another address in the old one would be a step in the browser's history.
    show(src) {
      hide()
      frame = Object.assign(document.createElement('iframe'), { id, title, src, referrerPolicy: 'no-referrer', onload: onLoaded })
      // Not `allow-same-origin`: the page comes from the app's own address, and could then read the stored login.
      frame.sandbox.add('allow-scripts')
      frame.style.cssText = 'position:absolute;inset:0;width:100%;height:100%;border:0'
      owner.$el.querySelector(selector).append(frame)
    },
    hide,
    place() {},
  }
}
// #endif

/** The view closes with its page. On a phone it is native, and covers whatever the page draws in the same place. */
export function createChildView(options: ChildViewOptions): ChildView {
  // #ifdef APP-PLUS
  return onPhone(options)
  // #endif
  // #ifdef H5

  return inBrowser(options)
  // #endif
}
