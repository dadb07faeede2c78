import type { Plugin } from 'vite'

const HELPER = '\0vite/preload-helper.js'

/** Puts `platform/preload` in the place of the bundler's helper, which never asks twice for a file. */
export function ownPreload(): Plugin {
  return {
    name: 'own-preload',
    apply: 'build',
    enforce: 'pre',
    load(id) {
      if (id === HELPER && process.env.UNI_PLATFORM === 'h5')
        return 'export { preload as __vitePreload } from \'/src/platform/preload.ts\''
    },
  }
}
