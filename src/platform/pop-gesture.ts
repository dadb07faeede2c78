/** A page as `getCurrentPages` lists it; only phones give it a window of its own. */
type PageWithWindow = Pick<Page.PageInstance, '$getAppWebview'>

interface PopGesture {
  type: 'start' | 'move' | 'end'
  result?: boolean
}

/** A completed swipe back runs the callback instead of closing the page. */
export function addPopGestureListener(page: PageWithWindow | undefined, callback?: () => void): void {
  const view = page?.$getAppWebview?.()
  view?.setStyle({ popGesture: 'hide' })
  view?.addEventListener('popGesture', ({ type, result }: PopGesture) => {
    if (type === 'end' && result)
      callback?.()
  })
}
