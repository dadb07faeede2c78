import type { Trail } from '@/api/lists'
import { present } from './present'

/**
 * A record that a form edits. After a save without an answer it tells by its time whether it was saved
 * since the form has read it; a new one by being there.
 */
export function savedRecord<Stored>(read: (id: string) => Promise<Stored | null | undefined>, trailOf: (stored: Stored) => Trail = stored => stored as Trail) {
  let known: Trail | undefined

  return {
    async load(id: string) {
      const stored = await present(await read(id))
      known = trailOf(stored)
      return stored
    },
    async landed(id: string) {
      const stored = await read(id)
      return stored && (!known || trailOf(stored).updateTime !== known.updateTime) ? stored : undefined
    },
  }
}
