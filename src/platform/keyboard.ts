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

/** Whether the app's own keyboard also takes the keys of a real one. A text field with the focus would keep them from it. */
export function hearsHardwareKeys(): boolean {
  // #ifdef H5
  return true
  // #endif

  return false
}

/**
 * Passes on the keys of a real keyboard, which only the web build has, each with the time at which it
 * was pressed: a busy page hears of it later. `press` tells whether it has taken the key. Answers the
 * operation that stops it.
 */
export function onHardwareKey(press: (key: string, at: number) => boolean): () => void {
  // #ifdef H5
  const listen = (event: KeyboardEvent) => {
    const isCommand = event.ctrlKey || event.metaKey || event.altKey
    if (!isCommand && !isTextField(event.target) && press(event.key, event.timeStamp))
      event.preventDefault()
  }
  window.addEventListener('keydown', listen)
  return () => window.removeEventListener('keydown', listen)
  // #endif

  return () => {}
}

// #ifdef H5
export function isTextField(target: EventTarget | null): boolean {
  return target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement
}
// #endif
