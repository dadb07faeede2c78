/**
 * Marks the page on top. In a browser the mark belongs to this tab alone, outlasts a reload, and passes to a page that
 * takes this one's place. A phone loads no page anew, and has no marks.
 */
export function markPage(mark: string): void {
  // #ifdef H5
  history.replaceState({ ...history.state, mark }, '')
  // #endif
}

/** The mark of the page on top. */
export function pageMark(): string | undefined {
  // #ifdef H5
  return history.state?.mark
  // #endif

  return undefined
}
