import type { Plugin } from 'vite'

/** The machine's own name, or an IP address. */
const OWN = /^(?:localhost|[\d.]+|\[[\da-f:]+\])(?::\d+)?$/i

/**
 * Keeps other websites from reading the files of this machine through the development server. Such a site can point its own
 * name at this machine: the browser then sends that name with this server's port as the `host`, and is refused. A name without
 * a port is that of a workspace in the web, which passes requests on to this server.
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
