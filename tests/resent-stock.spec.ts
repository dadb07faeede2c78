import type { End } from './support/resent-stock'
import { expect, openPage, restart, test, text } from './support/app'
import { row } from './support/money'
import { cards, fill } from './support/records'
import { COUNT, loseFirstTry, PAUSES, PROFIT_LOSS, sendOther, sendUnchanged, sendWithMore, TRANSFER } from './support/resent-stock'
import { tapFoot } from './support/sale'

const SENDING: End = { kind: TRANSFER, button: '发货', path: 'dispatch/save', state: '已生效' }

const ENDS: End[] = [
  { kind: TRANSFER, button: '保存', path: 'dispatch/save' },
  SENDING,
  { ...SENDING, isSaved: true },
  { kind: COUNT, button: '保存', path: 'inventory/save' },
  { kind: COUNT, button: '一键生效', path: 'quick/active', state: '盈亏已生效' },
  { kind: COUNT, button: '盈亏比对', path: 'inventory/compare', state: '已比对', isSaved: true },
  { kind: PROFIT_LOSS, button: '保存', path: 'loss/save' },
  // Saved, and then activated: either answer can get lost.
  { kind: PROFIT_LOSS, button: '生效', path: 'loss/save' },
  { kind: PROFIT_LOSS, button: '生效', path: 'loss/active', state: '已生效' },
]

for (const end of ENDS) {
  const { kind, button, path, isSaved } = end
  const what = `${button} (${path}) of a ${isSaved ? 'changed' : 'new'} ${kind.name}`

  for (const when of Object.keys(PAUSES) as (keyof typeof PAUSES)[]) {
    // Whoever goes back from a changed bill has given the changes up.
    if (!isSaved || when !== 'after another page')
      test(`${what}, with more goods ${when}`, ({ page, baseURL }) => sendWithMore(page, baseURL!, end, when))
  }

  test(`${what}, unchanged`, ({ page, baseURL }) => sendUnchanged(page, baseURL!, end))

  if (!isSaved && kind !== PROFIT_LOSS && button === '保存')
    test(`${what}, with other goods in place of the first`, ({ page, baseURL }) => sendOther(page, baseURL!, end))
}

test('who has corrected a transfer that is on its way reads that it went as it was, and sees it', async ({ page, baseURL }) => {
  await loseFirstTry(page, baseURL!, SENDING)
  await fill(page, '备注', '走后门')
  await tapFoot(page, '发货')
  await expect(text(page, '您上次提交的调拨单已生效，之后的修改没有保存。')).toBeVisible()
  await text(page, '查看单据').tap()
  await expect(page).toHaveURL(/dispatch\/detail/)
  await expect(text(page, '收货')).toBeVisible()
})

test('a transfer that was sent without an answer is not taken for received', async ({ page, baseURL }) => {
  await loseFirstTry(page, baseURL!, SENDING)
  await tapFoot(page, '发货并收货')
  await expect(text(page, '您上次提交的调拨单已生效。')).toBeVisible()
  await text(page, '查看单据').tap()
  await expect(text(page, '收货')).toBeVisible()
})

test('a loss that took effect without an answer is not begun once more after a restart', async ({ page, baseURL }) => {
  await loseFirstTry(page, baseURL!, { kind: PROFIT_LOSS, button: '生效', path: 'loss/active' })
  await restart(page, PROFIT_LOSS.start)
  await expect(text(page, '您上次提交的单据已生效，是否查看？')).toBeVisible()
})

test('a transfer that arrived without an answer is not offered any more once its goods are received', async ({ page, baseURL }) => {
  await loseFirstTry(page, baseURL!, SENDING)
  await openPage(page, 'pages/dispatch/list/list')
  await cards(page).first().tap()
  await tapFoot(page, '收货')
  await expect(text(page, '收货')).toHaveCount(0)
  await restart(page, TRANSFER.start)
  await expect(row(page, '调入仓库')).toContainText('请选择')
  await expect(text(page, '继续')).toBeHidden()
})
