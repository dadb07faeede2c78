/** The tabs of a browser share one storage: tells when another tab has written to it. */
export function onOtherTabWrite(written: () => void): void {
  // #ifdef H5
  addEventListener('storage', written)
  // #endif
}
