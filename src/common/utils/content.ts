const isRecord = (value: unknown): value is object => typeof value === 'object' && value !== null

/** What is left empty is as good as missing, and so is an unset switch. */
const asText = (value: unknown) => value === false ? '' : String(value ?? '')

/** The order of the fields, and the many ways to leave something empty, make no difference. */
function written(value: unknown): string {
  if (Array.isArray(value))
    return value.length ? `[${value.map(written)}]` : ''
  if (!isRecord(value))
    return asText(value) && JSON.stringify(asText(value))
  const fields = Object.entries(value).map(([name, field]) => [name, written(field)]).filter(([, text]) => text)
  return fields.length ? `{${fields.map(field => field.join(':')).sort()}}` : ''
}

/** Texts in fields with such names are figures. If a name is missing here, the only harm is that 5.00 and 5 count as different. */
const FIGURES = /amount|price|quantity|cost|rate|freight|balance|money/i

/** An id of 19 digits would lose some as a number. */
const SAFE = /^-?\d{1,15}(?:\.\d+)?$/

function asFigure(value: unknown): string {
  const text = asText(value)
  return SAFE.test(text) ? String(Number(text)) : text
}

/** The server lists payments in an order of its own. */
const isPayment = (entry: unknown) => isRecord(entry) && 'paymentAmount' in entry

/**
 * Whether the server has what was sent, whatever else it has. It may write a figure in its own way: 5.00 is
 * 5. But a phone number without its 0 is another one.
 */
export function isAsSent(stored: unknown, sent: unknown, name = ''): boolean {
  if (Array.isArray(sent) && sent.length) {
    const left = Array.isArray(stored) ? [...stored] : []
    return left.length === sent.length && sent.every((entry) => {
      const place = isPayment(entry) ? left.findIndex(other => isAsSent(other, entry, name)) : isAsSent(left[0], entry, name) ? 0 : -1
      return place >= 0 && left.splice(place, 1)
    })
  }
  if (!written(sent))
    return !written(stored)
  if (isRecord(sent))
    return Object.entries(sent).every(([field, value]) => isAsSent((stored as Record<string, unknown> | null | undefined)?.[field], value, field))
  const isFigure = FIGURES.test(name) || typeof stored === 'number' || typeof sent === 'number'
  return isFigure ? asFigure(stored) === asFigure(sent) : asText(stored) === asText(sent)
}

/** A fingerprint of a value, by which a page sees whether anything has changed. Here "1.50" and "1.5" differ: they may be remarks. */
export function contentOf(value: unknown): string {
  const text = written(value)
  // Two sums of 32 bits that mix each letter in with other factors.
  let [first, second] = [0xDEADBEEF, 0x41C6CE57]
  for (let index = 0; index < text.length; index++) {
    const code = text.charCodeAt(index)
    first = Math.imul(first ^ code, 2654435761)
    second = Math.imul(second ^ code, 1597334677)
  }
  return [text.length, first >>> 0, second >>> 0].map(part => part.toString(36)).join('.')
}
