import type { Database, SqlJsStatic } from 'sql.js'
import type { SqlFailure, Sqlite } from './types'
import engineAddress from 'sql.js/dist/sql-wasm-browser.wasm?url'
import { readFile, writeFile } from './browser-files'

/** The same failures as a phone reports. */
const NOT_OPEN: SqlFailure = { code: -1401, message: 'Not Open' }
const OPEN_ALREADY: SqlFailure = { code: -1402, message: 'Same Name Already Open' }
const ANY_OTHER = -1404

const opened = new Map<string, { path: string, database: Database }>()
let engine: SqlJsStatic | undefined
let queue: Promise<unknown> = Promise.resolve()

/** One call after another: a statement must not overtake the opening of its database. */
function inTurn<Result>(call: () => Result | Promise<Result>): Promise<Result> {
  const result = queue.then(call).catch((failure) => {
    throw [NOT_OPEN, OPEN_ALREADY].includes(failure) ? failure : { code: ANY_OTHER, message: String(failure?.message ?? failure) }
  })
  queue = result.catch(() => undefined)
  return result
}

function named(name: string) {
  const found = opened.get(name)
  if (!found)
    throw NOT_OPEN
  return found
}

/** The engine works in memory, so the file is written anew after each statement. */
export const browserSqlite: Sqlite = {
  open: (name, path) => inTurn(async () => {
    if (opened.has(name))
      throw OPEN_ALREADY
    engine ??= await (await import('sql.js')).default({ locateFile: () => engineAddress })
    opened.set(name, { path, database: new engine.Database(await readFile(path)) })
  }),
  close: name => inTurn(() => {
    named(name).database.close()
    opened.delete(name)
  }),
  isOpen: (name, path) => opened.get(name)?.path === path,
  execute: (name, sql) => inTurn(() => {
    const { path, database } = named(name)
    return writeFile(path, database.run(sql).export())
  }),
  select: (name, sql) => inTurn(() => named(name).database.exec(sql).flatMap(({ columns, values }) =>
    values.map(row => Object.fromEntries(columns.map((column, place) => [column, row[place]]))))),
}
