import { storage } from './storage'

/** Reads a record that is kept as URI-encoded JSON text; an empty one when there is none. */
export function getStorageByKey<T extends object>(key: string): Partial<T> {
  const text = storage.get<string>(key)
  return text ? JSON.parse(decodeURIComponent(text)) : {}
}

export function setStorageByKey(key: string, record: object = {}): void {
  storage.set(key, encodeURIComponent(JSON.stringify(record)))
}
