import { timeToFirstPage } from '../first-page.mjs'

export const name = 'Phone: the script up to the first page, against itself in one piece'
export const unit = 'ms'

export function sides(bench) {
  return {
    app: async () => timeToFirstPage(await bench.phone('app')),
    plain: async () => timeToFirstPage(await bench.phone('app', { isWhole: true })),
  }
}
