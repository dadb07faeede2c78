import type { Session } from '../../system/session'
import type { User, World } from '../../system/world'
import { Hono } from 'hono'
import { answer, bodyOf, Refusal } from '../../kit/envelope'
import { logIn, logOut, sendSmsCode, takeSmsCode } from '../../system/session'
import { hashPassword, isPassword } from '../../system/world'

function findUser({ users }: World, phone?: string): User | undefined {
  return users.find(user => user.phone === phone && !user.isCancelled)
}

function isNewPassword(password: string): boolean {
  return /^[\x21-\x7E]{6,18}$/.test(password) && /\d/.test(password) && /[^a-z\d]/i.test(password)
}

/** What can be asked without a login. */
export const login = new Hono<Session>()
  .post('/login/password', async (c) => {
    const { phone, password } = await bodyOf<{ phone?: string, password?: string }>(c)
    const user = findUser(c.var.world, phone)
    if (!user || !isPassword(user, String(password)))
      throw new Refusal('手机号或密码错误')
    return answer(c, logIn(c.var.world, user))
  })
  .post('/login/sms', async (c) => {
    const { phone, code, identificationCode } = await bodyOf<{ phone?: string, code?: string, identificationCode?: string }>(c)
    takeSmsCode(c.var.world, phone, code, identificationCode)
    const user = findUser(c.var.world, phone)
    if (!user)
      throw new Refusal('手机号未注册，请联系管理员添加')
    return answer(c, logIn(c.var.world, user))
  })
  .get('/login/out', (c) => {
    logOut(c.var.world, c.req.header('X-Access-Token'))
    return answer(c)
  })
  .get('/sys/user/exist', c => answer(c, { exist: Boolean(findUser(c.var.world, c.req.query('phone'))) }))
  .get('/sys/sms/send/code', c => answer(c, sendSmsCode(c.var.world, c.req.query('mobile') ?? '')))
  .post('/sys/user/forgetPassword', async (c) => {
    const { phone, smsCode, sessionId, password } = await bodyOf<{ phone?: string, smsCode?: string, sessionId?: string, password?: string }>(c)
    if (!isNewPassword(String(password)))
      throw new Refusal('密码由6-18位的数字+字母+符号组成')
    takeSmsCode(c.var.world, phone, smsCode, sessionId)
    const user = findUser(c.var.world, phone)
    if (!user)
      throw new Refusal('手机号未注册，请联系管理员添加')
    user.password = hashPassword(String(password))
    return answer(c)
  })
  .post('/anno/realm/record/log/warn', async (c) => {
    console.warn(`The app reports: ${c.req.query('title')}`, await c.req.text())
    return answer(c)
  })
