/** The tabs of a browser share one storage: tells what another tab has written, or nothing when it has cleared all. */
export function onOtherTabWrite(written: (key: string | null) => void): void {
  // #ifdef H5
  addEventListener('storage', ({ key }) => written(key))
  // #endif
}
