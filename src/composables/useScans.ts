import type { Ref } from 'vue'
import { onHide, onReady, onShow } from '@dcloudio/uni-app'
import { onBeforeUnmount, readonly, ref } from 'vue'
import { onHardwareKey } from '@/platform/keyboard'
import { SCANNED_OVER_KEYBOARD } from './pageKeyboard'
import { watchForScans } from './scan-burst'

/** What is used of `pub-search`. Give it `confirm-hold`, so that it never loses the focus between two codes. */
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
}

/** Fewer characters behind a failed code are a correction by hand, not the next scan. */
const SHORTEST_CODE = 4

/** Codes from a hand-held scanner, which types them into a box faster than any answer comes. None is lost or taken twice. */
export function useScans<Found>(box: Ref<ScanBox | undefined>, { find, take }: Scanning<Found>) {
  const waiting = ref(0)
  let queue = Promise.resolve()
  let failedCode = ''
  let isShown = true
  let isClosed = false

  /** On a hand-held scanner; elsewhere it would only raise the soft keyboard. */
  function focus() {
    if (isShown)
      box.value?.onFocus()
  }

  /** The scanner doesn't empty the box: it writes behind a code that has come back. */
  function codeIn(text: string): string {
    const behind = text.startsWith(failedCode) ? text.slice(failedCode.length) : ''
    failedCode = ''
    return (behind.length >= SHORTEST_CODE ? behind : text).trim()
  }

  /** For codes that come from elsewhere than the box, such as the camera. */
  function add(code: string) {
    const found = Promise.resolve().then(() => find(code))
    // Its failure is dealt with in its turn.
    found.catch(() => {})
    waiting.value++
    queue = queue.then(async () => {
      try {
        const answer = await found
        if (!isClosed)
          await take(answer, code)
      }
      catch (failure) {
        // Shown by the request layer.
        console.warn('scan', failure)
        giveBack(code)
      }
      finally {
        waiting.value--
      }
    })
  }

  function giveBack(code: string) {
    if (box.value?.keywords !== '')
      return
    failedCode = code
    box.value.show(code)
  }

  /** For the box's `confirm`. */
  function scan(text: string) {
    const code = codeIn(text)
    box.value?.show('')
    if (code)
      add(code)
  }

  /** Once every code so far has been taken: a save waits for that. */
  async function settled() {
    while (waiting.value)
      await queue
  }

  function overhear(code: string) {
    if (isShown && box.value)
      add(code)
  }

  const scanEndedBy = watchForScans<void>()

  /** A code's question covers the box, and whoever scans doesn't look at the screen. */
  function hearBehindQuestion(key: string): boolean {
    const heard = !isShown && waiting.value > 0 && scanEndedBy(key)
    if (heard)
      add(heard.code)
    return Boolean(heard)
  }

  const stopHardwareKeys = onHardwareKey(hearBehindQuestion)
  uni.$on(SCANNED_OVER_KEYBOARD, overhear)
  onReady(focus)
  onShow(() => {
    isShown = true
    focus()
  })
  onHide(() => {
    isShown = false
  })
  onBeforeUnmount(() => {
    isClosed = true
    stopHardwareKeys()
    uni.$off(SCANNED_OVER_KEYBOARD, overhear)
  })

  return { scan, add, focus, settled, waiting: readonly(waiting) }
}
