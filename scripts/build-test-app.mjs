// npm run build:test-app: the phone build that the tests run. Its host leads nowhere but in those tests.
// The bench passes the folder of a project, and sets WHOLE_SCRIPT for a script that isn't cut into parts.
import { join } from 'node:path'
import process from 'node:process'
import { root, runPackage } from './setup.mjs'

const project = join(root, process.argv[2] ?? '.')

runPackage('uni', ['build', '-p', 'app'], {
  VITE_ENV: 'dev',
  VITE_DEV_HOST: 'http://back-end.test',
  UNI_OUTPUT_DIR: join(project, process.env.WHOLE_SCRIPT ? 'dist/test/whole-app' : 'dist/test/app'),
}, project)
