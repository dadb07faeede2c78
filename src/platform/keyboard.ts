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

/**
 * Passes the keys of a real keyboard to `press`, which tells whether it has used the key. Each comes with the
 * time at which it was pressed, since a busy page gets it later. Only the web build has such keys.
 * Returns a function that stops it.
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
