import { idOf } from '../../backend/kit/make'
import { expect, logIn, openPage, pressBack, test, top } from '../support/app'
import { bottleCode, scan } from '../support/barcodes'
import { answer, text } from '../support/delivery'
import { tapFoot } from '../support/sale'
import { becomeHandheld } from '../support/stock'

const taskOf = (about: string, type: number) => idOf('picking task', idOf('sale', '东桥食品批发', `拣货：${about}`), type)

test('a keeper takes a task by its code, scans its goods, shares it with a colleague and begins it anew', async ({ page }) => {
  await logIn(page, '赵小兵')
  await becomeHandheld(page)
  await openPage(page, 'pages/picking/mine/task')
  async function take(code: string) {
    const box = top(page).locator('.page-foot input')
    await box.fill(code)
    await box.press('Enter')
  }

  await take(taskOf('整货汇总', 4))
  await answer(page, '已经被卫东认领，不可重复领取。')
  await take(JSON.stringify({ type: 'PICKING_TASK', data: taskOf('待扫码认领', 1) }))
  await top(page).locator('.task-card').getByText(/^JH/).tap()

  const rows = top(page).locator('.task-row')
  await rows.first().tap()
  await expect(page.getByText('当前状态不可拣货')).toBeVisible()
  await tapFoot(page, '开始拣货')
  await expect(top(page).getByText('拣货任务信息')).toBeVisible()
  const codes = (await rows.allTextContents()).map(row => /\d{13}/.exec(row)![0])
  const search = top(page).locator('.pub-search input')
  await expect(search).toBeFocused()
  await scan(page, bottleCode(1))
  await expect(rows).toHaveCount(0)
  for (const code of codes) {
    await scan(page, code)
    await expect(rows).toHaveText([new RegExp(code)])
    await rows.tap()
    await expect(rows).toHaveCount(codes.length)
    await expect(search).toHaveValue('')
  }
  await answer(page, '该拣货任务已全部拣货完毕，是否完成拣货？')

  await top(page).getByRole('button', { name: '添加拣货人' }).tap()
  await top(page).getByRole('button', { name: '选择拣货人2' }).tap()
  await text(top(page), '蒋芳').tap()
  const rates = top(page).locator('.picker input')
  await rates.nth(1).fill('33.5')
  await text(top(page), '确定').last().tap()
  await expect(page.getByText('拣货比例合计应为100%')).toBeVisible()
  await rates.first().fill('66')
  const registered = page.waitForRequest(/picking\/reg\?/)
  // The app ignores a tap that follows the last one too fast, so this one is repeated until the fields are gone.
  await expect(async () => {
    await text(top(page), '确定').last().tap()
    await expect(rates).toHaveCount(0, { timeout: 3000 })
  }).toPass()
  expect((await registered).postDataJSON().regInfo).toMatchObject([{ pickingName: '赵小兵', pickingRate: 66 }, { pickingName: '蒋芳', pickingRate: 34 }])
  await expect(top(page).locator('.biz-bill-status')).toHaveText('已拣货')

  await tapFoot(page, '取消拣货')
  await answer(page, /^确定将JH.*取消拣货吗？$/)
  await expect(top(page).locator('.biz-bill-status')).toHaveText('待拣货')
  await pressBack(page)
  await top(page).locator('.task-card').getByText(/^JH/).tap()
  await tapFoot(page, '开始拣货')
  await expect(top(page).getByText('拣货任务信息')).toBeVisible()
  await expect(top(page).getByRole('checkbox', { checked: false })).toHaveCount(codes.length)
})

test('of a proposal, the tasks that others have taken meanwhile are left out one refusal after the other', async ({ page }) => {
  const tasks = ['1', '2', '3'].map(id => ({ id, pickingTaskNo: `JH${id}`, pickingTaskStatus: 1 }))
  const sent: string[] = []
  await page.route('**/picking/grad/task*', route => route.fulfill({ json: { success: true, result: tasks } }))
  await page.route('**/picking/modify/task*', (route) => {
    const ids = route.request().postDataJSON().map(({ id }: { id: string }) => id)
    sent.push(ids.join())
    return route.fulfill({ json: { success: ids.length === 1, result: tasks.filter(({ id }) => id === ids[0]) } })
  })
  await logIn(page, '赵小兵')
  await openPage(page, 'pages/picking/mine/assign')
  await tapFoot(page, '确定')
  for (const refused of ['JH1', 'JH2']) {
    await expect(top(page).getByText(`${refused}已经指定拣货人`)).toBeVisible()
    await expect(async () => {
      await text(top(page).locator('.buttons'), '确定').tap()
      await expect(top(page).getByText(`${refused}已经指定拣货人`)).toBeHidden({ timeout: 2000 })
    }).toPass()
  }
  await expect(top(page).getByText('暂无拣货任务可分配')).toBeVisible()
  expect(sent).toEqual(['1,2,3', '2,3', '3'])
})
