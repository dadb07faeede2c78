interface Keyboard {
  close: () => void
}

/** Closes the on-screen keyboard of the page in front, when it has one. */
export function closePageKeyboard(): void {
  const page = getCurrentPages().at(-1) as { digitalKeyboardRef?: Keyboard } | undefined
  page?.digitalKeyboardRef?.close()
}
