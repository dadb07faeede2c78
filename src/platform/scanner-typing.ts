// #ifdef H5
import { isTextField } from './keyboard'
// #endif
import { isIOS } from './system'

/** A page as `getCurrentPages` lists it; only phones give it a window of its own. */
type PageWithWindow = Pick<Page.PageInstance, '$getAppWebview'>

/** What stands in a field for codes. */
export interface Typing {
  field: string
  text: string
  /** The Enter that ends a code has come, and the field is empty again. */
  isEnded: boolean
}

/** Answers whether it has taken what was typed: if not, the next listener is told. */
type Listener = (typing: Typing) => boolean

/** The `field` of what is typed into the page's own code box, not into a page that covers it. */
export const BOX = 'box'

/**
 * Tells what is typed into the inputs of the class `for-codes`, and empties them at the Enter. A
 * scanner doesn't wait until the app has heard of the last code, so this runs where the page is drawn.
 * On a phone its source is sent there: it can use nothing from outside itself.
 */
function tellTyping(inputs: string, field: string, tell: (typing: Typing) => void): void {
  const on = (type: string, hear: (input: HTMLInputElement, event: Event) => void) =>
    document.addEventListener(type, event => (event.target as Element).matches(inputs) && hear(event.target as HTMLInputElement, event), true)

  on('input', ({ value }) => tell({ field, text: value, isEnded: false }))
  on('keyup', (input, event) => {
    if ((event as KeyboardEvent).key !== 'Enter')
      return
    // The platform would take the focus away.
    event.stopImmediatePropagation()
    const text = input.value
    input.value = ''
    input.dispatchEvent(new Event('input'))
    tell({ field, text, isEnded: true })
  })
}

/**
 * A tap beside the text fields leaves the focus in the box of the class `awaits-codes`, or brings it
 * back there, and lowers the system's keyboard. The next code replaces one that is still there. It runs
 * where the page is drawn, like `tellTyping`.
 */
function keepFocusIn(boxes: string, otherFields: string): void {
  // Android raises its keyboard only if the field wants one by the end of the tap. On a slow scanner, the
  // app itself would set `inputMode` too late.
  document.addEventListener('touchstart', ({ target }) => {
    if ((target as Element).matches(boxes))
      (target as HTMLInputElement).inputMode = 'text'
  }, true)
  document.addEventListener('mousedown', (tap) => {
    const box = document.querySelector<HTMLInputElement>(boxes)
    if (!box || (tap.target as Element).closest(otherFields))
      return
    tap.preventDefault()
    if (document.activeElement === box && box.inputMode === 'none')
      return
    (document.activeElement as HTMLElement | null)?.blur()
    box.inputMode = 'none'
    box.focus()
  }, true)
  document.addEventListener('keyup', ({ key, target }) => {
    if (key === 'Enter' && (target as Element).matches(boxes))
      (target as HTMLInputElement).select()
  }, true)
}

const CODE_INPUTS = '.for-codes input'
const READY_INPUTS = '.awaits-codes input'
const FIELDS = 'input, textarea'

const listeners = new Set<Listener>()
const tellAll: Listener = typing => [...listeners].some(hear => hear(typing))

/** Whether the view that draws this page is new to the set, and adds it. The web build has one view for all pages. */
function isNew(views: WeakSet<object>, page: PageWithWindow | undefined): boolean {
  let view: object | undefined = page
  // #ifdef H5
  view = document
  // #endif
  if (!view || views.has(view))
    return false
  views.add(view)
  return true
}

const watched = new WeakSet<object>()
const ready = new WeakSet<object>()

/** From now on, codes reach the box of the class `awaits-codes` whatever is tapped beside it. */
export function keepBoxReady(page: PageWithWindow | undefined): void {
  if (!isNew(ready, page))
    return
  // #ifdef APP-PLUS
  page?.$getAppWebview?.().evalJS(`(${keepFocusIn})('${READY_INPUTS}', '${FIELDS}')`)
  // #endif
  // #ifdef H5
  // Here a real keyboard types into the app's own number fields too, so a tap on one may take the focus.
  keepFocusIn(READY_INPUTS, `${FIELDS}, [role=textbox]:not([aria-disabled=true])`)
  // #endif
}

// #ifdef APP-PLUS
const MESSAGE = 'scannerTyping'
const TELL = `function (typing) { plus.webview.postMessageToUniNView({ type: '${MESSAGE}', args: typing }, '__uniapp__service') }`

/** Many scanners press no keys, but write into the focused field as an input method does: so a page without any gets one, out of sight. */
const FIELD_SCRIPT = `(function () {
  var box = document.getElementById('${MESSAGE}')
  if (!box) {
    box = document.createElement('div')
    box.id = '${MESSAGE}'
    box.className = 'for-codes awaits-codes'
    box.setAttribute('aria-hidden', 'true')
    box.style.cssText = 'position:fixed;top:0;left:0;width:1px;height:1px;overflow:hidden;opacity:0;pointer-events:none'
    box.innerHTML = '<input inputmode="none" autocomplete="off">'
    document.body.appendChild(box)
  }
  box.firstChild.focus()
})()`

interface ViewMessage { data?: { type?: string, args: Typing } }

let isSubscribed = false

function subscribe(): void {
  if (isSubscribed)
    return
  isSubscribed = true
  const { globalEvent } = plus as unknown as { globalEvent: { addEventListener: (name: string, hear: (message: ViewMessage) => void) => void } }
  globalEvent.addEventListener('plusMessage', ({ data }) => data?.type === MESSAGE && tellAll(data.args))
}
// #endif

function watchTyping(page: PageWithWindow | undefined, field: string): void {
  if (!isNew(watched, page))
    return
  // #ifdef APP-PLUS
  subscribe()
  page?.$getAppWebview?.().evalJS(`(${tellTyping})('${CODE_INPUTS}', '${field}', ${TELL})`)
  // #endif
  // #ifdef H5
  tellTyping(CODE_INPUTS, field, tellAll)
  tellLooseKeys()
  // #endif
}

/** Passes on what is typed into a page's code box, and on pages that cover it (`hearAbove`). Answers the operation that stops it. */
export function onTyping(page: PageWithWindow | undefined, listener: Listener): () => void {
  watchTyping(page, BOX)
  listeners.add(listener)
  return () => listeners.delete(listener)
}

// #ifdef H5
/** Passes on codes that are typed outside any field, as a browser allows. Keys that the app's number keyboard takes don't get here. */
function tellLooseKeys(): void {
  let text = ''
  let isEntering = false
  window.addEventListener('keypress', ({ key, target }) => {
    isEntering = key === 'Enter'
    if (!isEntering && !isTextField(target))
      text = tellAll({ field: 'keys', text: text + key, isEnded: false }) ? text + key : ''
  }, true)
  // Also for an Enter that went down in the box: a dialog may have covered that before the key came up.
  window.addEventListener('keyup', ({ key, target }) => {
    if (key !== 'Enter' || !isEntering)
      return
    isEntering = false
    if (!isTextField(target))
      tellAll({ field: 'keys', text, isEnded: true })
    text = ''
  }, true)
}
// #endif

/** Lets keys and scanners type into a page. Android does so when a page opens, but not when the one above it closes. */
export function takeKeys(page: PageWithWindow | undefined): void {
  // #ifdef APP-PLUS
  if (!isIOS())
    page?.$getAppWebview?.().evalJS(`plus.android.invoke(plus.android.currentWebview(), 'requestFocus')`)
  // #endif
}

let covers = 0

/** For a page that covers a code box, and has no field of its own: what a scanner types there is passed on too. */
export function hearAbove(cover: PageWithWindow): void {
  // #ifdef APP-PLUS
  takeKeys(cover)
  cover.$getAppWebview?.().evalJS(FIELD_SCRIPT)
  watchTyping(cover, `above ${++covers}`)
  keepBoxReady(cover)
  // #endif
}
