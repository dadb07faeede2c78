import { readFileSync } from 'node:fs'
import { expect, logIn, settled, test, top } from './support/app'

const registry = JSON.parse(readFileSync('src/pages.json', 'utf8')) as { pages: { path: string }[] }
const LOGIN = 'pages/system/login/login'
/** The login page ends the login, so it comes last. */
const paths = [...registry.pages.map(({ path }) => path).filter(path => path !== LOGIN), LOGIN]

const ANSWERS = {
  'good answers': undefined,
  'empty answers': { status: 200, json: { code: '200', message: '', success: true, result: null } },
  'failing requests': { status: 500, json: { code: '500', message: '服务器开小差了', success: false, result: null } },
}

for (const [kind, answer] of Object.entries(ANSWERS)) {
  test(`every page stands with ${kind}`, async ({ page, errors }) => {
    test.setTimeout(30_000 + 3_000 * paths.length)
    await logIn(page)
    if (answer)
      await page.route(/\/(?:api|prod-api)\//, route => route.fulfill(answer))
    for (const path of paths) {
      await test.step(path, async () => {
        // A fresh start each, as by a link, so that one page can't hide the faults of the next.
        await page.goto('about:blank')
        await page.goto(`/#/${path}`)
        await expect(top(page)).toBeAttached()
        await settled(page)
        expect(errors, path).toEqual([])
      })
    }
  })
}
