import type { Plugin } from 'vite'

const HELPER = '\0vite/preload-helper.js'

/**
 * Puts `platform/preload` in the place of the bundler's helper, which never asks again for a file that
 * has failed to load. A phone app has all its files, so there each `import()` runs as it is.
 */
export function ownPreload(): Plugin {
  return {
    name: 'own-preload',
    apply: 'build',
    enforce: 'pre',
    load(id) {
      if (id !== HELPER)
        return
      return process.env.UNI_PLATFORM === 'h5'
        ? 'export { preload as __vitePreload } from \'/src/platform/preload.ts\''
        : 'export const __vitePreload = load => load()'
    },
  }
}
