import { timeToPage } from '../bench.mjs'

export const name = 'Opening a tree of 5,000 nodes, against a plain list of them'
export const unit = 'ms'

export function sides(bench) {
  const open = async (page) => {
    const start = await bench.open('kit', 'pages/start')
    const time = await timeToPage(start.locator(`.${page}`), `pages/${page}`)
    await start.context().close()
    return time
  }
  return { app: () => open('tree'), plain: () => open('list') }
}
