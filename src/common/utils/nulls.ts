/** `unitType` is a number in the app, but may come as text. */
const asNumber = (name: string, field: unknown) => name === 'unitType' && typeof field === 'string' && field ? Number(field) : field

/** Leaves out all fields that are null, at any depth. A null in a list stays, so that the other entries keep their places. */
export function withoutNulls<T>(value: T): T {
  if (Array.isArray(value))
    return value.map(withoutNulls) as T
  if (typeof value !== 'object' || value === null)
    return value
  const fields = Object.entries(value).filter(([, field]) => field !== null)
  return Object.fromEntries(fields.map(([name, field]) => [name, withoutNulls(asNumber(name, field))])) as T
}
