/** The names of all fields that records of one kind have, each with those of the records that it holds. */
export type Fields = Map<string, Fields>

const isRecord = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null && !Array.isArray(value)

export function fieldsOf(values: unknown[]): Fields {
  const records = values.flat().filter(isRecord)
  const names = new Set(records.flatMap(Object.keys))
  return new Map([...names].map(name => [name, fieldsOf(records.map(record => record[name]))]))
}

/** Where a record has nothing, also an empty list or a field that only others of its kind have, stands null. */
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

/** What a caller has left empty, or written as null, is the same. It still takes the place of what was there. */
export function withoutNulls(value: unknown): unknown {
  if (Array.isArray(value))
    return value.map(withoutNulls)
  return isRecord(value) ? Object.fromEntries(Object.entries(value).map(([name, field]) => [name, withoutNulls(field)])) : value ?? undefined
}
