import uniPlugin from '@dcloudio/vite-plugin-uni'
import { defineConfig } from 'vite'

const uni = ('default' in uniPlugin ? uniPlugin.default : uniPlugin) as typeof uniPlugin

export default defineConfig({ base: './', plugins: [uni()] })
