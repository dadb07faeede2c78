/** The script engines of older phones and scanners lack it. */
function at<T>(this: ArrayLike<T>, index: number): T | undefined {
  const position = Math.trunc(index) || 0
  return this[position < 0 ? this.length + position : position]
}

for (const kind of [Array, String]) {
  if (!('at' in kind.prototype))
    Object.defineProperty(kind.prototype, 'at', { value: at, writable: true, configurable: true })
}
