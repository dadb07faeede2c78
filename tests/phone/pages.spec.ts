import { pageGroups } from '../support/pages'
import { expect, test } from './rig'

for (const { name, paths } of pageGroups) {
  test(`every page of ${name} opens`, async ({ phone }) => {
    test.setTimeout(60_000 + 10_000 * paths.length)
    await phone.logIn()
    for (const path of paths) {
      await test.step(path, async () => {
        await phone.open(`/${path}`, 'reLaunch')
        expect.soft(phone.errors.splice(0), path).toEqual([])
      })
    }
  })
}
