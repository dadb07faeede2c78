const keys = new Set<string>()

/**
 * Names a storage key under which one page leaves something for the next. Each tab of a browser has its own record there, also
 * when it is loaded anew: the other's would be another customer's bill. A phone has no tabs, and keeps all in one place.
 */
export function ofTab<Key extends string>(key: Key): Key {
  // #ifdef H5
  keys.add(key)
  // #endif
  return key
}

/** Takes a key as it is stored: with the company and the user before it. */
export const isOfTab = (stored: string) => keys.has(stored.replace(/^_[^_]*_[^_]*_/, ''))

/** What one tab has for itself. It outlasts a reload, and ends with the tab. Some web views have none. */
export const tabStorage = {
  read: (stored: string) => JSON.parse(sessionStorage?.getItem(stored) ?? 'null'),
  /** If it is full, nothing stays there under this key: least of all the old record. */
  write(stored: string, record: unknown) {
    sessionStorage?.removeItem(stored)
    try {
      sessionStorage?.setItem(stored, JSON.stringify(record))
    }
    catch (failure) {
      console.warn('tab storage', stored, failure)
    }
  },
}
