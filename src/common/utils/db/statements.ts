/**
 * Builds SQL statements from plain objects. Names, numbers and values are checked, so that none of them
 * can change what a statement does. A column's type and the fragments of a query are the caller's own SQL,
 * and go in unchecked.
 */

export interface Column {
  field: string
  type: string
  length?: number
  primaryKey?: boolean
  autoIncrement?: boolean
  notNull?: boolean
}

export type DbRecord = Record<string, string | number | boolean | null>

export interface Query {
  db?: string
  table: string
  /** These five are fragments of SQL, without their keywords. */
  field?: string
  where?: string
  group?: string
  having?: string
  order?: string
  limit?: number
  page?: [number?: number, size?: number]
}

/** An argument from which no statement can be built. */
export class BadArgument extends Error {}

export function demand(isRight: unknown, objection: string): asserts isRight {
  if (!isRight)
    throw new BadArgument(objection)
}

function plainName(name: unknown, objection: string): string {
  demand(typeof name === 'string' && /^[a-z_\u4E00-\u9FA5][\w\u4E00-\u9FA5]*$/i.test(name), objection)
  return name
}

function wholeNumber(number: unknown, objection: string): number {
  demand(Number.isSafeInteger(number) && Number(number) >= 0, objection)
  return Number(number)
}

function tableName(table: string): string {
  demand(table, '缺少参数：table')
  return plainName(table, '参数 table 无效')
}

const BAD_FIELDS = '参数 fields 无效'
const BAD_DATA = '参数 data 无效'
const BAD_PAGE = '参数page无效'

function definition(column: Column): string {
  const name = plainName(column?.field, BAD_FIELDS)
  const { type, length, primaryKey, autoIncrement, notNull } = column
  const size = length ? `(${wholeNumber(length, BAD_FIELDS)})` : ''
  return [name, type + size, primaryKey && 'PRIMARY KEY', autoIncrement && 'AUTOINCREMENT', notNull && 'NOT NULL'].filter(Boolean).join(' ')
}

export function createStatement(table: string, columns: Column[]): string {
  const name = tableName(table)
  demand(Array.isArray(columns) && columns.length, BAD_FIELDS)
  return `CREATE TABLE IF NOT EXISTS ${name}(${columns.map(definition).join(',')})`
}

function literal(value: unknown): string {
  if (typeof value === 'string')
    return `'${value.replace(/'/g, '\'\'')}'`
  if (value === null)
    return 'NULL'
  // Booleans are written as 1 and 0: the SQLite of older phones doesn't know the words "true" and "false".
  demand(typeof value === 'boolean' || Number.isFinite(value), BAD_DATA)
  return String(Number(value))
}

export function insertStatements(table: string, data: DbRecord | DbRecord[]): string[] {
  const name = tableName(table)
  demand(data, '缺少参数：data')
  const records = [data].flat()
  demand(records.length, BAD_DATA)
  return records.map((record) => {
    const columns = Object.keys(record ?? {}).map(key => plainName(key, BAD_DATA))
    demand(columns.length, BAD_DATA)
    return `INSERT INTO ${name} (${columns.join(',')}) VALUES(${Object.values(record).map(literal).join(',')})`
  })
}

function limitOf({ limit = 10, page = [] }: Query): string {
  demand(Array.isArray(page), BAD_PAGE)
  const [number, ownSize] = page
  const size = number && ownSize ? wholeNumber(ownSize, BAD_PAGE) : wholeNumber(limit, '参数 limit 无效')
  if (!number)
    return String(size)
  demand(Number.isSafeInteger(number), BAD_PAGE)
  return `${(Math.max(number, 1) - 1) * size},${size}`
}

export function selectStatement(query: Query): string {
  const from = `SELECT ${query?.field || '*'} FROM ${tableName(query?.table)}`
  const clauses = { 'WHERE': query.where, 'GROUP BY': query.group, 'HAVING': query.having, 'ORDER BY': query.order, 'LIMIT': limitOf(query) }
  return [from, ...Object.entries(clauses).filter(([, fragment]) => fragment).flat()].join(' ')
}
