import { timeToFirstPage } from '../first-page.mjs'

export const name = 'Phone: the script up to the first page, against an empty app'
export const unit = 'ms'

export function sides(bench) {
  return {
    app: async () => timeToFirstPage(await bench.phone('app')),
    plain: async () => timeToFirstPage(await bench.phone('plain')),
  }
}
