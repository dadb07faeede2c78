import { readFileSync } from 'node:fs'
import process from 'node:process'
import { setTimeout as sleep } from 'node:timers/promises'
import { Script } from 'node:vm'

const PATIENCE = 10_000

let starts = 0

/** Milliseconds of processor time that a phone's script takes until its first page stands. */
export async function timeToFirstPage(phone) {
  await phone.app.boot()
  // The number at the end makes each text different: Node would reuse what it has compiled of the same text.
  const code = `${readFileSync(`${phone.windows.folder}/app-service.js`, 'utf8')}\n// ${starts++}`
  const began = performance.now()
  const before = process.cpuUsage()
  const { app, framework } = phone.engine
  Object.assign(app, framework)
  new Script(code).runInContext(app)
  while (!framework.getCurrentPages().length) {
    if (performance.now() - began > PATIENCE)
      throw new Error(`No page: ${phone.errors}`)
    await sleep(1)
  }
  const { user, system } = process.cpuUsage(before)
  await phone.putAway()
  await phone.page.context().close()
  return (user + system) / 1000
}
