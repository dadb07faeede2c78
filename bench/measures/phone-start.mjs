import { readFileSync } from 'node:fs'
import { setTimeout as sleep } from 'node:timers/promises'
import { Script } from 'node:vm'

export const name = 'Phone: the script up to the first page, against an empty app'
export const unit = 'ms'

const PATIENCE = 10_000

let starts = 0

async function start(bench, project) {
  const phone = await bench.phone(project)
  await phone.boot()
  // A text of its own each time, or Node would take what it has compiled before.
  const code = `${readFileSync(`${phone.windows.folder}/app-service.js`, 'utf8')}\n// ${starts++}`
  const before = performance.now()
  phone.engine.run(new Script(code))
  while (!phone.engine.globals.getCurrentPages().length) {
    if (performance.now() - before > PATIENCE)
      throw new Error(`${project} shows no page: ${phone.errors}`)
    await sleep(1)
  }
  const time = performance.now() - before
  await phone.stop()
  return time
}

export function sides(bench) {
  return { app: () => start(bench, 'app'), plain: () => start(bench, 'plain') }
}
