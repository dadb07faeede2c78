// npm run bad-days [SEED] [WALKS]: somebody enters, corrects and saves a bill on a bad network, WALKS times (33). In the
// end the server must have what he typed, once, or he was told. Walks are numbered from SEED (1), so that
// `npm run bad-days 17 1` plays the 17th again. KEEP_BUILD takes the web build as it stands, CALM leaves the network well,
// TELL tells every story and not only those of failures, and WORKERS (3) walk at a time.
import process from 'node:process'
import { installBrowser, installPackages, runPackage } from './setup.mjs'

const [SEED = '1', WALKS = '33'] = process.argv.slice(2)
const { KEEP_BUILD, WORKERS = '3' } = process.env

installPackages()
installBrowser()
if (!KEEP_BUILD)
  runPackage('uni', ['build'], { VITE_ENV: 'dev' })
runPackage('playwright', ['test', '-c', 'tests/bad-days/config.ts', `--workers=${WORKERS}`], { SEED, WALKS })
