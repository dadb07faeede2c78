import type { Ref } from 'vue'
import { onReady } from '@dcloudio/uni-app'
import { delay } from 'es-toolkit'
import { onBeforeUnmount, readonly, ref } from 'vue'
import { useTypingAbove } from './useTypingAbove'

/** What is used of `pub-search`. Give it `for-codes`, so that it is always ready for the next one. */
export interface ScanBox {
  keywords: string
  show: (text: string) => void
  onFocus: () => void
}

interface Scanning<Found> {
  /** Starts at once, beside those of earlier codes. */
  find: (code: string) => Found | Promise<Found>
  /** One code after the other, in the order of scanning. The next waits for it, also for a question that it asks. */
  take: (found: Found, code: string) => unknown
  /** A page of its own on which `take` asks. Scanning goes on there, as under a dialog. */
  asksOn?: string
}

/** Fewer characters behind a failed code are a correction by hand, not the next scan. */
const SHORTEST_CODE = 4
/** The box tells its last letters up to 100 ms late. */
const BOX_LAG = 200

/** Codes from a hand-held scanner, which types them into a box faster than any answer comes. None is lost or taken twice. */
export function useScans<Found>(box: Ref<ScanBox | undefined>, { find, take, asksOn }: Scanning<Found>) {
  const waiting = ref(0)
  let queue = Promise.resolve()
  /** On a bad network several fail at once. They come back into the box one by one. */
  const failed: string[] = []
  let failedCode = ''
  let isClosed = false

  /** On a hand-held scanner; elsewhere it would only raise the soft keyboard. */
  function focus() {
    box.value?.onFocus()
  }

  /**
   * The text of the box, together with what was typed `before` or `after` it on a page above. The
   * scanner doesn't empty the box: it writes behind a code that has come back.
   */
  function codeOf(text: string, { before = '', after = '' }): string {
    const behind = text.startsWith(failedCode) ? before + text.slice(failedCode.length) + after : ''
    failedCode = ''
    return (behind.length >= SHORTEST_CODE ? behind : before + text + after).trim()
  }

  /** For codes that come from elsewhere than the box, such as the camera. One that isn't known yet keeps its place. */
  function add(scanned: string | Promise<string>) {
    const found = Promise.resolve(scanned).then(code => code ? find(code) : undefined)
    // Its failure is dealt with in its turn.
    found.catch(() => {})
    waiting.value++
    queue = queue.then(async () => {
      const code = await scanned
      try {
        const answer = await found
        if (code && !isClosed)
          await take(answer as Found, code)
      }
      catch (failure) {
        // Shown by the request layer.
        console.warn('scan', failure)
        failed.push(code)
        // Without network it fails before the box has told that it is empty: that would take the code away again.
        await delay(BOX_LAG)
      }
      finally {
        waiting.value--
        giveBack()
      }
    })
  }

  function giveBack() {
    if (!failed.length || box.value?.keywords !== '')
      return
    failedCode = failed.shift()!
    box.value.show(failedCode)
  }

  /** The code may have begun in the box. */
  async function endedAbove(after: string): Promise<string> {
    await delay(BOX_LAG)
    const text = box.value?.keywords ?? ''
    if (text)
      box.value!.show('')
    return codeOf(text, { after })
  }

  // A question covers the box, and whoever scans doesn't look at the screen.
  const above = useTypingAbove({
    isWanted: () => Boolean(box.value),
    alsoOn: asksOn,
    enter: after => add(endedAbove(after)),
  })

  /** For the box's `confirm`. */
  function scan(text: string) {
    const code = codeOf(text, { before: above.takeBegun() })
    if (code)
      add(code)
  }

  /** Once every code so far has been taken: a save waits for that. */
  async function settled() {
    while (waiting.value)
      await queue
  }

  onReady(focus)
  onBeforeUnmount(() => {
    isClosed = true
  })

  return { scan, add, focus, settled, waiting: readonly(waiting) }
}
