import { readFileSync } from 'node:fs'
import { expect, logIn, test } from '../support/app'
import { pageGroups } from '../support/pages'
import { phoneOf } from '../support/phone/phone'

for (const { name, paths } of pageGroups) {
  test(`every page of ${name} opens`, async ({ page }) => {
    test.setTimeout(60_000 + 10_000 * paths.length)
    await logIn(page)
    const phone = phoneOf(page)
    for (const path of paths) {
      await test.step(path, async () => {
        await phone.open(path, 'reLaunch')
        expect.soft(phone.errors.splice(0), path).toEqual([])
      })
    }
  })
}

test('whose code is built in can be read', () => {
  const notices = readFileSync('dist/test/app/static/LICENSE-packages.txt', 'utf8')
  for (const name of ['Apache ECharts', 'Quill', 'quill-image-resize', 'Yuxi (Evan) You'])
    expect(notices).toContain(name)
})
