import type { Plugin } from 'vite'
import { resolve } from 'node:path'
import { normalizePath } from 'vite'

const LATE_IMPORT = /\bimport\(\s*(["'][^"']+["'])\s*\)/g

/** Styles are collected along static imports only: a component behind `import()` would come bare. */
function importAtOnce(code: string): string {
  const imports: string[] = []
  const body = code.replace(LATE_IMPORT, (_, path: string) => {
    const name = `__late${imports.length}`
    imports.push(`import * as ${name} from ${path}`)
    return `Promise.resolve().then(() => ${name})`
  })
  return [body, ...imports].join('\n')
}

/**
 * The phone runs the app as one script. Only the web build loads parts of it later: the app
 * writes `import()` for both.
 */
export function oneScript(): Plugin {
  const source = normalizePath(resolve('src'))
  return {
    name: 'one-script',
    apply: () => process.env.UNI_PLATFORM === 'app',
    enforce: 'post',
    transform(code, id) {
      if (!id.startsWith(source) || !/\.(?:ts|vue)$/.test(id))
        return
      // The framework puts the pages ahead of the entry's own first import.
      const first = id === `${source}/main.ts` ? 'import \'./platform/polyfills\';' : ''
      return { code: first + importAtOnce(code), map: null }
    },
    outputOptions: options => ({ ...options, manualChunks: undefined, inlineDynamicImports: true }),
  }
}
