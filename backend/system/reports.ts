import type { Context } from 'hono'
import type { Row } from '../kit/records'
import type { Caller, Session } from './session'
import { Records } from '../kit/records'

export type Condition = Record<string, unknown>

/** Works out a report. Its rows are kept under the id of the task, to be read page by page. */
export type Report = (c: Context<Session>, condition: Condition, taskId: string) => Pick<Records<Row>, 'page' | 'rows'> & Pick<Declaration<Row>, 'showsProfit'>

interface Declaration<R> {
  rows: (caller: Caller, condition: Condition, c: Context<Session>) => R[]
  /** What to sort the rows by, for each column that the app may ask for. */
  sorts?: Record<string, (row: R) => string | number | undefined>
  totals?: (rows: R[]) => Record<string, unknown>
  /** Shows profits also to users who see no costs, as their commission depends on them. */
  showsProfit?: boolean
}

export function report<R extends Row>({ rows, sorts, totals, showsProfit }: Declaration<R>): Report {
  return (c, condition, taskId) => {
    const records = new Records(rows(c.var, condition, c), { sorts, aggregate: found => ({ taskId, ...totals?.(found) }) })
    return { rows: records.rows, page: query => records.page(query), showsProfit }
  }
}
