import type { Plugin } from 'vite'

/** The machine's own name, or an IP address. */
const OWN = /^(?:localhost|[\d.]+|\[[\da-f:]+\])(?::\d+)?$/i

/**
 * The development server reads files of this machine. A website that is open beside the app can point its own name at this
 * machine, and would then count as the app's page. So a request for another name is refused if it also names this port, as
 * a browser does. A name without a port is that of a workspace in the web, which passes its pages on from here.
 */
export function ownAddress(): Plugin {
  return {
    name: 'own-address',
    configureServer(server) {
      server.middlewares.use((request, response, next) => {
        const { headers: { host = '' }, socket } = request
        if (OWN.test(host) || (!host.includes(':') && socket.localPort !== 80))
          return next()
        response.statusCode = 403
        response.end('This server answers at localhost and at numbered addresses alone.')
      })
    },
  }
}
