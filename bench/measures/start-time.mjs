import { startSides } from '../start.mjs'

export const name = 'Start until the home tab can be used'
export const unit = 'ms'
export const sides = bench => startSides(bench, 'time')
