export function idsOf<Id>(records: { id: Id }[] = []): Id[] {
  return records.map(({ id }) => id)
}

/** Nothing for an empty list: a request then leaves the field out. */
export function idsIfAny<Id = string>(records: { id: unknown }[]): Id[] | undefined {
  return records.length ? idsOf(records) as Id[] : undefined
}

let drawn = 0

/** An id made on the phone, never twice, also after a restart. All digits, like the server's own ids: it may be sent to the server. */
export const localId = () => `${Date.now()}${++drawn}`
