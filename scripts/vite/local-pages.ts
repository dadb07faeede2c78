import type { Plugin } from 'vite'
import { existsSync, readFileSync } from 'node:fs'
import { join } from 'node:path'

const FOLDER = 'hybrid/html'

/** The app's own plain web pages (the launch page). The builds carry the folder by themselves, the development server leaves it out. */
export function localPages(): Plugin {
  const root = join(process.cwd(), 'src', FOLDER)
  return {
    name: 'local-pages',
    configureServer(server) {
      server.middlewares.use(`/${FOLDER}`, (request, response, next) => {
        const file = join(root, new URL(request.url ?? '', 'http://app').pathname)
        if (!file.endsWith('.html') || !existsSync(file))
          return next()
        response.setHeader('Content-Type', 'text/html; charset=utf-8')
        response.end(readFileSync(file))
      })
    },
  }
}
