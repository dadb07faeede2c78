import type { Plugin } from 'vite'
import { normalizePath } from 'vite'

const RUNTIME = 'uni-h5/dist/uni-h5.es.js'
const AT_ONCE = 'createRouter(createRouterOptions())'

/** Code that is added to the framework's runtime, and uses its names. The home tab is the first route. */
const LATE = `
function createRouterWithLateRoutes() {
  if (!['', '#/'].includes(location.hash))
    return ${AT_ONCE}
  const [home, ...late] = __uniRoutes
  const addLate = () => late.splice(0).forEach(route => router.addRoute(route))
  // Ahead of the router's own listener.
  addEventListener('popstate', addLate)
  const router = createRouter({ ...createRouterOptions(), routes: [home] })
  for (const way of ['push', 'replace']) {
    const go = router[way]
    router[way] = (to) => {
      addLate()
      return go(to)
    }
  }
  setTimeout(addLate, 600)
  return router
}`

/**
 * The router makes a pattern of each of some 300 paths before it shows the first page. If the app starts on
 * the home tab, the router gets the other paths a moment later, or as soon as the app leaves the tab.
 */
export function lateRoutes(): Plugin {
  return {
    name: 'late-routes',
    apply: (_, { command }) => command === 'build' && process.env.UNI_PLATFORM === 'h5',
    enforce: 'pre',
    transform(code, id) {
      if (!normalizePath(id).endsWith(RUNTIME))
        return
      if (!code.includes(AT_ONCE))
        throw new Error('The framework makes its router in another way now.')
      return { code: code.replace(AT_ONCE, 'createRouterWithLateRoutes()') + LATE, map: null }
    },
  }
}
