import type { Hono } from 'hono'
import type { BillAdditions } from '../bills/registry'
import type { Additions } from '../system/catalog'
import type { Session } from '../system/session'

/** All that one area of the business brings. Its data hangs on the tenant: see `belongingTo`. */
export interface Area extends Additions, BillAdditions {
  /** The business calls of a user in his tenant. */
  routes?: Hono<Session>[]
  /** Calls that anybody may make, unless a route itself asks for a login. Their paths are whole: nothing is put in front. */
  openRoutes?: Hono<Session>[]
}
