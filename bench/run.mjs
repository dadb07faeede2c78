// npm run bench: the app beside plain pages of the same framework, in turns, since machines are noisy.
// `npm run bench -- key` runs the measures whose file names hold that word. KEEP_BUILD=1 takes the builds that are there.
import { readdirSync } from 'node:fs'
import process from 'node:process'
import { installPackages } from '../scripts/setup.mjs'

if (!process.env.KEEP_BUILD)
  installPackages()
// Imported only now, because it needs the packages.
const { openBench } = await import('./bench.mjs')

const ROUNDS = 9

function median(values) {
  return [...values].sort((a, b) => a - b)[values.length >> 1]
}

function show(value) {
  return value.toFixed(value < 10 ? 2 : 0).padStart(6)
}

// The servers are stopped when this process exits by itself: a bare signal would leave them running.
for (const signal of ['SIGINT', 'SIGTERM'])
  process.on(signal, () => process.exit(1))

const [wanted = ''] = process.argv.slice(2)
const bench = await openBench()
try {
  for (const file of readdirSync(new URL('measures', import.meta.url)).filter(name => name.includes(wanted))) {
    const { name, unit, sides } = await import(`./measures/${file}`)
    const { app, plain } = await sides(bench)
    const taken = { app: [], plain: [] }
    // The first round fills caches.
    for (let round = 0; round <= ROUNDS; round++) {
      const [a, b] = [await app(), await plain()]
      if (round) {
        taken.app.push(a)
        taken.plain.push(b)
      }
    }
    const [a, b] = [median(taken.app), median(taken.plain)]
    console.log(`${name.padEnd(58)} ${show(a)} ${unit} against ${show(b)} ${unit}  ${(a / b).toFixed(2)}`)
    await bench.closePages()
  }
}
finally {
  await bench.close()
}
