import type { Plugin } from 'vite'

/** The phone runs the app as one script. Only the web build loads parts of it later. */
export function oneScript(): Plugin {
  return {
    name: 'one-script',
    outputOptions(options) {
      if (process.env.UNI_PLATFORM === 'app')
        return { ...options, manualChunks: undefined, inlineDynamicImports: true }
    },
  }
}
