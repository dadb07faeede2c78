// npm run build:test-app: the phone build that tests/phone runs. Its host leads nowhere but in those tests.
import { join } from 'node:path'
import { root, runPackage } from './setup.mjs'

runPackage('uni', ['build', '-p', 'app'], {
  VITE_ENV: 'dev',
  VITE_DEV_HOST: 'http://back-end.test',
  UNI_OUTPUT_DIR: join(root, 'dist/test/app'),
})
