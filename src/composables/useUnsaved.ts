import type { Write } from './useWrite'
import { useWayOut } from './useWayOut'
import { useWrite } from './useWrite'

/**
 * A form that nothing keeps: its ways out, and its `write`. Who goes back from what the server may lack is
 * asked. The form says what it holds, and by `settle` that the server knows all of it.
 */
export function useUnsaved(content: () => unknown) {
  const way = useWayOut()
  const { write, isMissing, ...mask } = useWrite()
  const written = () => JSON.stringify(content())
  let known = written()
  /** By the last try. */
  let sent: string | undefined

  return {
    ...way,
    ...mask,
    /** Without a question: all is saved. */
    close: way.back,
    back: way.backFrom(() => written() !== known && (written() !== sent || isMissing())),
    settle() {
      known = written()
    },
    write<Answer, Found = Answer>(sending: Write<Answer, Found>) {
      sent = written()
      return write(sending)
    },
  }
}
