import { storage } from '@/common/utils/storage'

const KEY = 'writes_in_doubt'
/** Those that nobody has come back to for so long are forgotten. */
const MOST = 100

const read = () => storage.get<string[]>(KEY) ?? []

/** Records that were sent to the server, whose answer hasn't come. They outlive the page, and the app. */
export const doubts = {
  has: (id: string) => read().includes(id),
  add: (id: string) => storage.set(KEY, [...read().filter(other => other !== id), id].slice(-MOST)),
  remove: (id: string) => storage.set(KEY, read().filter(other => other !== id)),
}
