export type SqlRow = Record<string, unknown>

/** What a call that fails is rejected with. Its code is never 0. */
export interface SqlFailure {
  code: number
  message: string
}

/** The device's SQLite. A database is opened on a file, and known by its name from then on. */
export interface Sqlite {
  open: (name: string, path: string) => Promise<unknown>
  close: (name: string) => Promise<unknown>
  isOpen: (name: string, path: string) => boolean
  /** A statement that gives no rows. */
  execute: (name: string, sql: string) => Promise<unknown>
  select: (name: string, sql: string) => Promise<SqlRow[]>
}
