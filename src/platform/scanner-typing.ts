// #ifdef H5
import { isTextField, onHardwareKey } from './keyboard'
// #endif

/** A page as `getCurrentPages` lists it; only phones give it a window of its own. */
type PageWithWindow = Pick<Page.PageInstance, '$getAppWebview'>

/** Told in place of a text. */
export const ENTER = '\n'

type Listener = (typed: string) => void

// #ifdef APP-PLUS
const MESSAGE = 'strayTyping'

/**
 * Runs in a page's web view. Many scanners send no keys, but write into the focused field as an
 * input method does: so there is a field, out of sight and without the system's keyboard. It is
 * none of the platform's, which would take the focus only after its page has come into sight, and
 * tell the last letters too late when the page closes. Enter counts on its way up, as in those.
 */
const FIELD_SCRIPT = `(function () {
  var field = document.getElementById('${MESSAGE}')
  if (field) return field.focus()
  var told = 0
  function tell(typed) {
    plus.webview.postMessageToUniNView({ type: '${MESSAGE}', args: { typed: typed } }, '__uniapp__service')
  }
  field = document.createElement('input')
  field.id = '${MESSAGE}'
  field.setAttribute('inputmode', 'none')
  field.setAttribute('autocomplete', 'off')
  field.setAttribute('aria-hidden', 'true')
  field.style.cssText = 'position:fixed;top:0;left:0;width:1px;height:1px;padding:0;border:0;opacity:0;pointer-events:none'
  field.addEventListener('input', function () {
    tell(field.value.slice(told))
    told = field.value.length
  })
  field.addEventListener('keyup', function (event) {
    if (event.key === 'Enter') tell(${JSON.stringify(ENTER)})
  })
  document.addEventListener('mousedown', function (tap) {
    tap.preventDefault()
    field.focus()
  }, true)
  document.body.appendChild(field)
  field.focus()
})()`

/** A listener that is added so late runs behind the one with which the platform confirms the text. */
const EMPTYING_SCRIPT = `(function () {
  if (window.emptiesAtEnter) return
  window.emptiesAtEnter = true
  document.addEventListener('keyup', function (event) {
    var field = event.target
    if (event.key !== 'Enter' || !field.closest('.empties-at-enter')) return
    field.addEventListener('keyup', function () {
      field.value = ''
      field.dispatchEvent(new Event('input'))
    }, { once: true })
  }, true)
})()`

interface ViewMessage { data?: { type?: string, args: { typed: string } } }

const listeners = new Set<Listener>()
let isSubscribed = false

function onPhone(listener: Listener): () => void {
  if (!isSubscribed) {
    const { globalEvent } = plus as unknown as { globalEvent: { addEventListener: (name: string, hear: (message: ViewMessage) => void) => void } }
    globalEvent.addEventListener('plusMessage', ({ data }) => data?.type === MESSAGE && listeners.forEach(hear => hear(data.args.typed)))
  }
  isSubscribed = true
  listeners.add(listener)
  return () => listeners.delete(listener)
}
// #endif

// #ifdef H5
function inBrowser(listener: Listener): () => void {
  const stopKeys = onHardwareKey((key) => {
    if (key.length === 1)
      listener(key)
    return false
  })
  const release = ({ key, target }: KeyboardEvent) => key === 'Enter' && !isTextField(target) && listener(ENTER)
  window.addEventListener('keyup', release)
  return () => {
    stopKeys()
    window.removeEventListener('keyup', release)
  }
}
// #endif

/** Passes on what a scanner types outside the app's text fields. Answers the operation that stops it. */
export function onStrayTyping(listener: Listener): () => void {
  // #ifdef APP-PLUS
  return onPhone(listener)
  // #endif
  // #ifdef H5

  return inBrowser(listener)
  // #endif
}

/** A phone hears such typing only on pages that were made ready for it. They must have no field of their own. */
export function catchStrayTyping(page: PageWithWindow): void {
  // #ifdef APP-PLUS
  page.$getAppWebview?.().evalJS(FIELD_SCRIPT)
  // #endif
}

/**
 * On a phone, a field that the app empties still holds its text for 100 ms and more, and keeps it
 * for good if the next code begins by then. So there the page's fields within the class
 * `empties-at-enter` do that themselves. Tells whether they will.
 */
export function emptyFieldsAtEnter(page: PageWithWindow | undefined): boolean {
  // #ifdef APP-PLUS
  page?.$getAppWebview?.().evalJS(EMPTYING_SCRIPT)
  return true
  // #endif

  return false
}

/**
 * A tap beside the text fields leaves the focus in the box of the class `awaits-codes`, or brings it
 * back there, and lowers the system's keyboard. It runs where the page is drawn, for a scanner
 * doesn't wait until the app has heard of the tap: so it can use nothing from outside itself.
 */
function keepFocusIn(boxes: string, otherFields: string): void {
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
}

const BOXES = '.awaits-codes input'
const FIELDS = 'input, textarea'
const ready = new WeakSet<object>()

/** From now on, codes reach the box of the class `awaits-codes` whatever is tapped beside it. */
export function keepBoxReady(page: PageWithWindow | undefined): void {
  let view: object | undefined = page
  // #ifdef H5
  view = document
  // #endif
  if (!view || ready.has(view))
    return
  ready.add(view)
  // #ifdef APP-PLUS
  page?.$getAppWebview?.().evalJS(`(${keepFocusIn})('${BOXES}', '${FIELDS}')`)
  // #endif
  // #ifdef H5
  // The app's own number fields hear a real keyboard too.
  keepFocusIn(BOXES, `${FIELDS}, [role=textbox]:not([aria-disabled=true])`)
  // #endif
}
