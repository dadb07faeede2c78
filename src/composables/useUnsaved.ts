import { useWayOut } from './useWayOut'

/**
 * The ways out of a form that nothing keeps: who goes back from what he has changed is asked. The
 * form says what it holds, and by `settle` that the server knows all of it.
 */
export function useUnsaved(content: () => unknown) {
  const way = useWayOut()
  const written = () => JSON.stringify(content())
  let known = written()

  return {
    ...way,
    back: way.backFrom(() => written() !== known),
    settle() {
      known = written()
    },
  }
}
