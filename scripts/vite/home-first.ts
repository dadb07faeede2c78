import type { Plugin } from 'vite'

const DOCUMENT = '/index.html'
const ENTRY = 'src/main.ts'
const HOME = 'src/pages/home/index.vue'

/**
 * The web build loads each page when it is opened. The app opens on the home tab, so that page is
 * loaded together with the app's own script, not after it.
 */
export function homeFirst(): Plugin {
  return {
    name: 'home-first',
    apply: (_, { command }) => command === 'build' && process.env.UNI_PLATFORM === 'h5',
    // The bundler merges small files into others, but not into one that is named here: so the start loads no later page's code.
    outputOptions: options => ({ ...options, manualChunks: id => id.endsWith(DOCUMENT) ? 'start' : undefined }),
    transform(code, id) {
      if (id.endsWith(ENTRY))
        return { code: `${code}\nimport '/${HOME}'`, map: null }
      // The entry imports the home tab but uses nothing of it: the bundler would drop it again.
      if (id.endsWith(HOME))
        return { code, map: null, moduleSideEffects: 'no-treeshake' }
    },
    /** Leaves out the warning that this page is no longer loaded by itself. */
    onLog(_, { message }) {
      return !message.includes(`${HOME} is dynamically imported`)
    },
  }
}
