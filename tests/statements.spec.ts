import type { Route } from '@playwright/test'
import { readFileSync } from 'node:fs'
import { chunk } from 'es-toolkit'
import { expect, logIn, settled, test } from './support/app'

interface Registered { path: string, style?: { enablePullDownRefresh?: boolean } }

/** Pages that show records: they can be pulled down, or have "report" or "record" in their address. The components' showcase doesn't count. */
const { pages } = JSON.parse(readFileSync('src/pages.json', 'utf8')) as { pages: Registered[] }
const lists = pages
  .filter(({ path, style }) => style?.enablePullDownRefresh || /^pages\/report\/|record/i.test(path))
  .map(({ path }) => path)
  .filter(path => !/components\/pub\/|\/setting|filter/i.test(path))

const PAGES_PER_TEST = 15

/** The user and his rights: without them there is no page to judge. */
const START = /sys\/user\/init|sys\/global\/params/

const ANSWERS: Record<string, (route: Route) => Promise<void>> = {
  refused: route => route.fulfill({ json: { code: '500', message: '服务器开小差了', success: false, result: null } }),
  missing: route => route.abort(),
}

/** What only the server can know, such as "暂无" or "0条". "已选：0条" is none of it: that counts the user's own ticks. */
const STATEMENT = /空空如也|没有(?!取到)|暂无|(?<![\d.]|已选：)0\s*[条个笔位秒]|[￥¥]\s*0(?![.\d])/

for (const [kind, answer] of Object.entries(ANSWERS)) {
  for (const [index, paths] of chunk(lists, PAGES_PER_TEST).entries()) {
    test(`with a ${kind} answer no list and no report says anything about the business (${index + 1})`, async ({ page }) => {
      test.setTimeout(30_000 + 6_000 * paths.length)
      await logIn(page)
      let asked = 0
      await page.route(/\/(?:api|prod-api)\//, (route) => {
        if (START.test(route.request().url()))
          return route.fallback()
        asked++
        return answer(route)
      })
      for (const path of paths) {
        await page.goto('about:blank')
        asked = 0
        await page.goto(`/#/${path}`)
        await settled(page)
        // A page that waits for its parameters has asked nothing, and has nothing to tell.
        if (asked) {
          const shown = await page.locator('uni-page').allInnerTexts()
          expect.soft(shown.join('\n').split('\n').filter(line => STATEMENT.test(line)), path).toEqual([])
        }
      }
    })
  }
}
