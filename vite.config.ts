import uniPlugin from '@dcloudio/vite-plugin-uni'
import Components from '@uni-helper/vite-plugin-uni-components'
import { UniUIResolver } from '@uni-helper/vite-plugin-uni-components/resolvers'
import { UniEchartsResolver } from 'uni-echarts/resolver'
import { defineConfig } from 'vite'
import { backend } from './scripts/vite/backend'
import { sampleDictation } from './scripts/vite/dictation'
import { homeFirst } from './scripts/vite/home-first'
import { lateRoutes } from './scripts/vite/late-routes'
import { licences } from './scripts/vite/licences'
import { localPages } from './scripts/vite/local-pages'
import { mendLibraries } from './scripts/vite/mend-libraries'
import { needsHost } from './scripts/vite/needs-host'
import { ownAddress } from './scripts/vite/own-address'
import { ownPreload } from './scripts/vite/own-preload'
import { scriptParts, wholeScript } from './scripts/vite/script-parts'
import { shortRoutes } from './scripts/vite/short-routes'

// The framework's plugin is a CommonJS module: its default export arrives wrapped.
const uni = ('default' in uniPlugin ? uniPlugin.default : uniPlugin) as typeof uniPlugin

// The search for the app's components takes a bracket in this path for a pattern, and would find none of them.
if (/[()[\]{}]/.test(process.cwd()))
  throw new Error(`Rename or move the folder: no part of its path may have brackets, but this is ${process.cwd()}`)

const port = Number(process.env.PORT) || 5173

export default defineConfig({
  plugins: [
    ownAddress(),
    Components({
      globs: ['src/components/public/*/{pub-*,round-dot-icon}.vue', 'src/components/business/*/biz-*.vue'],
      // The phone build doesn't write this list: it would leave out the libraries' tags.
      dts: process.env.UNI_PLATFORM !== 'app' && 'src/components.d.ts',
      // The resolver of uni-ui comes last: it takes every tag that begins with "uni-".
      resolvers: [UniEchartsResolver(), UniUIResolver()],
    }),
    mendLibraries(),
    ownPreload(),
    uni(),
    shortRoutes(),
    lateRoutes(),
    needsHost(),
    process.env.WHOLE_SCRIPT ? wholeScript() : scriptParts(),
    localPages(),
    licences(),
    homeFirst(),
    backend(),
    sampleDictation(),
  ],
  build: {
    // The oldest browsers that know `gap` in flex boxes, as in manifest.json. For a phone's script engine the framework aims lower still.
    target: process.env.UNI_PLATFORM === 'app' ? undefined : ['chrome84', 'ios14.5'],
    // Fewer, larger files: each one is a journey on a bad network.
    rollupOptions: { output: { experimentalMinChunkSize: 24_000 } },
  },
  optimizeDeps: {
    // A package that is first found when a page needs it would reload the app under the user's finger.
    entries: ['src/**/*.vue'],
    // Bundled ahead of time, it would be there twice, and its parts would not find each other.
    exclude: ['uni-echarts'],
  },
  // Servers side by side don't throw out each other's packages.
  cacheDir: `node_modules/.vite/${port}`,
  // Unless told otherwise, the framework's server lets any website read any file of the disk.
  server: { port, host: '127.0.0.1', cors: false, fs: { strict: true } },
})
