import { startSides } from '../start.mjs'

export const name = 'Scripts loaded by then'
export const unit = 'KB'
export const sides = bench => startSides(bench, 'scripts')
