import type { PlainNews } from '@/common/utils/news'
import { cancellable, failureKind, holdMessage, ifKnown, quietly } from '@/common/utils/request'
import { useMask } from './useMask'

// What a write says of itself, and how the app finds out what has become of it.

/** In ms: after this time a step that finds out what became of a write is given up, since the user waits for it. */
const PATIENCE = 8000

/** For a record that takes no more changes once it is closed: the server may have closed another version than the page shows. */
export interface Closing<Found> {
  /** What is sent, as a short text that `doubts` remember. Left out if less than the whole record is sent. */
  content?: string
  read: () => Promise<Found | null | undefined>
  /** Nothing more may be sent under the record's id. */
  isClosed: (found: Found) => boolean
  /** The server has what was sent, and in the state that the write leads to. */
  isSame: (found: Found) => boolean
  /** Tells the user that another version was closed. Resolves with false if he is to be told again at the next try. */
  overtaken: (found: Found) => Promise<boolean>
}

/** One change of something on the server. */
export interface Write<Answer, Found = Answer> {
  /** The record's id. `doubts` keep it, so that other pages know that an answer is missing, also after a restart of the app. */
  record?: string
  /** May run more than once, and must send the same each time, with the same ids. */
  send: (ignoreError: boolean) => Promise<Answer>
  /** Sending it again changes nothing more on the server: so after silence it is sent again, and that answer counts. */
  repeats?: boolean
  /**
   * Resolves with what the server has if that proves the write: a state that only this step leads to, or
   * exactly what was sent. A newer time, or a record that exists, could be somebody else's doing. Runs after
   * silence, and before the record is written again.
   */
  landed?: () => Promise<Found | null | undefined>
  /** In place of `landed`. */
  closing?: Closing<Found>
  /** Runs once, also when the page has been left: so it opens another page by `leave` of `useWayOut`, which does nothing then. */
  done: (answer: Answer | Found) => void
  /** Runs when the write was refused, or no answer has come. What the page shows may be out of date. */
  failed?: () => void
  /** Events of the lists that show the record. */
  tells?: readonly PlainNews[]
  /** Title of the loading mask. */
  title?: string
}

export type AnyWrite = Write<unknown>
export type Outcome = { answer: unknown } | { found: unknown } | undefined

/** A `landed` for a record that is read by its id. `isSo` tells whether only this write can have left it like that. */
export function storedAs<Stored>(read: () => Promise<Stored | null | undefined>, isSo: (stored: Stored) => unknown) {
  return async () => {
    const stored = await read()
    return stored && isSo(stored) ? stored : undefined
  }
}

/** What the server has, if that is `enough` to tell what has become of the write. Rejects when no answer comes. */
export async function find({ landed, closing }: AnyWrite, enough = closing?.isClosed): Promise<Outcome> {
  const read = closing?.read ?? landed
  const found = read && await ifKnown(read)
  return found === undefined || found === null || (closing && !enough?.(found)) ? undefined : { found }
}

export async function inTime<Result>(step: () => Promise<Result>): Promise<Result> {
  const { result, cancel } = cancellable(step)
  const timer = setTimeout(cancel, PATIENCE)
  try {
    return await result
  }
  finally {
    clearTimeout(timer)
  }
}

/** A reading may take several requests: none of them is to show a message of its own. */
export const findInTime = (...wanted: Parameters<typeof find>) => inTime(() => quietly(() => find(...wanted)))

/** Runs `step`. If no answer comes, it resolves with nothing, and no message is shown. */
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
  return useMask().withMask(() => ifAnswered(() => inTime(() => ifKnown(read))))
}
