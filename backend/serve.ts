/** Serves the built web app and the development back end on one address. */
import process from 'node:process'
import { serve } from '@hono/node-server'
import { serveStatic } from '@hono/node-server/serve-static'
import { createApp } from './app'
import { serveDictation } from './areas/voice/dictation'

const { PORT = '8080', APP_DIR = 'dist/build/h5' } = process.env

const app = createApp()
app.use(serveStatic({ root: APP_DIR }))

const server = serve({ fetch: app.fetch, port: Number(PORT), hostname: '127.0.0.1' }, ({ address, port }) => {
  console.log(`http://${address}:${port}`)
})
serveDictation(server)
