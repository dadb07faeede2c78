/** For a keyboard of the app's own, while a text field may still have the focus. */
export function hideSystemKeyboard(): void {
  // #ifdef APP-PLUS
  uni.hideKeyboard()
  // #endif
}

/**
 * Passes on the keys of a real keyboard, which only the web build has. `press` tells whether it
 * has taken the key. Answers the operation that stops it.
 */
export function onHardwareKey(press: (key: string) => boolean): () => void {
  // #ifdef H5
  const listen = (event: KeyboardEvent) => {
    const isCommand = event.ctrlKey || event.metaKey || event.altKey
    if (!isCommand && !isTextField(event.target) && press(event.key))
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
