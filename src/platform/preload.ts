/** Files that have come, or are on their way. One that has failed is forgotten, and asked for again. */
const files = new Map<string, Promise<void>>()

/**
 * Safari and Firefox remember a script that couldn't be preloaded, and refuse each later import of it, Safari even after
 * a reload. There a script comes with its import alone.
 */
const PRELOADS_SCRIPTS = navigator.userAgent.includes('Chrome/')

function link(href: string): Promise<void> {
  const isStyle = href.endsWith('.css')
  return new Promise((resolve, reject) => {
    const element = Object.assign(document.createElement('link'), { rel: isStyle ? 'stylesheet' : 'modulepreload', href })
    element.onload = () => resolve()
    element.onerror = () => {
      element.remove()
      files.delete(href)
      reject(new Error(`Unable to load ${href}`))
    }
    document.head.append(element)
    // No need to wait for a script: the import itself does, also in a browser that doesn't preload scripts.
    if (!isStyle)
      resolve()
  })
}

function load(file: string): Promise<void> | undefined {
  if (!PRELOADS_SCRIPTS && !file.endsWith('.css'))
    return undefined
  const href = import.meta.env.BASE_URL + file
  const isInStartPage = !files.has(href) && document.querySelector(`link[href="${href}"]`)
  if (!files.has(href) && !isInStartPage)
    files.set(href, link(href))
  return files.get(href)
}

/**
 * The built web app wraps this around each `import()`, in place of the bundler's own helper. That one counts a
 * style sheet as loaded even if it has failed once or is still on its way: the page would come up bare.
 */
export async function preload<Module>(importIt: () => Promise<Module>, needed: string[] = []): Promise<Module> {
  await Promise.all(needed.map(load))
  return importIt()
}
