import { expect, logIn, settled, test, top } from './support/app'
import { pageGroups } from './support/pages'

const ANSWERS = {
  'good answers': undefined,
  'empty answers': { status: 200, json: { code: '200', message: '', success: true, result: null } },
  'failing requests': { status: 500, json: { code: '500', message: '服务器开小差了', success: false, result: null } },
}

for (const [kind, answer] of Object.entries(ANSWERS)) {
  for (const { name, paths } of pageGroups) {
    test(`every page of ${name} stands with ${kind}`, async ({ page, errors }) => {
      test.setTimeout(30_000 + 5_000 * paths.length)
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
          expect.soft(errors.splice(0), path).toEqual([])
        })
      }
    })
  }
}
