interface Requests<Value> {
  read: () => Promise<Value>
  send: (value: Value) => Promise<unknown>
}

/**
 * A field of a form that has a request of its own, sent only when the server has another value. After a
 * lost answer nobody knows which it has: then it is read first.
 */
export function sentApart<Value>(stored: Value | undefined) {
  return {
    /** As it has just been read. */
    know(value: Value) {
      stored = value
    },
    async save(value: Value, { read, send }: Requests<Value>) {
      stored ??= await read()
      if (stored === value)
        return
      stored = undefined
      await send(value)
      stored = value
    },
  }
}
