const STORE = 'files'

function openStore(): Promise<IDBDatabase> {
  return new Promise((resolve, reject) => {
    const opening = indexedDB.open('sqlite')
    opening.onupgradeneeded = () => opening.result.createObjectStore(STORE)
    opening.onsuccess = () => resolve(opening.result)
    opening.onerror = () => reject(opening.error)
  })
}

/** Ends once the transaction is done, not only the request: until then a reload would lose it. */
async function transact<Result>(mode: IDBTransactionMode, ask: (store: IDBObjectStore) => IDBRequest<Result>): Promise<Result> {
  const database = await openStore()
  return new Promise<Result>((resolve, reject) => {
    const transaction = database.transaction(STORE, mode)
    const request = ask(transaction.objectStore(STORE))
    transaction.oncomplete = () => resolve(request.result)
    transaction.onabort = () => reject(transaction.error)
  }).finally(() => database.close())
}

export const readFile = (path: string) => transact<Uint8Array | undefined>('readonly', store => store.get(path))

export const writeFile = (path: string, bytes: Uint8Array) => transact('readwrite', store => store.put(bytes, path))
