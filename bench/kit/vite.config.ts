import { fileURLToPath } from 'node:url'
import uniPlugin from '@dcloudio/vite-plugin-uni'
import Components from '@uni-helper/vite-plugin-uni-components'
import { defineConfig } from 'vite'

const uni = ('default' in uniPlugin ? uniPlugin.default : uniPlugin) as typeof uniPlugin
const app = fileURLToPath(new URL('../../src', import.meta.url))

export default defineConfig({
  base: './',
  plugins: [
    Components({ globs: [`${app}/components/public/*/pub-*.vue`], dts: false }),
    uni(),
    // After the framework, which takes "@" for this project's own folder.
    { name: 'app-source', enforce: 'post', config: () => ({ resolve: { alias: { '@': app } } }) },
  ],
})
