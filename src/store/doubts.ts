import { union } from 'es-toolkit'
import { storage } from '@/common/utils/storage'

/** A record that was sent to the server, and what the phone has heard of it since. */
interface Doubt {
  id: string
  /** It was sent whole, and said this, in each of the tries: a draft on this phone may still hold it as unsaved. */
  contents?: string[]
  /** An answer to something else has told that the server has it. */
  isHeard?: boolean
  /** The user has turned back from it since: what he enters next is another one, though it may still have that id. */
  isTurnedFrom?: boolean
}

const KEY = 'writes_in_doubt'
/** Those that nobody has come back to for so long are forgotten. */
const MOST = 100

/** Earlier versions of the app have stored the ids alone, or what the first try said, or that there was one. */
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
  isTurnedFrom: (id: string) => Boolean(find(id)?.isTurnedFrom),
  /** It is on its way. Of several tries nobody knows which has arrived. */
  add(id: string, content?: string) {
    const known = find(id)
    const contents = content === undefined ? known?.contents : union(known?.contents ?? [], [content])
    storage.set(KEY, [...others(id), { ...known, id, contents, isHeard: false }].slice(-MOST))
  },
  /** It was sent, but in no try with this content. */
  isTypedSince(id: string, content: string) {
    const { contents = [content] } = find(id) ?? {}
    return !contents.includes(content)
  },
  turnFrom: (id: string, isTurnedFrom = true) => storage.set(KEY, read().map(entry => entry.id === id ? { ...entry, isTurnedFrom } : entry)),
  /** A record that the user has turned back from is remembered: the next one still has its id. */
  remove: (id: string) => doubts.isTurnedFrom(id) ? doubts.hear(id) : storage.set(KEY, others(id)),
  /** An action on the record was answered. */
  hear(id: string) {
    const known = find(id)
    storage.set(KEY, [...others(id), ...known?.contents === undefined ? [] : [{ ...known, isHeard: true }]])
  },
}
