import type { Session } from './system/session'
import { Hono } from 'hono'
import { account } from './areas/account'
import { login } from './areas/account/login'
import { ownUser } from './areas/account/user'
import { customers } from './areas/customers'
import { delivery } from './areas/delivery'
import { goods } from './areas/goods'
import { money } from './areas/money'
import { orders } from './areas/orders'
import { print } from './areas/print'
import { purchase } from './areas/purchase'
import { reports } from './areas/reports'
import { returns } from './areas/returns'
import { sale } from './areas/sale'
import { staff } from './areas/staff'
import { stock } from './areas/stock'
import { visits } from './areas/visits'
import { voice } from './areas/voice'
import { registerBills } from './bills/registry'
import { allBillRoutes } from './bills/routes'
import { billsOf } from './bills/store'
import { answer, failed, unknownCall } from './kit/envelope'
import { fillCatalog } from './system/catalog'
import { lastSmsCode, requireLogin, requireTenant } from './system/session'
import { sampleUsers } from './system/users'
import { createWorld } from './system/world'

/** An area may build on those before it. */
const areas = [account, goods, customers, staff, sale, orders, returns, purchase, stock, money, delivery, print, voice, visits, reports]

fillCatalog(areas)
registerBills(areas)

/** A development back end with its own sample data, kept in memory. */
export function createApp(): Hono<Session> {
  let world = createWorld()
  let unknownCalls: string[] = []

  const business = new Hono<Session>()
    .route('/', login)
    .use(requireLogin)
    .route('/', ownUser)
    .use(requireTenant)
    // Books the sample bills at a tenant's first request: before a handler reads the ledger or changes master records that the bills use.
    .use((c, next) => {
      billsOf(c.var.tenant)
      return next()
    })
  for (const routes of [...areas.flatMap(area => area.routes ?? []), allBillRoutes()])
    business.route('/', routes)

  const app = new Hono<Session>({
    // The app joins its base address and the path with a second slash.
    getPath: request => new URL(request.url).pathname.replace(/\/{2,}/g, '/'),
  })
  app.onError(failed)
  app.notFound((c) => {
    unknownCalls.push(`${c.req.method} ${c.req.path}`)
    return unknownCall(c)
  })
  app.use(async (c, next) => {
    c.set('world', world)
    await next()
  })

  for (const routes of areas.flatMap(area => area.openRoutes ?? []))
    app.route('/', routes)
  app.route('/api/v1/biz', business)

  // The business back end has none of these. They are for tests and for trying the app: sample logins, SMS codes, calls that found no answer.
  app.get('/dev/users', c => answer(c, sampleUsers()))
  app.get('/dev/sms', c => answer(c, lastSmsCode(world, c.req.query('phone') ?? '')))
  app.get('/dev/unknown', c => answer(c, unknownCalls))
  app.post('/dev/reset', (c) => {
    world = createWorld()
    unknownCalls = []
    return answer(c)
  })
  return app
}
