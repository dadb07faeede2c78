import type { Session } from './session'
import { Hono } from 'hono'
import { sampleUsers } from './data/users'
import { answer, failed, unknownCall } from './envelope'
import { account } from './routes/account'
import { printServer, printSetup, sharedBills } from './routes/billFiles'
import { bills } from './routes/bills'
import { company } from './routes/company'
import { drafts } from './routes/drafts'
import { goods } from './routes/goods'
import { home } from './routes/home'
import { login } from './routes/login'
import { lookups } from './routes/lookups'
import { mall } from './routes/mall'
import { masterData } from './routes/masterData'
import { materials } from './routes/materials'
import { notices } from './routes/notices'
import { onlinePayment, paymentPage } from './routes/onlinePayment'
import { parties } from './routes/parties'
import { saleImports } from './routes/saleImports'
import { sales } from './routes/sales'
import { settings } from './routes/settings'
import { setup } from './routes/setup'
import { system } from './routes/system'
import { web } from './routes/web'
import { lastSmsCode, requireLogin, requireTenant } from './session'
import { createWorld } from './world'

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
