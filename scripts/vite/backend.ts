import type { Plugin } from 'vite'
import { getRequestListener } from '@hono/node-server'
import { serveDictation } from '../../backend/areas/voice/dictation'

const PATHS = /^\/(?:api|prod-api|mbiz|media|files|dev)\//

type Listener = ReturnType<typeof getRequestListener>

/** `npm start` serves the app and the development back end on one address. */
export function backend(): Plugin {
  let loaded: unknown
  let listener: Listener

  return {
    name: 'development-back-end',
    apply: 'serve',
    configureServer(server) {
      if (server.httpServer)
        serveDictation(server.httpServer)
      server.middlewares.use(async (request, response, next) => {
        if (!PATHS.test(request.url ?? ''))
          return next()
        try {
          // Loaded through Vite, so that a change in the back end applies without a restart.
          const module = await server.ssrLoadModule('/backend/app.ts')
          if (module !== loaded) {
            loaded = module
            listener = getRequestListener(module.createApp().fetch)
          }
          await listener(request, response)
        }
        catch (error) {
          next(error)
        }
      })
    },
  }
}
