import type { TenantName } from './tenants'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { createApp } from '../app'
import { Client } from '../testing/client'

const BOSS = '13800000001'
const SALESMAN = '13800000002'

let client: Client

beforeEach(() => {
  client = new Client(createApp())
})

afterEach(() => {
  vi.useRealTimers()
})

describe('logins', () => {
  it('ask for the password, and end with the logout', async () => {
    expect(await client.ask('sys/user/init')).toMatchObject({ success: false, code: '4A01' })
    expect(await client.ask('login/password', { phone: BOSS, password: 'wrong!' })).toMatchObject({ success: false, code: '5001' })

    await client.logIn('王建国')
    expect(await client.get('sys/user/init?X-Tenant-ID=0')).toMatchObject({ user: { username: BOSS, isManager: '100' } })

    await client.ask('login/out')
    expect(await client.ask('sys/user/init?X-Tenant-ID=0')).toMatchObject({ success: false, code: '4A01' })
  })

  it('take an SMS code once, for its phone, for five minutes', async () => {
    vi.useFakeTimers({ toFake: ['Date'] })
    const sms = await client.receiveSms(SALESMAN)
    const wrongCode = sms.code === '000000' ? '000001' : '000000'

    expect(await client.ask('login/sms', { ...sms, phone: BOSS })).toMatchObject({ success: false })
    expect(await client.ask('login/sms', { ...sms, phone: SALESMAN, code: wrongCode })).toMatchObject({ success: false })
    expect(await client.ask('login/sms', { ...sms, phone: SALESMAN })).toMatchObject({ success: true })
    expect(await client.ask('login/sms', { ...sms, phone: SALESMAN })).toMatchObject({ success: false })

    const late = await client.receiveSms(SALESMAN)
    vi.setSystemTime(Date.now() + 5 * 60_000 + 1)
    expect(await client.ask('login/sms', { ...late, phone: SALESMAN })).toMatchObject({ success: false })
  })

  it('take a new password only with a code for that very phone', async () => {
    const { code: smsCode, identificationCode: sessionId } = await client.receiveSms(SALESMAN)
    const reset = { smsCode, sessionId, password: 'new#2024' }

    expect(await client.ask('sys/user/forgetPassword', { ...reset, phone: BOSS })).toMatchObject({ success: false })
    expect(await client.ask('login/password', { phone: BOSS, password: reset.password })).toMatchObject({ success: false })

    await client.get('sys/user/forgetPassword', { ...reset, phone: SALESMAN })
    expect(await client.ask('login/password', { phone: SALESMAN, password: reset.password })).toMatchObject({ success: true })
    expect(await client.ask('login/password', { phone: SALESMAN, password: '123456' })).toMatchObject({ success: false })
  })
})

describe('tenants', () => {
  it.each<[TenantName, boolean]>([
    ['东桥食品批发', true],
    ['临江酒水商行', false], // locked
    ['南市粮油贸易', false], // locked, its status a text
    ['北门日化批发', false], // he is stopped there
    ['西街副食商行', false], // not his
  ])('%s is open to the salesman: %s', async (tenant, isOpen) => {
    await client.logIn('李晓明', tenant)
    expect((await client.ask('sys/global/params/detail')).success).toBe(isOpen)
  })

  it('keep their data apart', async () => {
    await client.logIn('王建国')
    const form = new FormData()
    form.append('file', new File(['picture'], 'shelf.png', { type: 'image/png' }))
    const { id } = await client.get<{ id: string }>('sys/file/info/oss/upload', form)
    const query = { data: { fileIds: [id] } }
    expect(await client.get('sys/file/info/listbyIds', query)).toMatchObject({ total: 1 })

    await client.logIn('陈秀英', '西街副食商行')
    expect(await client.get('sys/file/info/listbyIds', query)).toMatchObject({ total: 0 })
  })

  it('are offered for choice, and tell a stopped user so', async () => {
    await client.logIn('李晓明')
    const { tenant, user } = await client.get<{ tenant: { tenantId: string }[], user?: unknown }>('sys/user/init?X-Tenant-ID=0')
    expect(tenant).toHaveLength(4)
    expect(user).toBeUndefined()
    expect(await client.get(`sys/user/init?X-Tenant-ID=${tenant[3].tenantId}`)).toMatchObject({ user: { isStop: true } })
  })
})
