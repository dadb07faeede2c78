interface Requests<Value> {
  read: () => Promise<Value>
  send: (value: Value) => Promise<unknown>
}

/**
 * For a field of a form that is saved by a request of its own, and only when the server has another value.
 * If that request fails, the next save first reads which value the server has.
 */
export function sentApart<Value>(stored: Value | undefined) {
  return {
    /** Takes the value that the page has just read from the server. */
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
