import type { PlainNews } from '@/common/utils/news'
import { onShow } from '@dcloudio/uni-app'
import { onBeforeUnmount } from 'vue'
import { announce, hear } from '@/common/utils/news'
import { messageOnTop } from '@/common/utils/plugin'
import { cancellable, failureKind, holdMessage, ifKnown } from '@/common/utils/request'
import { doubts } from '@/store/doubts'
import { useMask } from './useMask'

/** So many milliseconds are spent on finding out what became of a write, before the user is told. */
const PATIENCE = 8000

/** One change of something on the server. */
export interface Write<Answer, Found = Answer> {
  /** The record's id. By it the next page that writes the record, and the next start of the app, know that an answer is missing. */
  record?: string
  /** May run twice: it holds what it sends, ids included, and never draws a new one. */
  send: (ignoreError: boolean) => Promise<Answer>
  /** After silence: what the server has, if the write was done; nothing if not. */
  landed?: () => Promise<Found | null | undefined>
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
/** `of` an earlier write, where that is what has been done. */
type Outcome = { answer: unknown, of?: AnyWrite } | undefined

/** `landed` of a record that is read by its id: the server has it, and as the write leaves it. */
export function storedAs<Stored>(read: () => Promise<Stored | null | undefined>, isSo: (stored: Stored) => unknown = () => true) {
  return async () => {
    const stored = await read()
    return stored && isSo(stored) ? stored : undefined
  }
}

/** What the server has by now. Rejects when nobody can tell. */
async function find({ landed }: Pick<AnyWrite, 'landed'>): Promise<Outcome> {
  const answer = landed && await ifKnown(landed)
  return answer === undefined || answer === null ? undefined : { answer }
}

/** The same without a message of its own, and without keeping the user waiting. */
async function findSoon(write: Pick<AnyWrite, 'landed'>): Promise<Outcome> {
  const question = cancellable(() => find(write))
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

/** Whether a new record in doubt has reached the server, for a page that goes on with it. */
export async function hasArrived(read: () => Promise<unknown>): Promise<boolean> {
  return Boolean(await useMask().withMask(() => findSoon({ landed: read })))
}

/**
 * The one way to change something on the server. A refusal is shown, and "仍然执行" repeats exactly the
 * call that was warned about. After silence the server is asked what it has, before the user is told
 * anything and before that record is written again. So nothing is booked twice, and nobody is refused
 * because his own first tap has arrived.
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
  /** Its answer is missing. */
  let doubted: AnyWrite | undefined
  let isMessageUnread = false
  let forgetWarning = () => {}

  const tell = ({ tells = [] }: AnyWrite) => tells.forEach(event => announce(event))
  const isInDoubt = ({ record }: AnyWrite) => record ? doubts.has(record) : Boolean(doubted)

  function begin(write: AnyWrite) {
    doubted = write
    if (write.record)
      doubts.add(write.record)
  }

  function settle({ record }: Pick<AnyWrite, 'record'>) {
    doubted = undefined
    if (record)
      doubts.remove(record)
  }

  function offerAgain(failure: unknown, write: AnyWrite) {
    const again = () => {
      if (messageOnTop()?.answer === failure)
        run(write, () => attempt(write, true))
    }
    forgetWarning = hear('onConfirm', again)
  }

  async function attempt(wanted: AnyWrite, ignoreError: boolean): Promise<Outcome> {
    const isAgain = isInDoubt(wanted)
    const asks = isAgain && !wanted.replaces
    const step = isAgain && !asks && doubted?.record === wanted.record && !doubted?.replaces ? doubted : undefined
    // What the server has by now may be the earlier try, which this one replaces.
    const write = isAgain && wanted.replaces ? { ...wanted, landed: undefined } : wanted
    begin(write)
    const before = asks ? await find(write) : undefined
    if (before)
      return before
    try {
      return { answer: await write.send(ignoreError) }
    }
    catch (failure) {
      const kind = failureKind(failure)
      if (!kind)
        throw failure
      const show = holdMessage(failure)
      // Also after a refusal: the first try may have arrived behind the question about it.
      const found = asks || kind === 'silence' ? await findSoon(write) : undefined
      if (found)
        return found
      // Or the user has saved what an earlier step has closed.
      const closed = kind === 'refusal' && step ? await findSoon(step) : undefined
      if (closed)
        return { ...closed, of: step }
      // What was refused as a second step says nothing of the first.
      if (kind === 'refusal')
        settle(asks ? {} : write)
      if (kind === 'refusal' && !isGone)
        offerAgain(failure, write)
      show()
      throw failure
    }
  }

  async function run(write: AnyWrite, step: () => Promise<Outcome>) {
    if (isWriting)
      return
    isWriting = true
    forgetWarning()
    try {
      const outcome = await mask.withMask(step, write.title)
      if (!outcome)
        return
      const { answer, of = write } = outcome
      settle(of)
      tell(of)
      of.done(answer)
    }
    catch (failure) {
      if (failure instanceof Error)
        throw failure
      // The request layer shows it.
      console.warn('not written', failure)
      isMessageUnread = Boolean(doubted)
      if (doubted && isGone)
        tell(doubted)
      write.failed?.()
    }
    finally {
      isWriting = false
    }
  }

  // The network may be back when the message has been read. Later the user may have typed more, which the answer would take away.
  onShow(() => {
    const write = doubted
    if (write && isMessageUnread)
      run(write, () => findSoon(write))
    isMessageUnread = false
  })

  onBeforeUnmount(() => {
    isGone = true
    forgetWarning()
    if (doubted && !isWriting)
      tell(doubted)
  })

  return {
    ...mask,
    /** A tap while another write is on its way does nothing. */
    write: <Answer, Found = Answer>(write: Write<Answer, Found>) => run(write as AnyWrite, () => attempt(write as AnyWrite, false)),
  }
}
