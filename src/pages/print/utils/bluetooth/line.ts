import { PRINT_FAILED, PrintFailure } from '../failure'

const LONGEST_SILENCE = 10_000

/** One connection. Its calls end when it drops, or after a long silence: some are never answered, and not every drop is reported. */
export function createLine() {
  let isDropped = false
  let breakOff = () => {}

  function drop() {
    isDropped = true
    breakOff()
  }

  function whileUp<T>(call: () => Promise<T>): Promise<T> {
    const silence = setTimeout(drop, LONGEST_SILENCE)
    return new Promise<T>((resolve, reject) => {
      breakOff = () => reject(new PrintFailure(PRINT_FAILED))
      if (isDropped)
        breakOff()
      else
        call().then(resolve, reject)
    }).finally(() => clearTimeout(silence))
  }

  return { drop, whileUp }
}
