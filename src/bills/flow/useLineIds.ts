import { getBatchId } from '@/api/common'

const FILL = 50
const LOW = 20

/**
 * Ids for new goods lines. The server issues them; a pool that is filled ahead keeps a slow network
 * from holding up whoever types quantities.
 */
export function useLineIds() {
  const pool: string[] = []
  let filling: Promise<void> | undefined

  function fill(count = FILL): Promise<void> {
    filling ??= getBatchId(count)
      .then((ids) => {
        if (!ids?.length)
          throw new Error('The server issued no ids.')
        pool.push(...ids)
      })
      .finally(() => {
        filling = undefined
      })
    return filling
  }

  function fillAhead() {
    if (pool.length < LOW)
      fill().catch(failure => console.warn('line ids', failure))
  }

  /** So many ids, at once when the pool has them. Rejects when none can be had. */
  async function take(count: number): Promise<string[]> {
    while (pool.length < count)
      await fill(Math.max(FILL, count - pool.length))
    const ids = pool.splice(0, count)
    fillAhead()
    return ids
  }

  fillAhead()

  return { take }
}
