export function idsOf<Id>(records: { id: Id }[] = []): Id[] {
  return records.map(({ id }) => id)
}

/** For a request that leaves out what isn't chosen. */
export function idsIfAny<Id = string>(records: { id: unknown }[]): Id[] | undefined {
  return records.length ? idsOf(records) as Id[] : undefined
}

let drawn = 0

/** For what only this phone tells apart, also after a restart. A server that hears of it takes it for one of its own: digits alone. */
export const localId = () => `${Date.now()}${++drawn}`
