import { cloneDeep } from 'es-toolkit'
import { onBeforeUnmount } from 'vue'
import { messageOnTop } from '@/common/utils/plugin'

/**
 * An action that the server may refuse with a warning. "仍然执行" on that very warning repeats the
 * call exactly as it was sent, with `ignoreError` true.
 */
export function useResend<Args extends unknown[]>(send: (ignoreError: boolean, ...args: Args) => Promise<unknown>) {
  let forget = () => {}

  function run(ignoreError: boolean, args: Args): Promise<void> {
    forget()
    return send(ignoreError, ...cloneDeep(args)).then(() => {}, failure => offerAgain(failure, args))
  }

  /** The request layer has shown the failure already; here it is only remembered. */
  function offerAgain(failure: unknown, args: Args) {
    const again = () => {
      if (messageOnTop()?.answer !== failure)
        return
      forget()
      run(true, args)
    }
    uni.$on('onConfirm', again)
    forget = () => {
      uni.$off('onConfirm', again)
      forget = () => {}
    }
  }

  onBeforeUnmount(() => forget())

  return (...args: Args) => run(false, cloneDeep(args))
}
