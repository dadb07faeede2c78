import { readFileSync } from 'node:fs'

const source = readFileSync(new URL('../../src/uni.scss', import.meta.url), 'utf8')

/** A colour of the app's theme by the name of its SCSS variable, so that pictures and pages can't drift apart. */
export function theme(name) {
  const colour = source.match(new RegExp(`^\\$${name}: *(#\\w{6})`, 'm'))?.[1]
  if (!colour)
    throw new Error(`src/uni.scss has no colour $${name}`)
  return colour
}
