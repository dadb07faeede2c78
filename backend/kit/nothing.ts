/** The names of all fields that records of one kind have, each with the fields of the records inside it. */
export type Fields = Map<string, Fields>

const isRecord = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null && !Array.isArray(value)

export function fieldsOf(values: unknown[]): Fields {
  const records = values.flat().filter(isRecord)
  const names = new Set(records.flatMap(Object.keys))
  return new Map([...names].map(name => [name, fieldsOf(records.map(record => record[name]))]))
}

/** Writes null wherever a record has nothing: also for an empty list, and for a field that only other records of its kind have. */
export function withNulls(value: unknown, fields: Fields): unknown {
  if (Array.isArray(value))
    return value.map(entry => withNulls(entry, fields))
  if (!isRecord(value))
    return value ?? null
  return Object.fromEntries([...fields].map(([name, inner]) => {
    const field = value[name]
    return [name, Array.isArray(field) && !field.length ? null : withNulls(field, inner)]
  }))
}

/** Reads null as undefined. The field itself stays, so that a save with it empties what was stored. */
export function withoutNulls(value: unknown): unknown {
  if (Array.isArray(value))
    return value.map(withoutNulls)
  return isRecord(value) ? Object.fromEntries(Object.entries(value).map(([name, field]) => [name, withoutNulls(field)])) : value ?? undefined
}
