import type { Context } from 'hono'
import type { ListQuery, Records, Row, View } from '../kit/records'
import type { Session } from './session'
import { Hono } from 'hono'
import { answer, bodyOf } from '../kit/envelope'
import { newId } from '../kit/make'
import { fieldsOf } from '../kit/nothing'

interface Paths {
  list?: string
  detail?: string
  create?: string
  save?: string
  delete?: string
}

/** Whether the caller asks for all records, also those outside of his own rights. */
export function asksForAll(c: Context): boolean {
  return ['1', 'true'].includes(c.req.query('hasAll') ?? '')
}

/**
 * The usual calls of one kind of records, each under the path that the app uses for it:
 * `recordRoutes(c => customersOf(c.var.tenant), { list: '/customer/listPage', detail: '/customer/getone' })`.
 * A view leaves out records that the caller may not see, or adds what depends on him and his query.
 */
export function recordRoutes<R extends Row>(
  recordsOf: (c: Context<Session>) => Records<R>,
  paths: Paths,
  viewOf: (c: Context<Session>, data: Record<string, unknown>) => View<R> = () => row => row,
): Hono<Session> {
  const routes = new Hono<Session>()
  if (paths.list) {
    routes.post(paths.list, async (c) => {
      const query = await bodyOf<ListQuery>(c)
      return answer(c, recordsOf(c).page(query, viewOf(c, query.data ?? {})))
    })
  }
  if (paths.detail) {
    routes.get(paths.detail, (c) => {
      const [records, view] = [recordsOf(c), viewOf(c, {})]
      return answer(c, records.find(c.req.query('id'), view), fieldsOf(records.filter({}, view)))
    })
  }
  if (paths.create)
    routes.get(paths.create, c => answer(c, { id: newId() }))
  if (paths.save)
    routes.post(paths.save, async c => answer(c, recordsOf(c).save(await bodyOf<Partial<R>>(c))))
  if (paths.delete) {
    routes.post(paths.delete, async (c) => {
      const records = recordsOf(c)
      const unwanted = await bodyOf<Row[]>(c)
      return answer(c, unwanted.map(({ id }) => records.remove(id)
        ? { handleFlag: true, handleMsg: '删除成功' }
        : { handleFlag: false, handleMsg: '记录不存在或已被删除' }))
    })
  }
  return routes
}
