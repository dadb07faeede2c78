function textOf(value: unknown, ignored: ReadonlySet<string>): string {
  if (Array.isArray(value))
    return `[${value.map(entry => textOf(entry, ignored))}]`
  if (typeof value !== 'object' || value === null)
    return value === undefined || value === null || value === '' ? '' : JSON.stringify(String(value))
  const fields = Object.entries(value).filter(([name]) => !ignored.has(name)).map(([name, field]) => [name, textOf(field, ignored)])
  return `{${fields.filter(([, text]) => text && text !== '[]').map(field => field.join(':')).sort()}}`
}

/**
 * A short text by which content is known again later, without being kept. What is empty, the order of
 * fields, and whether a figure stands there as text make no difference.
 */
export function fingerprint(content: unknown, ignored: readonly string[] = []): string {
  const text = textOf(content, new Set(ignored))
  // Two sums of 32 bits that mix each letter in with other factors.
  let [first, second] = [0xDEADBEEF, 0x41C6CE57]
  for (let index = 0; index < text.length; index++) {
    const code = text.charCodeAt(index)
    first = Math.imul(first ^ code, 2654435761)
    second = Math.imul(second ^ code, 1597334677)
  }
  return [text.length, first >>> 0, second >>> 0].map(part => part.toString(36)).join('.')
}
