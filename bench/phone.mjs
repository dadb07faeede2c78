import { spawnSync } from 'node:child_process'
import { join } from 'node:path'
import process from 'node:process'
import { pathToFileURL } from 'node:url'
import { once } from 'es-toolkit'
import { buildSync } from 'esbuild'
import { root } from '../scripts/setup.mjs'

/** The functions with which the tests handle a phone. */
const WORDS = `
  export * from './tests/support/app'
  export { holdDevice } from './tests/support/device'
  export { Phone } from './tests/support/phone/phone'
  export { key } from './tests/support/sale'
`

/** Bundles those functions of the tests: Node can't read their TypeScript by itself. */
export const loadWords = once(() => {
  const outfile = join(root, 'dist/test/words.mjs')
  buildSync({ stdin: { contents: WORDS, resolveDir: root }, outfile, bundle: true, packages: 'external', platform: 'node', format: 'esm' })
  return import(pathToFileURL(outfile).href)
})

const built = new Set()

/** Makes the project's phone build if need be, and returns its folder. */
function build(project, isWhole) {
  const folder = join(root, project, isWhole ? 'dist/test/whole-app' : 'dist/test/app')
  if (process.env.KEEP_BUILD || built.has(folder))
    return folder
  const { status } = spawnSync(process.execPath, [join(root, 'scripts/build-test-app.mjs'), project], {
    stdio: ['ignore', 'ignore', 'inherit'],
    env: { ...process.env, WHOLE_SCRIPT: isWhole ? '1' : '' },
  })
  if (status)
    process.exit(status)
  built.add(folder)
  return folder
}

/** A phone with the project's phone build, not yet started. Its browser page can be passed to the functions of the tests. */
export async function newPhone(project, { page, backEnd, isWhole }) {
  const folder = build(project, isWhole)
  const { Phone, holdDevice } = await loadWords()
  const phone = await Phone.inHand(page, { backEnd, folder })
  holdDevice(page, phone)
  return phone
}
