// npm test: everything that a change must pass. What doesn't depend on each other runs side by side.
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { availableParallelism } from 'node:os'
import process from 'node:process'
import { installBrowser, installPackages, root } from './setup.mjs'

/** Whether steps can run side by side: a smaller machine would run out of memory, and be no quicker. */
const isRoomy = availableParallelism() >= 4

installPackages()
installBrowser()
const failed = []

/** Runs a script of package.json, and tells whether it has passed. Unless `isWatched`, its output is printed in one piece at the end. */
async function step(script, { env, isWatched } = {}) {
  const started = Date.now()
  const child = spawn(`npm run --silent ${script}`, {
    cwd: root,
    stdio: isWatched ? 'inherit' : ['ignore', 'pipe', 'pipe'],
    shell: true,
    env: { ...process.env, ...env },
  })
  const words = []
  for (const stream of [child.stdout, child.stderr])
    stream?.setEncoding('utf8').on('data', text => words.push(text))
  const [status] = await once(child, 'close')
  console.log(`${words.join('')}== ${script} ${status === 0 ? 'passed' : 'FAILED'} in ${Math.round((Date.now() - started) / 1000)} s\n`)
  if (status !== 0)
    failed.push(script)
  return status === 0
}

async function sideBySide(...tasks) {
  if (isRoomy)
    return Promise.all(tasks.map(task => task()))
  const results = []
  for (const task of tasks)
    results.push(await task())
  return results
}

async function testBuilds() {
  const built = await sideBySide(
    () => step('build:h5', { env: { VITE_ENV: 'dev' } }),
    () => step('build:test-app'),
  )
  // The web build writes the list of components anew, which the types are read from.
  await sideBySide(
    () => step('types'),
    async () => built.every(Boolean) && step('test:browser', { isWatched: true }),
  )
}

await sideBySide(() => step('lint'), () => step('test:unit'), testBuilds)

if (failed.length) {
  console.error(`Failed: ${failed.join(', ')}`)
  process.exit(1)
}
