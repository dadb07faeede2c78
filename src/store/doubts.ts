import { union } from 'es-toolkit'
import { storage } from '@/common/utils/storage'

/** A record that was sent to the server, and what the phone has heard of it since. */
interface Doubt {
  id: string
  /** The content of each try that sent the whole record, as a short text. If a draft's content isn't among them, it was changed since. */
  contents?: string[]
  /** It is known what has become of the last try. The record is only remembered because a draft may still have its id. */
  isHeard?: boolean
  /** The user has given the record up since it was sent. What he enters next is a new record, though it may still have the same id. */
  isTurnedFrom?: boolean
}

const KEY = 'writes_in_doubt'
/** So many records are remembered. Those that were sent longest ago are forgotten first. */
const MOST = 100

/** Earlier versions of the app have stored the id alone, or with it the `content` of one try, or only that the whole record was sent (`isWhole`). */
type Stored = string | Doubt & { content?: string, isWhole?: boolean }

function doubtOf(stored: Stored): Doubt {
  if (typeof stored === 'string')
    return { id: stored }
  const { content, isWhole, ...doubt } = stored
  return content === undefined && !isWhole ? doubt : { ...doubt, contents: [content ?? ''] }
}

const read = () => (storage.peek<Stored[]>(KEY) ?? []).map(doubtOf)
const find = (id: string): Doubt | undefined => read().find(entry => entry.id === id)
const others = (id: string) => read().filter(entry => entry.id !== id)

/** Records whose answer hasn't come. They outlive the page, and the app. */
export const doubts = {
  /** Nobody knows what has become of the last try. */
  has: (id: string) => read().some(entry => entry.id === id && !entry.isHeard),
  /** The server may have it, whatever a draft says. */
  wasSent: (id: string) => Boolean(find(id)),
  wasGivenUp: (id: string) => Boolean(find(id)?.isTurnedFrom),
  /** A try is on its way. What earlier ones have sent stays: nobody knows which of them has arrived. */
  add(id: string, content?: string) {
    const known = find(id)
    const contents = content === undefined ? known?.contents : union(known?.contents ?? [], [content])
    storage.set(KEY, [...others(id), { ...known, id, contents, isHeard: false }].slice(-MOST))
  },
  /** The record was sent, but never with this content. */
  isTypedSince(id: string, content: string) {
    const { contents = [content] } = find(id) ?? {}
    return !contents.includes(content)
  },
  markGivenUp: (id: string, isTurnedFrom = true) => storage.set(KEY, read().map(entry => entry.id === id ? { ...entry, isTurnedFrom } : entry)),
  /** A record that the user has given up is remembered: the next one may still have its id. */
  remove: (id: string) => doubts.wasGivenUp(id) ? doubts.hear(id) : storage.set(KEY, others(id)),
  /** An action on the record was answered. The record stays remembered if it was sent whole before. */
  hear(id: string) {
    const known = find(id)
    storage.set(KEY, [...others(id), ...known?.contents === undefined ? [] : [{ ...known, isHeard: true }]])
  },
}
