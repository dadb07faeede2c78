/** Serves the built web app and the development back end on one address. */
import process from 'node:process'
import { serve } from '@hono/node-server'
import { serveStatic } from '@hono/node-server/serve-static'
import { createApp } from './app'
import { serveDictation } from './areas/voice/dictation'

// The sample logins are no secret: other machines reach this server only if LISTEN_ON says so.
const { PORT = '8080', LISTEN_ON = '127.0.0.1', APP_DIR = 'dist/build/h5' } = process.env

const app = createApp()
app.use(serveStatic({ root: APP_DIR }))

const server = serve({ fetch: app.fetch, port: Number(PORT), hostname: LISTEN_ON }, ({ address, port }) => {
  console.log(`http://${address}:${port}`)
})
serveDictation(server)
