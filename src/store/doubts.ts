import { storage } from '@/common/utils/storage'

/** What the phone remembers of a try whose answer is missing. */
export interface Tried {
  /** The fingerprint of what was sent, of a record that is sent whole. */
  content?: string
}

/** Earlier versions of the app have stored the ids alone. */
type Entry = string | (Tried & { id: string })

const KEY = 'writes_in_doubt'
/** Those that nobody has come back to for so long are forgotten. */
const MOST = 100

const idOf = (entry: Entry) => typeof entry === 'string' ? entry : entry.id
const read = () => storage.get<Entry[]>(KEY) ?? []
const others = (id: string) => read().filter(entry => idOf(entry) !== id)

/** Records that were sent to the server, whose answer hasn't come. They outlive the page, and the app. */
export const doubts = {
  has: (id: string) => read().some(entry => idOf(entry) === id),
  get(id: string): Tried | undefined {
    const entry = read().find(entry => idOf(entry) === id)
    return typeof entry === 'string' ? {} : entry
  },
  add: (id: string, { content }: Tried = {}) => storage.set(KEY, [...others(id), { id, content }].slice(-MOST)),
  remove: (id: string) => storage.set(KEY, others(id)),
}
