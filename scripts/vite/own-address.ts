import type { Plugin } from 'vite'

/** The machine's own name or a number. */
const OWN = /^(?:localhost|[\d.]+|\[[\da-f:]+\])(?::\d+)?$/i

/**
 * The development server reads files of this machine. A website that is open beside the app can have its own name lead
 * here, and would then count as the app's page: no other name is answered.
 */
export function ownAddress(): Plugin {
  return {
    name: 'own-address',
    configureServer(server) {
      server.middlewares.use((request, response, next) => {
        if (OWN.test(request.headers.host ?? ''))
          return next()
        response.statusCode = 403
        response.end('This server answers at localhost and at numbered addresses alone.')
      })
    },
  }
}
