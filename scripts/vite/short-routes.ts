import type { Plugin } from 'vite'

const ROUTES = '/pages-json-js'
const REGISTRY = '/src/pages.json'
const FILES = 'virtual:page-files'

/** How the framework writes the route of any page but the first. */
const ROUTE = /\{\n {2}path:'\/([^']+)',\n {2}component:.+\n {2}loader: (\w+)Loader,\n {2}meta: (.+)\n\}/g

/** Code that is added to the framework's routes, and uses its names. */
const SHORT_ROUTE = `
function shortRoute(route, bar, settings) {
  const meta = { ...settings, isNVue: false, navigationBar: { type: 'default', ...bar } }
  const loader = () => import('${FILES}')
    .then(files => files.default[route]())
    .then(file => setupPage(file.default, route + '.vue'))
  let page
  function setup() {
    page = page || defineAsyncComponent({ loader, ...AsyncComponentOptions })
    const query = getApp()?.$route?.query ?? {}
    return () => renderPage(page, query)
  }
  return { path: '/' + route, component: { setup }, loader, meta }
}`

/** The arguments of a short route that follow its path: the title bar and the other settings, without what nearly all pages share. */
function ownSettings(meta: string): string {
  const { navigationBar: { type, ...bar }, isNVue: _, ...settings } = JSON.parse(meta)
  const own = [type === 'default' ? bar : { type, ...bar }, ...Object.keys(settings).length ? [settings] : []]
  return own.map(part => JSON.stringify(part)).join(', ')
}

/**
 * Each page would add some 700 bytes to the first script of the web build: the code of its route,
 * the names of all the files that it needs, and its settings twice. Only its path and settings
 * stay there; the table of files is fetched with the first page that is opened.
 */
export function shortRoutes(): Plugin {
  const routes: string[] = []

  function shorten(code: string): string {
    const names: string[] = []
    const short = code.replace(ROUTE, (_, route: string, name: string, meta: string) => {
      routes.push(route)
      names.push(name)
      return `shortRoute('${route}', ${ownSettings(meta)})`
    })
    if (!names.length)
      throw new Error('The framework writes its routes in another way now.')
    const definitions = new RegExp(`^ *const (?:${names.join('|')})(?:Loader)? = .+$`, 'gm')
    return short.replace(definitions, '') + SHORT_ROUTE
  }

  /** The app itself only asks the registry which pages and tabs there are. */
  function pathsAlone(code: string): string {
    const { pages, tabBar } = JSON.parse(code) as { pages: { path: string }[], tabBar: unknown }
    return JSON.stringify({ pages: pages.map(({ path }) => ({ path })), tabBar })
  }

  return {
    name: 'short-routes',
    apply: (_, { command }) => command === 'build' && process.env.UNI_PLATFORM === 'h5',
    enforce: 'pre',
    resolveId: id => id === FILES ? `\0${FILES}` : undefined,
    load(id) {
      if (id === `\0${FILES}`)
        return `export default {${routes.map(route => `'${route}': () => import('/src/${route}.vue')`).join(',\n')}}`
    },
    transform(code, id) {
      if (id.endsWith(ROUTES))
        return { code: shorten(code), map: null }
      if (id.endsWith(REGISTRY))
        return { code: pathsAlone(code), map: null }
    },
  }
}
