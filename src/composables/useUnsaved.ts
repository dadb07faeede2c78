import { useWayOut } from './useWayOut'
import { useWrite } from './useWrite'

/**
 * A form that nothing keeps: its ways out, and its `write`. Who goes back from what the server may lack is
 * asked. The form says what it holds, and by `settle` that the server knows all of it.
 */
export function useUnsaved(content: () => unknown) {
  const way = useWayOut()
  const written = () => JSON.stringify(content())
  const { isUnsaved, ...writing } = useWrite(written)
  let known = written()

  return {
    ...way,
    ...writing,
    /** Without a question: all is saved. */
    close: way.back,
    back: way.backFrom(() => isUnsaved(written() !== known)),
    settle() {
      known = written()
    },
  }
}
