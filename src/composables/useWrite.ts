import type { PlainNews } from '@/common/utils/news'
import type { Tried } from '@/store/doubts'
import { onShow } from '@dcloudio/uni-app'
import { onBeforeUnmount } from 'vue'
import { announce, hear } from '@/common/utils/news'
import { messageOnTop } from '@/common/utils/plugin'
import { cancellable, failureKind, holdMessage, ifKnown } from '@/common/utils/request'
import { doubts } from '@/store/doubts'
import { useMask } from './useMask'

/** So many milliseconds are spent on finding out what became of a write, before the user is told. */
const PATIENCE = 8000

/** A record that is sent whole. The phone remembers what it has sent until an answer has come. */
export interface Whole<Found> {
  /** Its fingerprint. */
  content: string
  /** Whether the record, as it was found, stands where this write leads to. */
  leadsTo: (found: Found) => boolean
  /**
   * An earlier try has arrived, and the record can't be changed any more. It isn't what was to be done now, or isn't
   * `asShown`: the server hasn't got what the page shows. Tells the user, and resolves with whether he knows.
   */
  overtaken: (found: Found, asShown: boolean) => Promise<boolean>
}

/** One change of something on the server. */
export interface Write<Answer, Found = Answer> {
  /** The record's id. By it the next page that writes the record, and the next start of the app, know that an answer is missing. */
  record?: string
  whole?: Whole<Found>
  /** May run twice: it holds what it sends, ids included, and never draws a new one. */
  send: (ignoreError: boolean) => Promise<Answer>
  /**
   * After silence: what the server has, if the write was done; nothing if not. Also asked before the
   * record is written again, about the `earlier` try: nothing then, too, if that can still be replaced.
   */
  landed?: (earlier?: Tried) => Promise<Found | null | undefined>
  /** Sent once more it takes the place of what the first try has left, as the save of a form does: the next try needn't ask first. */
  replaces?: boolean
  /** Runs once, also when the page has been left: what leads on takes the page's way out. */
  done: (answer: Answer | Found) => void
  /** The user is told that it wasn't done. What the page shows may be out of date. */
  failed?: () => void
  /** Events of the lists that show the record. */
  tells?: readonly PlainNews[]
  /** Of the mask. */
  title?: string
}

type AnyWrite = Write<unknown>
/** `earlier`: not this try has been done but that one. */
type Outcome = { answer: unknown, earlier?: Tried } | undefined

/** `landed` of a record that is read by its id: the server has it, and as the write leaves it. */
export function storedAs<Stored>(read: () => Promise<Stored | null | undefined>, isSo: (stored: Stored) => unknown = () => true) {
  return async () => {
    const stored = await read()
    return stored && isSo(stored) ? stored : undefined
  }
}

/** What the server has by now of this try, or of an earlier one. Rejects when nobody can tell. */
async function find({ landed }: Pick<AnyWrite, 'landed'>, earlier?: Tried): Promise<Outcome> {
  const answer = landed && await ifKnown(() => landed(earlier))
  return answer === undefined || answer === null ? undefined : { answer, earlier }
}

/** The same without a message of its own, and without keeping the user waiting. */
async function findSoon(write: Pick<AnyWrite, 'landed'>, earlier?: Tried): Promise<Outcome> {
  const question = cancellable(() => find(write, earlier))
  const timer = setTimeout(question.cancel, PATIENCE)
  try {
    return await question.result
  }
  catch (failure) {
    if (!failureKind(failure))
      throw failure
    holdMessage(failure)
  }
  finally {
    clearTimeout(timer)
  }
}

/** What the server has of a new record in doubt, for a page that goes on with it; nothing when it has none, or nobody can tell. */
export async function findArrived<Found>(read: () => Promise<Found>): Promise<Found | undefined> {
  const found = await useMask().withMask(() => findSoon({ landed: read }))
  return found?.answer as Found | undefined
}

/**
 * The one way to change something on the server. A refusal is shown, and "仍然执行" repeats exactly the
 * call that was warned about. After silence the server is asked what it has, before the user is told
 * anything and before that record is written again. So nothing is booked twice, nobody is refused
 * because his own first tap has arrived, and no earlier version passes for what the page shows.
 *
 *     const { write } = useWrite()
 *     write({
 *       record: id,
 *       send: ignoreError => api.active([{ billId: id }], ignoreError),
 *       landed: storedAs(() => api.getByid({ id }), ({ billState }) => billState === STATES.VALID.code),
 *       done: () => way.leave(goBack),
 *       tells: [CHANGED],
 *     })
 */
export function useWrite(mask = useMask()) {
  let isWriting = false
  let isGone = false
  /** Its answer is missing, or that of the `earlier` try, before which nothing more is sent. */
  let doubted: { write: AnyWrite, earlier?: Tried } | undefined
  let isMessageUnread = false
  let forgetWarning = () => {}

  const tell = ({ tells = [] }: AnyWrite) => tells.forEach(event => announce(event))
  const earlierTry = ({ record }: AnyWrite): Tried | undefined => record ? doubts.get(record) : doubted && {}

  /** An action says nothing of what was sent whole before it: somebody may still hold that as unsaved. */
  function sentBefore({ record = '', whole }: AnyWrite): Tried | undefined {
    const tried = whole ? undefined : doubts.get(record)
    return tried?.content ? tried : undefined
  }

  function begin(write: AnyWrite) {
    doubted = { write }
    if (write.record)
      doubts.add(write.record, write.whole ?? sentBefore(write))
  }

  /** After a refusal only the try that was refused is settled, and not the one before it. */
  function settle(write: AnyWrite, earlier = sentBefore(write)) {
    doubted = undefined
    if (write.record)
      earlier ? doubts.add(write.record, earlier) : doubts.remove(write.record)
  }

  function offerAgain(failure: unknown, write: AnyWrite) {
    const again = () => {
      if (messageOnTop()?.answer === failure)
        run(write, () => attempt(write, true))
    }
    forgetWarning = hear('onConfirm', again)
  }

  async function attempt(wanted: AnyWrite, ignoreError: boolean): Promise<Outcome> {
    const tried = earlierTry(wanted)
    const earlier = wanted.replaces ? undefined : tried
    // What the server has by now may be the earlier try, which this one replaces.
    const write = tried && wanted.replaces ? { ...wanted, landed: undefined } : wanted
    if (earlier) {
      doubted = { write, earlier }
      const before = await find(write, earlier)
      if (before)
        return before
    }
    begin(write)
    try {
      return { answer: await write.send(ignoreError) }
    }
    catch (failure) {
      const kind = failureKind(failure)
      if (!kind)
        throw failure
      const show = holdMessage(failure)
      const isRefused = kind === 'refusal'
      // Also after a refusal: the earlier try may have arrived behind the question about it.
      const found = isRefused ? earlier && await findSoon(write, earlier) : kind === 'silence' && await findSoon(write)
      if (found)
        return found
      if (isRefused) {
        settle(write, earlier)
        if (!isGone)
          offerAgain(failure, write)
      }
      show()
      throw failure
    }
  }

  async function end(write: AnyWrite, { answer, earlier }: NonNullable<Outcome>) {
    const { whole } = write
    const asShown = !earlier || whole?.content === earlier.content
    if (!whole || !earlier || (asShown && whole.leadsTo(answer))) {
      settle(write)
      tell(write)
      return write.done(answer)
    }
    tell(write)
    if (await whole.overtaken(answer, asShown))
      settle(write)
  }

  async function run(write: AnyWrite, step: () => Promise<Outcome>) {
    if (isWriting)
      return
    isWriting = true
    forgetWarning()
    try {
      const outcome = await mask.withMask(step, write.title)
      if (outcome)
        end(write, outcome)
    }
    catch (failure) {
      if (failure instanceof Error)
        throw failure
      // The request layer shows it.
      console.warn('not written', failure)
      isMessageUnread = Boolean(doubted)
      if (doubted && isGone)
        tell(write)
      write.failed?.()
    }
    finally {
      isWriting = false
    }
  }

  // The network may be back when the message has been read. Later the user may have typed more, which the answer would take away.
  onShow(() => {
    if (doubted && isMessageUnread) {
      const { write, earlier } = doubted
      run(write, () => findSoon(write, earlier))
    }
    isMessageUnread = false
  })

  onBeforeUnmount(() => {
    isGone = true
    forgetWarning()
    if (doubted && !isWriting)
      tell(doubted.write)
  })

  return {
    ...mask,
    /** A tap while another write is on its way does nothing. */
    write: <Answer, Found = Answer>(write: Write<Answer, Found>) => run(write as AnyWrite, () => attempt(write as AnyWrite, false)),
  }
}
