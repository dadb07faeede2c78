import type { OutputChunk } from 'rollup'
import type { Plugin } from 'vite'
import { basename, resolve } from 'node:path'
import { normalizePath } from 'vite'

const ENTRY = 'app-service.js'
const PAGE_LIST = 'pages-json-js'
const PAGE_IMPORT = /^import (\w+) from '(\.\/pages\/.+)'$/gm
const PAGE = '\0page:'
const CLOUD = '@dcloudio/uni-cloud'

/** The platform's own modules, which it lends the script as globals. */
const LENT = '{vue:Vue,"@vue/shared":uni.VueShared}'

const ENTRY_SOURCE = normalizePath(resolve('src/main.ts'))

/** The polyfills must run first, but the framework puts the pages ahead of the entry's own first import. */
function polyfillsFirst(code: string, id: string) {
  if (id === ENTRY_SOURCE)
    return { code: `import './platform/polyfills';${code}`, map: null }
}

/** For `npm run bench` alone, which measures the parts against a script whose modules all run at the start. */
export function wholeScript(): Plugin {
  return {
    name: 'whole-script',
    enforce: 'post',
    transform: polyfillsFirst,
    outputOptions: options => ({ ...options, manualChunks: undefined, inlineDynamicImports: true }),
  }
}

/**
 * A phone runs one script, and would run every module in it before the first page stands. Here each
 * page, and each `import()` of the app, is a function in that script: it runs when it is first used.
 */
export function scriptParts(): Plugin {
  let banner = ''

  return {
    name: 'script-parts',
    apply: () => process.env.UNI_PLATFORM === 'app',
    enforce: 'post',
    resolveId: id => id.startsWith(PAGE) ? id : undefined,
    load(id) {
      // A part begins with this module, not with the page itself: else the framework would gather the page's styles in another order.
      if (id.startsWith(PAGE))
        return `export { default } from ${JSON.stringify(id.slice(PAGE.length))}`
      // An empty stand-in for the framework's cloud client: a picker of the component library asks whether it is there.
      if (normalizePath(id).includes(CLOUD))
        return 'export const uniCloud = {}\nexport default uniCloud'
    },

    async transform(code, id) {
      if (!id.endsWith(PAGE_LIST) || !code.includes('__definePage'))
        return polyfillsFirst(code, id)
      let list = code
      for (const [line, name, path] of code.matchAll(PAGE_IMPORT)) {
        const page = await this.resolve(path, id)
        const fileName = `${name}.js`
        this.emitFile({ type: 'chunk', id: PAGE + page!.id, fileName, preserveSignature: 'exports-only' })
        // Like a promise, but at once: the framework reads the page as soon as it has asked for it.
        list = list.replace(line, `const ${name} = () => ({ then: use => use(require('./${fileName}')) })`)
      }
      if (list === code)
        throw new Error('The framework lists its pages in another way now.')
      return { code: list, map: null }
    },

    /** The framework gathers a page's styles along static imports only: a component behind `import()` would have none. */
    buildEnd() {
      for (const id of this.getModuleIds()) {
        const module = this.getModuleInfo(id)!
        if (module.dynamicallyImportedIds.length)
          Object.defineProperty(module, 'importedIds', { value: [...module.importedIds, ...module.dynamicallyImportedIds] })
      }
    },

    outputOptions(options) {
      if (options.entryFileNames !== ENTRY)
        return
      banner = options.banner as string
      return {
        ...options,
        banner: '',
        name: undefined,
        format: 'cjs',
        exports: 'named',
        esModule: false,
        externalLiveBindings: false,
        freeze: false,
        interop: 'esModule',
        // This marks each module with a symbol, by which Vue tells it from the component that it exports.
        generatedCode: 'es2015',
        hoistTransitiveImports: false,
        chunkFileNames: '[hash].js',
        hashCharacters: 'hex',
        // Every start needs both, so they are one part.
        manualChunks: { start: ['src/main.ts', 'src/pages/home/index.vue'].map(file => resolve(file)) },
      }
    },

    generateBundle: {
      order: 'post',
      handler(_, bundle) {
        const entry = bundle[ENTRY] as OutputChunk | undefined
        if (!entry)
          return
        const parts = Object.values(bundle).filter(file => file.type === 'chunk')
        const table = parts.map(({ fileName, code }) => `"./${basename(fileName)}":function(require,exports){${code}\n}`)
        entry.code = `${banner}
!function(){
var parts={${table.join(',\n')}},done=${LENT};
function require(name){if(!(name in done))parts[name](require,done[name]={});return done[name]}
require("./${ENTRY}")
}()`
        parts.filter(part => part !== entry).forEach(({ fileName }) => delete bundle[fileName])
      },
    },
  }
}
