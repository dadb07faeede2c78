/** The tabs of a browser share one storage. `written` gets the key that another tab has changed, or null when it has cleared all keys. */
export function onOtherTabWrite(written: (key: string | null) => void): void {
  // #ifdef H5
  addEventListener('storage', ({ key }) => written(key))
  // #endif
}
