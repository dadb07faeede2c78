// npm test: everything that a change must pass, the browser tests last.
import { installBrowser, installPackages, runPackage } from './setup.mjs'

const DEVELOPMENT = { VITE_ENV: 'dev' }

installPackages()
const browser = installBrowser()
runPackage('eslint', ['.'])
runPackage('vue-tsc', ['--noEmit'])
runPackage('vitest', ['run'])
runPackage('uni', ['build', '-p', 'app'])
runPackage('uni', ['build'], DEVELOPMENT)
runPackage('playwright', ['test'], { CHROME_PATH: browser })
