import { resolve } from 'node:path'
import { Script } from 'node:vm'
import { once } from 'es-toolkit'
import { buildSync } from 'esbuild'

const PACKAGES = resolve('node_modules/@dcloudio')

/** A packed app finds the framework's members as globals. */
const ENTRY = `
  import * as vue from 'vue'
  import runtime from '@dcloudio/uni-app-plus/dist/uni.runtime.esm.js'
  import { initApp } from '@dcloudio/uni-app-plus/dist/uni.vue.js'

  function createVueApp(...args) {
    const app = vue.createApp(...args)
    const { mount } = app
    initApp(app)
    app.mount = (place) => {
      const root = mount(place)
      runtime.__registerApp(root)
      return root
    }
    return app
  }

  // On Android Vue itself has no timers.
  function defineAsyncComponent(options) {
    if (options.delay !== 0)
      throw new TypeError('setTimeout is not a function')
    return vue.defineAsyncComponent(options)
  }

  Object.assign(globalThis, runtime, { Vue: { ...vue, createVueApp, defineAsyncComponent } })
`

/** The framework's own phone runtime, which packing puts beside the app's script. */
export const frameworkScript = once(() => {
  const { outputFiles: [bundle] } = buildSync({
    stdin: { contents: ENTRY, resolveDir: resolve() },
    bundle: true,
    write: false,
    format: 'iife',
    target: 'es2020',
    tsconfigRaw: '{}',
    logLevel: 'error',
    alias: { vue: `${PACKAGES}/uni-app-vue/dist/vue.runtime.esm.prod.js` },
    define: {
      'process.env.NODE_ENV': '"production"',
      '__VUE_OPTIONS_API__': 'true',
      '__VUE_PROD_DEVTOOLS__': 'false',
      '__VUE_PROD_HYDRATION_MISMATCH_DETAILS__': 'false',
      'global': 'globalThis',
      // Tells Vue the system: on iOS it draws by a timer, not at the end of the task.
      'exports.platform': 'plus.os.name',
    },
  })
  return new Script(bundle.text, { filename: 'framework.js' })
})
