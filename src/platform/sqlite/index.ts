import type { Sqlite } from './types'
// #ifdef H5
import { browserSqlite } from './browser'
// #endif
import { phoneSqlite } from './phone'

export type * from './types'

function ofThisDevice(): Sqlite {
  let service = phoneSqlite
  // #ifdef H5
  service = browserSqlite
  // #endif
  return service
}

export const sqlite = ofThisDevice()
