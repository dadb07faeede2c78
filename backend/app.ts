import type { Session } from './system/session'
import { Hono } from 'hono'
import { sampleUsers } from './system/users'
import { answer, failed, unknownCall } from './kit/envelope'
import { account } from './areas/account/user'
import { printServer, printSetup, sharedBills } from './areas/print/billFiles'
import { bills } from './bills/routes'
import { company } from './areas/account/company'
import { drafts } from './bills/drafts'
import { goods } from './areas/goods/lists'
import { home } from './areas/account/toDos'
import { login } from './areas/account/login'
import { lookups } from './areas/money/offsets'
import { mall } from './areas/staff/mall'
import { masterData } from './areas/goods/records'
import { materials } from './areas/account/materials'
import { notices } from './areas/account/notices'
import { onlinePayment, paymentPage } from './areas/sale/onlinePayment'
import { parties } from './areas/customers/parties'
import { saleImports } from './areas/orders/routes'
import { sales } from './areas/sale/routes'
import { settings } from './areas/account/settings'
import { setup } from './areas/account/setup'
import { system } from './areas/account/system'
import { web } from './areas/account/web'
import { lastSmsCode, requireLogin, requireTenant } from './system/session'
import { createWorld } from './system/world'

/** The business calls of one tenant. A new area adds its routes here. */
const areas = [company, setup, materials, settings, home, notices, system, masterData, parties, goods, lookups, saleImports, sales, onlinePayment, bills, drafts, printSetup]

/** A development back end with its own sample data, kept in memory. */
export function createApp(): Hono<Session> {
  let world = createWorld()

  const business = new Hono<Session>()
    .route('/', login)
    .use(requireLogin)
    .route('/', account)
    .use(requireTenant)
  for (const area of areas)
    business.route('/', area)

  const app = new Hono<Session>({
    // The app joins its base address and the path with a second slash.
    getPath: request => new URL(request.url).pathname.replace(/\/{2,}/g, '/'),
  })
  app.onError(failed)
  app.notFound(unknownCall)
  app.use(async (c, next) => {
    c.set('world', world)
    await next()
  })

  app.route('/', web)
  app.route('/', paymentPage)
  app.route('/', sharedBills)
  app.route('/api/v1/biz', business)
  app.route('/api/v1/print', printServer)
  app.use('/prod-api/*', requireLogin, requireTenant)
  app.route('/prod-api/Api/Web', mall)

  // Only here, for tests and for whoever tries the app: its logins, and the SMS that nobody sends.
  app.get('/dev/users', c => answer(c, sampleUsers))
  app.get('/dev/sms', c => answer(c, lastSmsCode(world, c.req.query('phone') ?? '')))
  app.post('/dev/reset', (c) => {
    world = createWorld()
    return answer(c)
  })
  return app
}
