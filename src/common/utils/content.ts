const FIGURE = /^-?\d{1,15}(?:\.\d+)?$/

/** As the user reads it: what is left empty is as good as missing, and so are 0 and false. An id of 19 digits stays text, since a number would lose some. */
function plain(value: unknown): string {
  const text = String(value ?? '')
  const figure = FIGURE.test(text) ? String(Number(text)) : text
  return figure === '0' || figure === 'false' ? '' : figure
}

const isFilled = (text: string) => !['', '[]', '{}'].includes(text)

/** What a record says, as one text. The order of its fields, figures as text and the many ways to leave something empty make no difference. */
export function contentOf(value: unknown): string {
  if (Array.isArray(value))
    return `[${value.map(contentOf)}]`
  if (typeof value !== 'object' || value === null)
    return plain(value) && JSON.stringify(plain(value))
  const fields = Object.entries(value).map(([name, field]) => [name, contentOf(field)])
  return `{${fields.filter(([, text]) => isFilled(text)).map(field => field.join(':')).sort()}}`
}

/** Whether `whole` has all that `part` says, whatever else it has. */
export function holds(whole: unknown, part: unknown): boolean {
  if (Array.isArray(part)) {
    const entries = Array.isArray(whole) ? whole : []
    return entries.length === part.length && part.every((entry, index) => holds(entries[index], entry))
  }
  if (typeof part !== 'object' || part === null)
    return isFilled(contentOf(part)) ? contentOf(whole) === contentOf(part) : !isFilled(contentOf(whole))
  return Object.entries(part).every(([field, value]) => holds((whole as Record<string, unknown> | null | undefined)?.[field], value))
}

/** A short text by which content is known again later, without being kept. */
export function fingerprint(value: unknown): string {
  const text = contentOf(value)
  // Two sums of 32 bits that mix each letter in with other factors.
  let [first, second] = [0xDEADBEEF, 0x41C6CE57]
  for (let index = 0; index < text.length; index++) {
    const code = text.charCodeAt(index)
    first = Math.imul(first ^ code, 2654435761)
    second = Math.imul(second ^ code, 1597334677)
  }
  return [text.length, first >>> 0, second >>> 0].map(part => part.toString(36)).join('.')
}
