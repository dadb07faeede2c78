import { idOf } from '../../backend/kit/make'
import { CATS } from '../../src/common/config/bills'
import { breakConnection, expect, logIn, loseAnswer, loseRequest, openPage, test, text } from '../support/app'
import { COUNT, FIRST, OWNER, sendWithMore, TRANSFER } from '../support/resent-stock'
import { tapFoot } from '../support/sale'

const ADVANCE = idOf(CATS.ADVANCE_PAYMENT.code, '东桥食品批发', '下月货款')

for (const [lost, lose, tries] of [['answer', loseAnswer, 1], ['request', loseRequest, 2]] as const) {
  test(`an advance takes effect once, though its ${lost} is lost`, async ({ page }) => {
    await logIn(page)
    await openPage(page, `pages/collection/info/info?strictMode=false&id=${ADVANCE}`)
    await lose(page, 'receipts/active')
    const sent: string[] = []
    page.on('request', request => request.url().includes('receipts/active') && sent.push(request.url()))
    await tapFoot(page, '生效')
    if (tries > 1) {
      await text(page, '知道了').tap()
      await tapFoot(page, '生效')
    }
    await expect(text(page, '取消生效')).toBeVisible()
    expect(sent).toHaveLength(tries)
  })
}

for (const when of ['on the same page', 'after a restart'] as const) {
  test(`what is counted after a lost answer comes onto a count of its own ${when}`, ({ page, baseURL }) =>
    sendWithMore(page, baseURL!, { kind: COUNT, button: '一键生效', path: 'quick/active', state: '盈亏已生效' }, when))
}

test('a transfer that the phone has sent twice by itself isn\'t called refused', async ({ page }) => {
  await logIn(page, OWNER)
  await openPage(page, TRANSFER.start)
  await TRANSFER.add(page, FIRST, true)
  await breakConnection(page, 'dispatch/save')
  await tapFoot(page, '发货')
  await expect(text(page, '收货')).toBeVisible()
})
