import type { Plugin } from 'vite'
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'

const FOLDER = 'hybrid/html'

/**
 * The app's own plain web pages (the launch page). The phone build carries the folder by itself,
 * the web build leaves it out.
 */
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
    generateBundle() {
      if (process.env.UNI_PLATFORM !== 'h5')
        return
      for (const entry of readdirSync(root, { recursive: true, withFileTypes: true })) {
        if (!entry.isFile())
          continue
        const file = join(entry.parentPath, entry.name)
        this.emitFile({ type: 'asset', fileName: `${FOLDER}${file.slice(root.length)}`, source: readFileSync(file) })
      }
    },
  }
}
