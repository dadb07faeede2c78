/* Functions that the app and its libraries call, but that the script engines of older phones and scanners lack. */

type Test<T> = (item: T, index: number, items: T[]) => unknown

function supply(owner: object, members: Record<string, unknown>): void {
  for (const [name, value] of Object.entries(members)) {
    if (!(name in owner))
      Object.defineProperty(owner, name, { value, writable: true, configurable: true })
  }
}

function hasOwn(owner: object, key: PropertyKey): boolean {
  return Object.prototype.hasOwnProperty.call(owner, key)
}

function at<T>(this: ArrayLike<T>, index: number): T | undefined {
  const position = Math.trunc(index) || 0
  return this[position < 0 ? this.length + position : position]
}

function findLastIndex<T>(this: T[], test: Test<T>): number {
  let index = this.length - 1
  while (index >= 0 && !test(this[index], index, this))
    index--
  return index
}

function findLast<T>(this: T[], test: Test<T>): T | undefined {
  return this[(findLastIndex<T>).call(this, test)]
}

function replaceAll(this: string, search: string | RegExp, replacement: string): string {
  const pattern = search instanceof RegExp ? search : new RegExp(String(search).replace(/[$()*+.?[\\\]^{|}]/g, '\\$&'), 'g')
  return this.replace(pattern, replacement)
}

const ofLists = { at, findLast, findLastIndex }

supply(Object, { hasOwn })
supply(Array.prototype, ofLists)
supply(String.prototype, { at, replaceAll })
// #ifdef APP-PLUS
// On a phone, lists that come from the framework (pages, answers, stored records) are made by another `Array`.
supply(Object.getPrototypeOf(getCurrentPages()), ofLists)
// #endif
