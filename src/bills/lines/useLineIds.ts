import { getBatchId } from '@/api/common'

const FILL = 50
const LOW = 20

/** The server issues no more in one call. */
const MOST = 1000

/**
 * Ids for new goods lines. The server issues them; a pool that is filled ahead keeps a slow network
 * from holding up whoever types quantities.
 */
export function useLineIds() {
  const pool: string[] = []
  let filling: Promise<void> | undefined

  async function fill(count: number, isAwaited: boolean) {
    const ids = await getBatchId(count, isAwaited)
    if (!ids?.length)
      throw new Error('The server issued no ids.')
    pool.push(...ids)
  }

  function fillAhead() {
    if (filling || pool.length >= LOW)
      return
    filling = fill(FILL, false)
      .catch(failure => console.warn('line ids', failure))
      .finally(() => filling = undefined)
  }

  /** An id from the pool, if it has one. */
  function next(): string | undefined {
    const id = pool.shift()
    fillAhead()
    return id
  }

  /** So many ids, at once when the pool has them. Rejects when none can be had. */
  async function take(count: number): Promise<string[]> {
    if (pool.length < count)
      await filling
    while (pool.length < count)
      await fill(Math.min(Math.max(FILL, count - pool.length), MOST), true)
    const ids = pool.splice(0, count)
    fillAhead()
    return ids
  }

  fillAhead()

  return { next, take }
}
