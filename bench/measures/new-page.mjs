import { timeToPage } from '../bench.mjs'

export const name = 'A tap that opens a page for the first time'
export const unit = 'ms'

async function open(bench, project, path, opener, target) {
  const page = await bench.open(project, path)
  await page.waitForLoadState('networkidle')
  const time = await timeToPage(page.locator(opener).last(), target)
  await page.context().close()
  return time
}

export function sides(bench) {
  return {
    app: () => open(bench, 'app', 'pages/mine/index', 'text=关于我们', 'pages/mine/about'),
    plain: () => open(bench, 'plain', 'pages/first', '.usable', 'pages/second'),
  }
}
