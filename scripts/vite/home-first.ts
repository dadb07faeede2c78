import type { Plugin } from 'vite'

const DOCUMENT = '/index.html'
const ENTRY = 'src/main.ts'
const HOME = 'src/pages/home/index.vue'

/**
 * The web build loads each page when it is opened. The app opens on the home tab, so this one
 * comes with the app's own script: nothing to wait for in between.
 */
export function homeFirst(): Plugin {
  return {
    name: 'home-first',
    apply: (_, { command }) => command === 'build' && process.env.UNI_PLATFORM === 'h5',
    // Small files are merged into larger ones. A file with a name is left alone, so no later page's code slows the start.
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
