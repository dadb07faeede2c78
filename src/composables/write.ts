import type { PlainNews } from '@/common/utils/news'
import { cancellable, failureKind, holdMessage, ifKnown, quietly } from '@/common/utils/request'
import { useMask } from './useMask'

// What a write says of itself, and how the app finds out what has become of it.

/** So many milliseconds a step may take that finds out what became of a write, before the user is told. */
const PATIENCE = 8000

/** For a record that can't be changed any more once it is done: then the server may have another version than the page shows. */
export interface Closing<Found> {
  /** What is sent, if that is the whole record. In short, since it is remembered. */
  content?: string
  read: () => Promise<Found | null | undefined>
  /** Nothing more is to be sent under its id. */
  isClosed: (found: Found) => boolean
  /** It is what was sent, and stands where that was to lead. */
  isSame: (found: Found) => boolean
  /** It is closed, and another version. Tells the user, and resolves with whether he knows. */
  overtaken: (found: Found) => Promise<boolean>
}

/** One change of something on the server. */
export interface Write<Answer, Found = Answer> {
  /** The record's id. By it the next page that writes the record, and the next start of the app, know that an answer is missing. */
  record?: string
  /** May run twice: it holds what it sends, ids included, and never draws a new one. */
  send: (ignoreError: boolean) => Promise<Answer>
  /** The server ends with the same, however often it is sent: after silence it is sent again, and that answer counts. */
  repeats?: boolean
  /**
   * What the server has, if that proves the write: a state that only this step leads to, or just what
   * was sent. A newer time, or the record's being there, could be somebody else's doing. Asked after
   * silence, and before the record is written again.
   */
  landed?: () => Promise<Found | null | undefined>
  /** In place of `landed`. */
  closing?: Closing<Found>
  /** Runs once, also when the page has been left: what leads on takes the page's way out. */
  done: (answer: Answer | Found) => void
  /** The user is told that it wasn't done. What the page shows may be out of date. */
  failed?: () => void
  /** Events of the lists that show the record. */
  tells?: readonly PlainNews[]
  /** Of the mask. */
  title?: string
}

export type AnyWrite = Write<unknown>
export type Outcome = { answer: unknown } | { found: unknown } | undefined

/** `landed` of a record that is read by its id: the server has it, and as only this write leaves it. */
export function storedAs<Stored>(read: () => Promise<Stored | null | undefined>, isSo: (stored: Stored) => unknown) {
  return async () => {
    const stored = await read()
    return stored && isSo(stored) ? stored : undefined
  }
}

/** What the server has, if that is `enough` to know. Rejects when nobody can tell. */
export async function find({ landed, closing }: AnyWrite, enough = closing?.isClosed): Promise<Outcome> {
  const read = closing?.read ?? landed
  const found = read && await ifKnown(read)
  return found === undefined || found === null || (closing && !enough?.(found)) ? undefined : { found }
}

export async function soon<Result>(step: () => Promise<Result>): Promise<Result> {
  const { result, cancel } = cancellable(step)
  const timer = setTimeout(cancel, PATIENCE)
  try {
    return await result
  }
  finally {
    clearTimeout(timer)
  }
}

/** One reading may ask for several things: none of them has a message of its own. */
export const findSoon = (...wanted: Parameters<typeof find>) => soon(() => quietly(() => find(...wanted)))

/** Nothing, and no message, when no answer comes. */
export async function ifAnswered<Result>(step: () => Promise<Result>): Promise<Result | undefined> {
  try {
    return await step()
  }
  catch (failure) {
    const kind = failureKind(failure)
    if (!kind || kind === 'refusal')
      throw failure
    holdMessage(failure)
  }
}

/** What the server has of a new record in doubt, for a page that goes on with it; nothing when it has none, or nobody can tell. */
export function findArrived<Found>(read: () => Promise<Found>): Promise<Found | undefined> {
  return useMask().withMask(() => ifAnswered(() => soon(() => ifKnown(read))))
}
