import type { Locator, Page } from '@playwright/test'
import { expect, logIn, test, top } from './support/app'
import { DOUBLE_TAP } from './support/sale'

const LOGIN = '/#/pages/system/login/login'

/** Nobody sends messages here: the back end tells what a phone would have received. */
async function receivedCode(page: Page, phone: string): Promise<string> {
  const answer = await page.request.get(`/dev/sms?phone=${phone}`)
  return (await answer.json()).result
}

/** The inputs of the page on top, in their order. */
function inputs(page: Page): Locator {
  return top(page).locator('input, textarea').filter({ visible: true })
}

function countRequests(page: Page, path: string) {
  const seen: string[] = []
  page.on('request', request => request.url().includes(path) && seen.push(request.url()))
  return seen
}

test('a password login asks for consent first, survives a mistake and keeps no password', async ({ page }) => {
  const said: string[] = []
  page.on('console', message => said.push(message.text()))
  const sent = countRequests(page, 'login/password')
  await page.goto(LOGIN)
  const [phone, password] = [inputs(page).nth(0), inputs(page).nth(1)]
  const button = top(page).getByRole('button', { name: '登录' })

  await phone.fill('138 0000 0001')
  await password.fill('wrong')
  await expect(phone).toHaveValue('13800000001')
  await expect(button).toBeDisabled()
  await password.fill('wrong-4711')
  await button.tap()
  await expect(top(page).getByText('隐私保护')).toBeVisible()
  expect(sent).toHaveLength(0)

  await page.getByText('同意并登录').tap()
  await expect(top(page).getByText('手机号或密码错误')).toBeVisible()
  await top(page).getByText('知道了').tap()
  await expect(password).toHaveValue('wrong-4711')
  expect(await page.evaluate(() => JSON.stringify(localStorage)) + said.join()).not.toContain('wrong-4711')

  await password.fill('123456')
  await password.press('Enter')
  await expect(top(page).getByText('王建国')).toBeVisible()
  expect(sent).toHaveLength(2)
})

test('an SMS code counts only for the phone that it went to', async ({ page }) => {
  const sent = countRequests(page, 'sms/send/code')
  await page.goto(LOGIN)
  await page.getByText('短信登录').tap()
  const [phone, code] = [inputs(page).nth(0), inputs(page).nth(1)]
  const send = page.getByText('获取验证码')
  const button = top(page).getByRole('button', { name: '登录' })

  for (const [number, refusal] of [['1380000000', '请输入有效的手机号'], ['13900000000', '手机号未注册，请联系管理员添加']]) {
    await phone.fill(number)
    await send.tap()
    await expect(page.getByText(refusal)).toBeVisible()
    await page.waitForTimeout(DOUBLE_TAP)
  }
  expect(sent).toHaveLength(0)

  await phone.fill('13800000004')
  await send.tap()
  await expect(send).toHaveText(/获取验证码\(\d\d\)/)
  await send.tap()
  await code.fill(await receivedCode(page, '13800000004'))
  await expect(button).toBeEnabled()
  expect(sent).toHaveLength(1)

  await phone.fill('13800000001')
  await expect(send).toHaveText('获取验证码')
  await expect(button).toBeDisabled()

  await phone.fill('13800000004')
  await page.getByRole('checkbox').tap()
  await button.tap()
  await expect(top(page).getByText('赵小兵')).toBeVisible()
})

test('a user with several tenants opens one that is open to him', async ({ page }) => {
  await logIn(page, '李晓明')
  const entered = countRequests(page, 'sys/user/init')
  const refusals = {
    临江酒水商行: '【临江酒水商行】已被锁定，如有需要请联系系统管理员',
    南市粮油贸易: '【南市粮油贸易】已被锁定，如有需要请联系系统管理员',
    北门日化批发: '账套用户已被停用，如有需要请联系账套管理员',
  }
  for (const [tenant, refusal] of Object.entries(refusals)) {
    await top(page).getByText(tenant, { exact: true }).tap()
    await expect(top(page).getByText(refusal)).toBeVisible()
    await top(page).getByText('确定').tap()
    await expect(page.getByText(refusal)).toHaveCount(0)
    // Taps that follow each other faster than this count as one.
    await page.waitForTimeout(500)
  }
  expect(entered).toHaveLength(1)

  await top(page).getByText('东桥食品批发').tap()
  await expect(top(page).getByText('李晓明')).toBeVisible()
})

test('a forgotten password is replaced by proof of the phone', async ({ page }) => {
  await page.goto(LOGIN)
  await page.getByText('忘记密码？').tap()
  await expect(top(page).getByText('重置密码')).toBeVisible()
  const [phone, code, password] = [0, 1, 2].map(index => inputs(page).nth(index))
  await phone.fill('13800000005')
  await top(page).getByText('获取验证码', { exact: true }).tap()
  await expect(top(page).getByText(/获取验证码\(\d\d\)/)).toBeVisible()
  await code.fill(await receivedCode(page, '13800000005'))
  await password.fill('new#4711')

  await phone.fill('13800000001')
  await code.focus()
  await code.blur()
  await expect(top(page).getByText('请重新获取验证码')).toBeVisible()
  await phone.fill('13800000005')
  await expect(top(page).getByText('请重新获取验证码')).toHaveCount(0)
  await top(page).getByText('确定').tap()
  await top(page).getByText('返回登录').tap()
  await expect(top(page).getByText('欢迎使用Orbeda')).toBeVisible()

  await inputs(page).nth(0).fill('13800000005')
  await inputs(page).nth(1).fill('new#4711')
  await page.getByRole('checkbox').tap()
  await top(page).getByRole('button', { name: '登录' }).tap()
  await expect(top(page).getByText('缺少账套信息，请联系系统管理员')).toBeVisible()
})

test('a new company is filled in from its licence', async ({ page }) => {
  await logIn(page, '陈秀英')
  const takeLicence = async () => {
    const chooser = page.waitForEvent('filechooser')
    await page.locator('.paper-picture').getByText('上传营业执照').tap()
    await (await chooser).setFiles('src/static/img/businessLicense.png')
  }

  await top(page).getByText('保存').tap()
  await expect(top(page).getByText('请选择省市区')).toHaveCount(2)

  await top(page).getByText('点此上传').first().tap()
  await page.route('**/ocr/license*', route => route.fulfill({ json: { success: true, result: { name: '一张合影' } } }), { times: 1 })
  await takeLicence()
  await expect(page.getByText('请上传正确的营业执照')).toBeVisible()
  await takeLicence()
  await expect(page.getByText('加载中')).toHaveCount(0)
  await top(page).getByText('提交').tap()
  await expect(inputs(page).nth(0)).toHaveValue('西街副食商行')

  await inputs(page).nth(1).fill('陈秀英')
  await inputs(page).nth(2).fill('13800000003')
  await inputs(page).nth(3).fill('西街66号')
  await top(page).getByText('请选择省市区').first().tap()
  for (const area of ['湖南省', '长沙市', '天心区'])
    await top(page).getByText(area, { exact: true }).tap()

  // Other tests need the company as it is.
  await page.route('**/prod/cust/company*', route => route.fulfill({ json: { success: true } }))
  const saving = page.waitForRequest('**/prod/cust/company*')
  await top(page).getByText('保存').tap()
  expect((await saving).postDataJSON()).toMatchObject({
    contactPhone: '13800000003',
    contactAddrCity: '430100',
    contactAddrAreaName: '天心区',
    setDate: '2018-11-20',
    ocrInfo: { person: '陈秀英' },
  })
  await top(page).getByText('确定').tap()
  await expect(page).toHaveURL(/home|#\/$/)
})
