// npm start: the app with hot reload and the development back end, on one address.
import { installPackages, runPackage } from './setup.mjs'

installPackages()
runPackage('uni', [], { VITE_ENV: 'dev' })
