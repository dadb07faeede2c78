import type { Sqlite } from './types'

export const phoneSqlite: Sqlite = {
  open: (name, path) => new Promise((success, fail) => plus.sqlite.openDatabase({ name, path, success, fail })),
  close: name => new Promise((success, fail) => plus.sqlite.closeDatabase({ name, success, fail })),
  isOpen: (name, path) => plus.sqlite.isOpenDatabase({ name, path }),
  execute: (name, sql) => new Promise((success, fail) => plus.sqlite.executeSql({ name, sql: [sql], success, fail })),
  select: (name, sql) => new Promise((success, fail) => plus.sqlite.selectSql({ name, sql, success, fail })),
}
