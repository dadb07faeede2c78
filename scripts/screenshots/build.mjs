// npm run screenshots: the strip of pages in the README. KEEP_BUILD=1 takes the web build that is there.
import process from 'node:process'
import { installBrowser, installPackages, runPackage } from '../setup.mjs'

installPackages()
installBrowser()
if (!process.env.KEEP_BUILD)
  runPackage('uni', ['build'], { VITE_ENV: 'dev' })
runPackage('playwright', ['test', '--config=scripts/screenshots'])
