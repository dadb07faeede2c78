import { spawnSync } from 'node:child_process'
import { join } from 'node:path'
import process from 'node:process'
import { pathToFileURL } from 'node:url'
import { once } from 'es-toolkit'
import { buildSync } from 'esbuild'
import { root } from '../scripts/setup.mjs'

/** The rig of the tests, whose TypeScript Node can't read by itself. */
const loadRig = once(() => {
  const outfile = join(root, 'dist/test/rig.mjs')
  buildSync({ entryPoints: [join(root, 'tests/phone/rig/phone.ts')], outfile, bundle: true, packages: 'external', platform: 'node', format: 'esm' })
  return import(pathToFileURL(outfile).href)
})

const built = new Set()

/** Tells where the build is. */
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

/** A phone with the project's phone build, not yet started. */
export async function newPhone(project, { browser, backEnd, isWhole }) {
  const folder = build(project, isWhole)
  const { Phone } = await loadRig()
  return new Phone({ browser, backEnd, folder })
}
