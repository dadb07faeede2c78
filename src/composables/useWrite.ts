import type { AnyWrite, Outcome, Write } from './write'
import { onShow } from '@dcloudio/uni-app'
import { onBeforeUnmount } from 'vue'
import { announce, hear } from '@/common/utils/news'
import { messageOnTop } from '@/common/utils/plugin'
import { failureKind, holdMessage } from '@/common/utils/request'
import { doubts } from '@/store/doubts'
import { ownPage } from './ownPage'
import { isSending, whileSending } from './sending'
import { useMask } from './useMask'
import { find, findInTime, ifAnswered, inTime } from './write'

/**
 * The one way to change something on the server. A refusal is shown. If it is only a warning, "仍然执行" sends
 * exactly the same again, with `ignoreError`. When no answer comes ("silence"), the app first finds out what the
 * server has, or sends the same again, and only then tells the user. So nothing is booked twice, nobody is refused
 * because his own first try has arrived, and no success is reported for another version than the page shows.
 *
 *     const { write } = useWrite()
 *     write({
 *       record: id,
 *       send: ignoreError => api.active([{ billId: id }], ignoreError),
 *       landed: storedAs(() => api.getByid({ id }), ({ billState }) => billState === STATES.VALID.code),
 *       done: () => way.leave(goBack),
 *       tells: [CHANGED],
 *     })
 *
 * `shown` gives the page's content as a text. Only pages that use `isUnsaved` need it.
 */
export function useWrite(shown = () => '') {
  const mask = useMask()
  const page = ownPage()
  let isGone = false
  /** The last write, while nobody knows whether the server has it or an earlier try for its record. The next one first asks the server, if it can. */
  let doubted: AnyWrite | undefined
  /** Finds out what has become of `doubted`. */
  let lookUp: () => Promise<Outcome>
  /** What the page showed at each try since the last answer. */
  let sent: string[] = []
  let isMessageUnread = false
  let forgetWarning = () => {}

  const tell = ({ tells = [] }: AnyWrite) => tells.forEach(event => announce(event))
  const isInDoubt = ({ record }: AnyWrite) => record ? doubts.has(record) : Boolean(doubted)

  function doubt(write: AnyWrite) {
    doubted = write
    lookUp = () => findInTime(write)
  }

  function begin(write: AnyWrite) {
    doubt(write)
    if (write.record)
      doubts.add(write.record, write.closing?.content)
  }

  /** Called when the outcome is known. If only a part of the record was sent, such as a payment, earlier tries that sent all of it stay in `doubts`. */
  function settle({ record, closing }: AnyWrite) {
    doubted = undefined
    sent = []
    if (record)
      closing?.content ? doubts.remove(record) : doubts.hear(record)
  }

  function offerAgain(failure: unknown, write: AnyWrite) {
    const again = () => {
      if (messageOnTop()?.answer === failure)
        run(write, () => attempt(write, true))
    }
    forgetWarning = hear('onConfirm', again)
  }

  /** `isAgain`: an earlier try has had no answer. It may still reach the server, even after a reading that hasn't found it. */
  async function send(write: AnyWrite, ignoreError: boolean, isAgain: boolean): Promise<Outcome> {
    begin(write)
    try {
      return { answer: await write.send(ignoreError) }
    }
    catch (failure) {
      if (failureKind(failure) !== 'refusal')
        throw failure
      const show = holdMessage(failure)
      const { closing } = write
      // A closed version that differs from the one sent may be an earlier try's. If there was none, it is somebody else's, and the refusal stands.
      const isEnough = (found: unknown) => isAgain ? closing!.isClosed(found) || closing!.isSame(found) : closing!.isClosed(found) && closing!.isSame(found)
      lookUp = async () => {
        // Also after a first try: a phone itself repeats a request whose connection broke, and the second is refused because the first has arrived.
        const before = isAgain || closing?.content ? await findInTime(write, isEnough) : undefined
        if (!before)
          isAgain ? doubted = undefined : settle(write)
        return before
      }
      // If the look-up gets no answer, the write stays in doubt.
      const before = await ifAnswered(lookUp)
      if (before)
        return before
      if (!isGone)
        offerAgain(failure, write)
      show()
      throw failure
    }
  }

  async function attempt(write: AnyWrite, ignoreError: boolean): Promise<Outcome> {
    sent.push(shown())
    const isAgain = isInDoubt(write)
    if (isAgain) {
      doubt(write)
      const before = await find(write)
      if (before || isGone)
        return before
    }
    try {
      return await send(write, ignoreError, isAgain)
    }
    catch (failure) {
      if (failureKind(failure) !== 'silence')
        throw failure
      const show = holdMessage(failure)
      // A page that was closed sends nothing again: what it holds may be old by now.
      const repeat = () => write.repeats && !isGone ? inTime(() => send(write, ignoreError, true)) : undefined
      const outcome = await ifAnswered(async () => await findInTime(write) ?? await repeat())
      if (outcome)
        return outcome
      show()
      throw failure
    }
  }

  async function end(write: AnyWrite, outcome: NonNullable<Outcome>) {
    const { closing } = write
    if ('found' in outcome && closing && !closing.isSame(outcome.found)) {
      tell(write)
      if (await closing.overtaken(outcome.found))
        settle(write)
      return
    }
    settle(write)
    tell(write)
    write.done('found' in outcome ? outcome.found : outcome.answer)
  }

  async function run(write: AnyWrite, step: () => Promise<Outcome>) {
    if (isSending(page))
      return
    forgetWarning()
    try {
      const outcome = await whileSending(page, () => mask.withMask(step, write.title))
      if (outcome)
        end(write, outcome)
      // The write was refused, and only this look-up has shown that the server has taken no other try of it.
      else if (!doubted)
        write.failed?.()
    }
    catch (failure) {
      if (failure instanceof Error)
        throw failure
      // The request layer has shown the failure.
      console.warn('not written', failure)
      isMessageUnread = Boolean(doubted)
      if (doubted && isGone)
        tell(write)
      write.failed?.()
    }
  }

  // Looks the write up again once its message is read, when the network may be back. Any later, `done` could drop what the user has typed since.
  onShow(() => {
    if (doubted && isMessageUnread)
      run(doubted, () => ifAnswered(lookUp))
    isMessageUnread = false
  })

  onBeforeUnmount(() => {
    isGone = true
    forgetWarning()
    if (doubted && !isSending(page))
      tell(doubted)
  })

  /** Asks the server. If the write has arrived after all, it ends here as if its answer had come. */
  async function lacks(write: AnyWrite): Promise<boolean> {
    const outcome = await mask.withMask(() => ifAnswered(() => findInTime(write, write.closing?.isSame)))
    if (outcome)
      end(write, outcome)
    return !outcome
  }

  /**
   * Whether the server may lack what the page shows: then the user is asked before he leaves. That can be so even if
   * the page shows just what was loaded: another version may have been sent since, without an answer.
   */
  const isUnsaved = (isChanged: boolean) =>
    (isChanged || sent.some(content => content !== shown())) && (!doubted || shown() !== sent.at(-1) || lacks(doubted))

  return {
    ...mask,
    isUnsaved,
    /** Nobody knows what has become of the last try. */
    isUnheard: () => Boolean(doubted),
    /** A tap while another write is on its way does nothing. */
    write: <Answer, Found = Answer>(write: Write<Answer, Found>) => run(write as AnyWrite, () => attempt(write as AnyWrite, false)),
  }
}
