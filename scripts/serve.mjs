// npm run serve: the built web app and the development back end on one port (PORT).
import process from 'node:process'
import { installPackages, runPackage } from './setup.mjs'

installPackages()
if (!process.env.KEEP_BUILD)
  runPackage('uni', ['build'], { VITE_ENV: 'dev' })
runPackage('tsx', ['backend/serve.ts'])
