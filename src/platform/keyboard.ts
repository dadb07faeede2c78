/** Makes room for the app's own keyboard, or for a sheet: a text field may still have the focus. */
export function hideSystemKeyboard(): void {
  // #ifdef APP-PLUS
  uni.hideKeyboard()
  // #endif
  // #ifdef H5
  if (isTextField(document.activeElement))
    (document.activeElement as HTMLElement).blur()
  // #endif
}

/** Whether the app's own keyboard also takes the keys of a real one. While a text field has the focus, they go to that field instead. */
export function hearsHardwareKeys(): boolean {
  // #ifdef H5
  return true
  // #endif

  return false
}

/** The name by which `onHardwareKey` passes on Ctrl+A. */
export const SELECT_ALL = 'select all'

/**
 * Passes the keys of a real keyboard to `press`, which tells whether it has used the key. Each comes with the
 * time at which it was pressed, since a busy page gets it later. `goOn` goes to the next field, if there is one.
 * Only the web build has such keys. Returns a function that stops it.
 */
export function onHardwareKey(press: (key: string, at: number, goOn: () => boolean) => boolean): () => void {
  // #ifdef H5
  const listen = (event: KeyboardEvent) => {
    const { key, ctrlKey, metaKey, altKey } = event
    const isAll = (ctrlKey || metaKey) && key.toLowerCase() === 'a'
    const isCommand = !isAll && (ctrlKey || metaKey || altKey)
    if (!isCommand && !isTextField(event.target) && press(isAll ? SELECT_ALL : key, event.timeStamp, () => goOn(event.shiftKey)))
      event.preventDefault()
  }
  window.addEventListener('keydown', listen)
  return () => window.removeEventListener('keydown', listen)
  // #endif

  return () => {}
}

/**
 * With an input method, Enter also ends a word, such as Latin letters between Chinese ones. When that key comes up, the
 * platform would take it for the end of the entry: the field would lose the focus, and a dialog would save half a name.
 */
export function leaveWordsToInputMethod(): void {
  // #ifdef H5
  let isForInputMethod = false
  // What an input method takes has this code, in Safari also the key that has just ended the word. On Android, the key that sends a search has its own.
  addEventListener('keydown', ({ keyCode }) => isForInputMethod = keyCode === 229, true)
  // The boxes for codes hear of the key before the body does: a scanner's Enter always ends a code.
  document.body.addEventListener('keyup', (event) => {
    if (isForInputMethod && event.key === 'Enter')
      event.stopPropagation()
  }, true)
  // #endif
}

// #ifdef H5
/** What Tab reaches. Fields that open a picker, and in Safari disabled ones, have a `tabindex` of -1. */
const FIELDS = 'input:enabled:not([tabindex]), textarea:enabled:not([tabindex]), [role=textbox]:not([aria-disabled=true])'

/**
 * Goes from the number field that is typed into to the next field of its page or sheet, and tells whether there is
 * one. The browser itself would pass over the app's own fields, and a price would end up in the remarks.
 */
function goOn(isBack: boolean): boolean {
  const field = document.querySelector<HTMLElement>('.typing[role=textbox]')
  const fields = [...field?.closest('.pub-popup, .pub-modal, .pub-page')?.querySelectorAll<HTMLElement>(FIELDS) ?? []]
    .filter(({ offsetParent }) => offsetParent)
  const next = fields[fields.indexOf(field!) + (isBack ? -1 : 1)]
  // The number keyboard brings into sight only what it covers itself, and nothing in a sheet. Upwards, the field may lie under the page's head.
  if (isBack || next?.closest('.pub-popup'))
    next?.scrollIntoView({ block: 'center' })
  next?.focus()
  // Opens a number field. At one for text, the page lowers its keyboard.
  next?.click()
  return Boolean(next)
}

export function isTextField(target: EventTarget | null): boolean {
  return target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement
}
// #endif
