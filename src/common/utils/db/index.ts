import type { Column, DbRecord, Query } from './statements'
import type { SqlFailure, SqlRow } from '@/platform/sqlite'
import { sqlite } from '@/platform/sqlite'
import { BadArgument, createStatement, demand, insertStatements, selectStatement } from './statements'

/** The code is 0 after a success. After a failure, code and message are those of the device's SQLite. */
interface DbResult<Data = never> {
  code: number
  message: string
  data?: Data
}

const LOCAL = 'local'
const FILE = 'qor'
const SUCCESS = { code: 0, message: 'success' }

/** A table that Android adds to every database: `getTables` leaves it out. */
const ANDROID_TABLE = 'android_metadata'

const isFileName = (file: string) => /^[\w\u4E00-\u9FA5-]+$/.test(file)
const pathOf = (file: string) => `_doc/${file}.db`
const asResult = (failure: SqlFailure) => failure
const hasWorked = (call: Promise<unknown>) => call.then(() => true, () => false)

/** Runs a call. If it throws, as for a bad argument, the error is logged and the result is undefined. */
async function checked<Result>(db: string, call: () => Promise<Result>): Promise<Result | undefined> {
  try {
    demand(db, '缺少参数：db')
    return await call()
  }
  catch (failure) {
    console.error('common/utils/db', failure instanceof BadArgument ? failure.message : failure)
  }
}

function open(db = LOCAL, file = FILE): Promise<boolean | undefined> {
  return checked(db, () => {
    demand(isFileName(file), '参数 file 无效')
    return hasWorked(sqlite.open(db, pathOf(file)))
  })
}

function close(db = LOCAL): Promise<boolean> {
  return hasWorked(sqlite.close(db))
}

function isOpen(db = LOCAL, file = FILE): boolean {
  return isFileName(file) && sqlite.isOpen(db, pathOf(file))
}

async function executeSql(sql: string, db = LOCAL): Promise<DbResult> {
  // Fails if the database is open already, which does no harm.
  await open(db)
  return sqlite.execute(db, sql).then(() => ({ ...SUCCESS }), asResult)
}

/** The database must have been opened. */
function selectSql(sql: string, db = LOCAL): Promise<DbResult<SqlRow[]>> {
  return sqlite.select(db, sql).then(data => ({ ...SUCCESS, data }), asResult)
}

function createTable(table: string, columns: Column[] = [], db = LOCAL) {
  return checked(db, () => executeSql(createStatement(table, columns), db))
}

function getTables(db = LOCAL) {
  return checked(db, async (): Promise<DbResult<string[]>> => {
    await open(db)
    const { data, ...result } = await selectSql('select * FROM sqlite_master where type="table"', db)
    return data ? { ...result, data: data.map(({ name }) => String(name)).filter(name => name !== ANDROID_TABLE) } : result
  })
}

/** Inserts the records one by one. Stops at the first failure and returns it. */
function insert(table: string, records: DbRecord | DbRecord[] = [], db = LOCAL) {
  return checked(db, async (): Promise<DbResult> => {
    for (const statement of insertStatements(table, records)) {
      const result = await executeSql(statement, db)
      if (result.code)
        return result
    }
    return { ...SUCCESS }
  })
}

function select(query: Query) {
  const db = query?.db || LOCAL
  return checked(db, () => selectSql(selectStatement(query), db))
}

/** The device's own databases. No call rejects. */
export default { open, close, isOpen, executeSql, selectSql, createTable, getTables, insert, select }
