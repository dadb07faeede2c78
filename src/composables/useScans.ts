import type { Ref } from 'vue'
import type { ApiResponse } from '@/common/utils/request'
import { onShow } from '@dcloudio/uni-app'
import { delay } from 'es-toolkit'
import { onBeforeUnmount, proxyRefs, ref, shallowRef, watch } from 'vue'
import { escapeHtml } from '@/common/utils/html'
import { localId } from '@/common/utils/ids'
import { askUser } from '@/common/utils/plugin'
import { cancellable, failureKind, quietly } from '@/common/utils/request'
import { useIsInFront } from './ownPage'
import { useMask } from './useMask'

/** A code that was scanned and isn't dealt with yet. */
export interface OpenCode {
  id: string
  code: string
  /** Why it waits for the user. Without a note it is looked up, as soon as there is network. */
  note?: string
}

type Note = string | undefined

interface Scanning<Found> {
  /** Where the codes are kept, if they are to outlive the page. */
  codes?: Ref<OpenCode[]>
  /** Looks a code up. A failure opens no message: the list of codes shows it. */
  find: (code: string) => Found | Promise<Found>
  /** Runs for one code after the other, in the order of scanning. A code whose `take` answers a note stays, and shows it. */
  take: (found: Found, code: string) => Note | Promise<Note>
}

/** A look-up that takes longer is given up, and tried again. */
const PATIENCE = 10_000
const PAUSE = 3000

/** So many codes fit into a question. */
const NAMED = 5

/** What stays beside a code that the server has refused to look up. Nothing when there was no answer. */
function refusal(failure: unknown): { note: string } | undefined {
  const kind = failureKind(failure)
  if (kind === 'silence' || kind === 'calledOff')
    return undefined
  console.warn('scan', failure)
  return { note: (kind && (failure as ApiResponse).message) || '查询失败' }
}

/**
 * The way of a scanned code, on every page that takes one after the other:
 *
 * 1. Most scanners type it, into the page's `code-box`. That hears them also while a dialog covers
 *    the page (`platform/scanner-typing`), or the keyboard for numbers is up (`pageKeyboard`). The
 *    camera is behind `pub-scan-barcode`.
 * 2. The page `add`s what any of them has read to its one list of codes, which it shows with `open-codes`.
 * 3. Each code is looked up at once, without waiting for the others. When no answer comes, that is tried again.
 * 4. The page takes what was found, and the code leaves the list. Otherwise only the user removes a code.
 * 5. Whatever ends the work, such as a save, asks `areTaken` first. A page that keeps the codes nowhere
 *    asks before it is left.
 *
 * A single code goes another way: one that fills a search box, or brings up goods whose quantity is typed (`goods-scan`).
 */
export function useScans<Found>({ codes = shallowRef([]), find, take }: Scanning<Found>) {
  const isInFront = useIsInFront()
  const { withMask } = useMask()
  const isOffline = ref(false)
  /** The look-up of each code that is still to be taken, by the code's id. */
  const answers = new Map<string, ReturnType<typeof lookUp>>()
  let working: Promise<void> | undefined
  let nextTry: ReturnType<typeof setTimeout>
  let isClosed = false

  function add(code: string) {
    if (code)
      codes.value = [...codes.value, { id: localId(), code }]
  }

  function remove({ id }: OpenCode) {
    answers.delete(id)
    codes.value = codes.value.filter(other => other.id !== id)
  }

  function mark({ id }: OpenCode, note: Note) {
    codes.value = codes.value.map(other => other.id === id ? { ...other, note } : other)
  }

  /** Nothing when there was no answer. */
  async function lookUp(code: string) {
    const { result, cancel } = cancellable(() => quietly(async () => ({ found: await find(code) })))
    const answer = await Promise.race([result.catch(refusal), delay(PATIENCE)])
    if (!answer)
      cancel()
    return answer
  }

  /** `take` may ask the user something, so it waits until this page is in front. */
  const mayTake = () => !isClosed && isInFront()

  async function settle(open: OpenCode) {
    const answer = await answers.get(open.id)!
    isOffline.value = !answer
    // The user may have removed the code in the meantime.
    if (!answer || !mayTake() || !codes.value.includes(open))
      return
    const note = 'found' in answer ? await take(answer.found, open.code) : answer.note
    if (!note)
      remove(open)
    // If the page was closed while `take` asked the user something, the code gets no note, so that he is asked again next time.
    else if (!isClosed)
      mark(open, note)
  }

  const firstAsked = () => codes.value.find(({ id }) => answers.has(id))

  async function work() {
    for (let next = firstAsked(); next && mayTake(); next = firstAsked())
      await settle(next).finally(() => answers.delete(next!.id))
  }

  function rest() {
    working = undefined
    if (!isClosed && codes.value.some(({ note }) => !note))
      nextTry = setTimeout(look, PAUSE)
  }

  function look() {
    clearTimeout(nextTry)
    for (const { id, code, note } of codes.value) {
      if (!note && !answers.has(id))
        answers.set(id, lookUp(code))
    }
    working ??= work().finally(rest)
  }

  watch(codes, look, { immediate: true })
  onShow(look)
  onBeforeUnmount(() => {
    isClosed = true
    clearTimeout(nextTry)
  })

  /** Ids of the codes that the user has agreed to go on without. */
  const leftOut = new Set<string>()
  const isMissing = ({ id }: OpenCode) => !leftOut.has(id)

  /** A code that has a note is looked up once more. */
  function again(open: OpenCode) {
    leftOut.delete(open.id)
    mark(open, undefined)
  }

  const isWorking = () => Boolean(working)

  /** What is still open once all have had their turn. */
  async function missing(): Promise<OpenCode[]> {
    look()
    if (answers.size)
      await withMask(() => Promise.all(answers.values()))
    while (isWorking())
      await working
    return codes.value.filter(isMissing)
  }

  /** Whether the work that the codes belong to may end: each has been taken, or the user goes on without it. */
  async function areTaken(): Promise<boolean> {
    // While he is asked, more may be scanned.
    for (let open = await missing(); open.length; open = await missing()) {
      const named = open.slice(0, NAMED).map(({ code }) => escapeHtml(code)).join('、')
      const content = `还有${open.length}个条码未录入：${named}${open.length > NAMED ? '等' : ''}。是否不录入这些条码，继续操作？`
      if (!await askUser({ content, confirmText: '继续', cancelText: '返回', maskClick: false }))
        return false
      open.forEach(({ id }) => leftOut.add(id))
    }
    return true
  }

  return proxyRefs({
    codes,
    isOffline,
    add,
    remove,
    again,
    areTaken,
    /** Whether codes have come in since `areTaken` was answered. */
    hasMore: () => codes.value.some(isMissing),
  })
}
