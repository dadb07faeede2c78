import type { StorageRecord } from './storage'
import { chunk } from 'es-toolkit'
import { isIOS } from '@/platform/system'

/** Some 100 kB of goods lines: more at a time is slow on its way to the system. */
const LINES = 25

/** A record whose long lists lie beside it, in numbered pieces. */
interface Head extends StorageRecord<Record<string, unknown>> {
  pieces?: Record<string, number[]>
  /** So many numbers have been used. */
  count?: number
}

interface Pieces {
  /** What lies under each number that the record names. */
  texts: Map<number, string>
  count: number
}

/** Those of the stored records. */
const known = new Map<string, Pieces>()

const keyOf = (stored: string, number: number) => `${stored}#${number}`

/**
 * A full phone says nothing, so what was written is read back. Not on an iPhone: it answers from memory, and
 * drops a large record that it doesn't find there while the file is still to be written.
 */
function isTaken(key: string, record: { timestamp: number }): boolean {
  uni.setStorageSync(key, record)
  return isIOS() || uni.getStorageSync(key)?.timestamp === record.timestamp
}

/**
 * Writes a record, but of its long lists only the pieces that have changed. Those of the record
 * before stay until this one is there: the app may be killed at any moment.
 */
export function putPieces(stored: string, { data, timestamp, expire }: StorageRecord<object>): boolean {
  const before = known.get(stored) ?? { texts: new Map<number, string>(), count: 0 }
  const numbers = new Map([...before.texts].map(([number, text]) => [text, number]))
  const texts = new Map<number, string>()
  let isWhole = true

  function put(lines: unknown[]): number {
    const text = JSON.stringify(lines)
    let number = numbers.get(text)
    if (number === undefined) {
      number = 0
      while (before.texts.has(number) || texts.has(number))
        number++
      const piece = { lines, timestamp }
      isWhole &&= isTaken(keyOf(stored, number), piece)
    }
    texts.set(number, text)
    return number
  }

  const head: Head = { data: { ...data }, timestamp, expire }
  for (const [field, list] of Object.entries(head.data)) {
    if (!Array.isArray(list) || list.length <= LINES)
      continue
    head.pieces = { ...head.pieces, [field]: chunk(list, LINES).map(put) }
    head.data[field] = []
  }
  const count = Math.max(before.count, ...[...texts.keys()].map(number => number + 1))
  if (!isWhole || !isTaken(stored, count ? { ...head, count } : head))
    return false
  known.set(stored, { texts, count })
  return true
}

/** The whole record. */
export function withPieces(stored: string, head: StorageRecord | undefined): StorageRecord | undefined {
  const { pieces, count, ...record } = (head ?? {}) as Head
  if (!count)
    return head
  const texts = new Map<number, string>()
  for (const [field, numbers] of Object.entries(pieces ?? {})) {
    record.data[field] = numbers.flatMap((number) => {
      const { lines = [] } = uni.getStorageSync(keyOf(stored, number)) as { lines?: unknown[] }
      texts.set(number, JSON.stringify(lines))
      return lines
    })
  }
  known.set(stored, { texts, count })
  return record
}

export function removePieces(stored: string): void {
  const { count = 0 } = known.get(stored) ?? {}
  for (let number = 0; number < count; number++)
    uni.removeStorageSync(keyOf(stored, number))
  known.delete(stored)
}
