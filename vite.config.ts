import uniPlugin from '@dcloudio/vite-plugin-uni'
import Components from '@uni-helper/vite-plugin-uni-components'
import { UniUIResolver } from '@uni-helper/vite-plugin-uni-components/resolvers'
import { defineConfig } from 'vite'
import { backend } from './scripts/vite/backend'
import { localPages } from './scripts/vite/local-pages'

// The framework's plugin is a CommonJS module: its default export arrives wrapped.
const uni = ('default' in uniPlugin ? uniPlugin.default : uniPlugin) as typeof uniPlugin

export default defineConfig({
  plugins: [
    Components({
      globs: ['src/components/public/*/pub-*.vue', 'src/components/business/*/biz-*.vue'],
      dts: 'src/components.d.ts',
      resolvers: [UniUIResolver()],
    }),
    uni(),
    localPages(),
    backend(),
  ],
  server: { port: Number(process.env.PORT) || 5173, host: '127.0.0.1' },
})
