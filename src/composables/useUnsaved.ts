import { useWayOut } from './useWayOut'
import { useWrite } from './useWrite'

/**
 * For a form whose content is kept nowhere else: its ways out, and its `write`. Going back asks the user first,
 * if the server may lack something. The form calls `settle` when the server has all that it holds.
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
