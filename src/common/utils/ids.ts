export function idsOf<Id>(records: { id: Id }[] = []): Id[] {
  return records.map(({ id }) => id)
}

/** For a request that leaves out what isn't chosen. */
export function idsIfAny<Id = string>(records: { id: unknown }[]): Id[] | undefined {
  return records.length ? idsOf(records) as Id[] : undefined
}
