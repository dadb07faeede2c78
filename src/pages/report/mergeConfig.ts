interface Merging<Entry> {
  key?: keyof Entry
  /** Leaves out what is switched off. */
  filterDisabled?: boolean
  /** Leaves out saved entries that the page doesn't know. */
  filterRemoteDiff?: boolean
}

/** Lays what a user has saved over a page's own list: his order first, then what he hasn't seen yet. */
export function mergeConfig<Entry extends object>(local: Entry[], remote: Partial<Entry>[], merging: Merging<Entry> = {}): Entry[] {
  const { key = 'code' as keyof Entry, filterDisabled, filterRemoteDiff } = merging
  const sameAs = (one: Partial<Entry>) => (other: Partial<Entry>) => String(one[key]) === String(other[key])

  const saved = remote.flatMap((entry) => {
    const known = local.find(sameAs(entry))
    return known || !filterRemoteDiff ? [{ ...known, ...entry } as Entry] : []
  })
  const unseen = local.filter(entry => !remote.some(sameAs(entry))).map(entry => ({ ...entry }))
  return [...saved, ...unseen].filter(entry => !filterDisabled || !isDisabled(entry))
}

/** Whether an entry is switched off, which is saved as true, 1 or "1". */
export function isDisabled(entry: object): boolean {
  return Number((entry as { disabled?: unknown }).disabled) === 1
}
