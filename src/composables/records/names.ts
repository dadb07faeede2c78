/** The entries of a list that the server has joined by commas. */
export function namesIn(joined?: string | null): string[] {
  return (joined ?? '').split(',').filter(Boolean)
}

/** The entries of a list joined by commas, as labels for a `record-card`. */
export function tagsOf(joined?: string | null) {
  return namesIn(joined).map(text => ({ text, color: 'var(--accent)' }))
}
