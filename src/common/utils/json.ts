/**
 * Reads a JSON text that came inside something else: a record, an address. A broken one gives
 * nothing, so that one bad record doesn't blank the list it stands in.
 */
export function readJson<T>(text?: string | null): T | undefined {
  if (!text)
    return undefined
  try {
    return JSON.parse(text) ?? undefined
  }
  catch {
    console.warn('Broken JSON:', text)
    return undefined
  }
}
