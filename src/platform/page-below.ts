// #ifdef H5
interface Lower {
  page: Element
  /** Stands in for the app's root: its background, its variables, its tab bar. */
  layer: HTMLElement
  scrollTop: number
  /** A browser forgets how far an element was scrolled when the element moves. */
  scrolled: [element: Element, left: number, top: number][]
  /** Parts out of sight. While the page lies below, each is an empty box of this size: to lay out thousands of rows again is slow. */
  unseen: [element: HTMLElement, size: string][]
}

/** What lies below each see-through page. */
const lowerOf = new WeakMap<Element, Lower>()
/** The pages that are drawn under the top one now, the lowest first. */
let shown: Lower[] = []
let leaving: { route: string, lower: Lower } | undefined
let observer: MutationObserver | undefined
// #endif

/**
 * The web build shows one page at a time and keeps the others out of the document. A dialog is a
 * page too, so the page below has to be laid under it. It is the real page, not a copy: it goes on
 * working and keeps all that was typed and drawn. When it comes to the front again, the platform
 * takes it back from there by itself.
 *
 * Called right before a see-through page opens. Phones show the page below by themselves.
 */
export function keepPageBelow(url: string): void {
  // #ifdef H5
  const app = globalThis.document?.querySelector<HTMLElement>('uni-app')
  const page = app && pageIn(app)
  if (!page)
    return
  leaving = {
    route: url.replace(/^\//, '').replace(/\?.*/, ''),
    lower: { page, layer: drawLayer(app, page), scrollTop: scrollY, ...survey(page) },
  }
  if (!observer) {
    // Runs after the platform has changed pages and before the browser draws.
    observer = new MutationObserver(() => arrange(app))
    observer.observe(app, { childList: true })
  }
  // #endif
}

// #ifdef H5
function pageIn(app: Element): Element | undefined {
  return [...app.children].find(child => child.localName === 'uni-page')
}

function survey(page: Element): Pick<Lower, 'scrolled' | 'unseen'> {
  const scrolled: Lower['scrolled'] = []
  const unseen: Lower['unseen'] = []
  const holders = fixedHolders(page)

  const look = (parent: Element) => {
    for (const child of parent.children as HTMLCollectionOf<HTMLElement>) {
      const { top, bottom } = child.getBoundingClientRect()
      if ((bottom < 0 || top > innerHeight) && !holders.has(child)) {
        // An inline box stands on the baseline of its text: without the content it would shift.
        if (!getComputedStyle(child).display.startsWith('inline'))
          unseen.push([child, contentSize(child)])
        continue
      }
      if (child.scrollLeft || child.scrollTop)
        scrolled.push([child, child.scrollLeft, child.scrollTop])
      look(child)
    }
  }
  look(page)
  return { scrolled, unseen }
}

/** All elements that contain a fixed bar or an open popup, which stays in sight even when its container is scrolled away. */
function fixedHolders(page: Element): Set<Element> {
  const holders = new Set<Element>()
  for (const element of page.querySelectorAll<HTMLElement>('*')) {
    const isFixed = !element.offsetParent && element.offsetHeight
    for (let holder = isFixed ? element.parentElement : null; holder && !holders.has(holder); holder = holder.parentElement)
      holders.add(holder)
  }
  return holders
}

function contentSize(element: HTMLElement): string {
  const { paddingTop, paddingRight, paddingBottom, paddingLeft } = getComputedStyle(element)
  const width = element.clientWidth - Number.parseFloat(paddingLeft) - Number.parseFloat(paddingRight)
  const height = element.clientHeight - Number.parseFloat(paddingTop) - Number.parseFloat(paddingBottom)
  return `${width}px ${height}px`
}

/** A layer with the root's variables and look as they are now: the platform changes them for every page. */
function drawLayer(app: Element, page: Element): HTMLElement {
  const layer = document.createElement('div')
  const root = document.documentElement.style
  for (const name of root) {
    if (name.startsWith('--'))
      layer.style.setProperty(name, root.getPropertyValue(name))
  }
  const { background, color, font } = getComputedStyle(document.body)
  const isSeeThrough = lowerOf.has(page)
  Object.assign(layer.style, { background: isSeeThrough ? '' : background, color, font })
  Object.assign(layer.style, { position: 'fixed', top: 0, right: 0, bottom: 0, left: 0, zIndex: 0, overflow: 'hidden' })
  layer.style.pointerEvents = 'none'
  layer.inert = true
  layer.setAttribute('aria-hidden', 'true')

  const frame = app.cloneNode() as Element
  frame.append(...[...app.children].filter(child => child.localName === 'uni-tabbar').map(bar => bar.cloneNode(true)))
  layer.append(frame)
  return layer
}

function arrange(app: HTMLElement): void {
  const top = pageIn(app)
  if (!top)
    return
  if (leaving && top !== leaving.lower.page && top.getAttribute('data-page') === leaving.route) {
    lowerOf.set(top, leaving.lower)
    leaving = undefined
    Object.assign((top as HTMLElement).style, { position: 'relative', zIndex: 1 })
  }

  const wanted: Lower[] = []
  for (let lower = lowerOf.get(top); lower; lower = lowerOf.get(lower.page))
    wanted.unshift(lower)
  shown.filter(lower => !wanted.includes(lower)).forEach(takeAway)
  wanted.filter(lower => !shown.includes(lower)).forEach(lower => lay(lower, app))
  shown = wanted
}

function lay({ page, layer, scrollTop, scrolled, unseen }: Lower, app: Element): void {
  unseen.forEach(([{ style }, size]) => Object.assign(style, { contentVisibility: 'hidden', containIntrinsicSize: size }))
  layer.firstElementChild!.prepend(page)
  app.parentElement?.append(layer)
  layer.scrollTop = scrollTop
  scrollBack(scrolled)
}

function takeAway({ layer, scrolled, unseen }: Lower): void {
  layer.remove()
  unseen.forEach(([{ style }]) => Object.assign(style, { contentVisibility: '', containIntrinsicSize: '' }))
  scrollBack(scrolled)
}

function scrollBack(scrolled: Lower['scrolled']): void {
  scrolled.forEach(([element, left, top]) => element.scrollTo(left, top))
}
// #endif
