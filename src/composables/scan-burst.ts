/** No hand types so many keys with so few milliseconds between them. */
const SHORTEST = 8
const LONGEST_GAP = 80

/** Tells a code from a typed number, where a scanner sends its keys as a keyboard does. */
export function watchForScans<State>() {
  let burst: { code: string, before: State, at: number } | undefined

  /** Takes every key, with its time and what was typed before it. For the Enter or Tab that ends a code it answers the code, and what was typed before that. */
  return (key: string, at: number, state: State) => {
    const running = burst && at - burst.at <= LONGEST_GAP ? burst : undefined
    if (key === 'Enter' || key === 'Tab') {
      burst = undefined
      return running && running.code.length >= SHORTEST ? running : undefined
    }
    if (key.length === 1)
      burst = { code: (running?.code ?? '') + key, before: running ? running.before : state, at }
  }
}
