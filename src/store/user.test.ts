import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import * as auth from '@/common/utils/auth'
import { setCanNavigateBack } from '@/common/utils/index'
import { hasPermission } from '@/common/utils/permission'
import { takeModal } from '@/common/utils/plugin'
import { storage } from '@/common/utils/storage'
import { accepted, device } from '../../tests/support/uni'
import { sessionTasks } from './session'
import { useUserStore } from './user'

const tenant = (tenantId: string) => ({ tenantId, name: `账套${tenantId}`, status: 1 })
const user = { userId: '9', username: '13800000000', realname: '张三' }
const info = { userRole: [], perms: [{ action: 'sys:param' }], menu: [] }

/** Answers by path; a list gives one answer after another. */
function serve(answers: Record<string, unknown[]>) {
  device.onRequest = ({ url }) => {
    const path = Object.keys(answers).find(path => url.includes(path))
    return accepted(path && answers[path].shift())
  }
}

const asked = (path: string) => device.requests.filter(({ url }) => url.includes(path))

beforeEach(() => {
  setActivePinia(createPinia())
  storage.set('userLoginPhone', user.username, 0, false)
})

it('completes the login of a phone with one tenant', async () => {
  const start = vi.fn()
  const task = { start, stop() {} }
  sessionTasks.add(task)
  serve({
    'login/password': ['token-1'],
    'sys/user/init': [{ ...info, tenant: [tenant('7')] }, { ...info, tenant: [tenant('7')], user }],
    'global/params': [{ busiSetup: { enableBatchMgnt: true }, dictSetup: [], tlbListRow: [] }],
  })
  const store = useUserStore()
  await expect(store.login({ phone: user.username, password: 'x' })).resolves.toEqual({ loginComplete: true })
  sessionTasks.delete(task)

  expect(asked('sys/user/init').map(({ data }) => data)).toEqual([{ 'X-Tenant-ID': 0 }, { 'X-Tenant-ID': '7' }])
  expect(asked('global/params')[0].header).toMatchObject({ 'X-Access-Token': 'token-1', 'X-Tenant-Id': '7' })
  expect(store.tenant?.name).toBe('账套7')
  expect(storage.get('_qor2_system_setup_')).toMatchObject({ busiSetup: { enableBatchMgnt: true } })
  expect(storage.get('canGoBack')).toBe(true)
  expect(start).toHaveBeenCalledOnce()
})

it('leaves the choice among several tenants to the user', async () => {
  storage.set('_qor2_tenant_id_', '3', 0, false)
  serve({ 'login/sms': ['token-2'], 'sys/user/init': [{ ...info, tenant: [tenant('7'), tenant('8')], user }] })
  const store = useUserStore()
  await expect(store.smsLogin({ phone: '1', code: '2', identificationCode: '3' })).resolves.toEqual({ loginComplete: false })
  expect(store.tenants).toHaveLength(2)
  expect(storage.get('_qor2_tenant_id_', false, false)).toBe('3')
  expect(asked('global/params')).toHaveLength(0)
})

it.each([
  ['no tenant', [{ ...info, tenant: [] }], '缺少账套信息，请联系系统管理员'],
  ['no user in either answer', [{ tenant: [tenant('7')] }, { tenant: [tenant('7')] }], '缺少账套信息，请联系系统管理员'],
  ['a stopped user', [{ ...info, tenant: [tenant('7')], user: { ...user, isStop: 1 } }], '账套用户已被停用，如有需要请联系账套管理员'],
])('refuses %s and says why', async (_, answers, content) => {
  serve({ 'sys/user/init': answers })
  await expect(useUserStore().getUserInfo()).resolves.toBe(false)
  expect(takeModal()).toMatchObject({ content, showCancel: false })
  expect(storage.get('_qor2_tenant_id_', false, false)).toBeUndefined()
})

it('changes the employee map setting only when the server has', async () => {
  const store = useUserStore()
  store.userInfo = { ...user, enableEmployeeMap: false }
  await expect(store.updateOperatorMapSetup(true)).rejects.toBeDefined()
  expect(store.user.enableEmployeeMap).toBe(false)
})

it.each<[string, (store: ReturnType<typeof useUserStore>) => Promise<unknown>]>([
  ['the home tab', store => store.refresh()],
  ['the start of the app', store => store.getUserInfo('7')],
])('leaves an open popup its back press when %s hears of the user again', async (_, hear) => {
  const answer = { ...info, tenant: [tenant('7')], user }
  serve({ 'sys/user/init': [answer, answer], 'global/params': [{}, {}] })
  const store = useUserStore()
  await store.getUserInfo('7')
  expect(storage.get('canGoBack')).toBe(true)
  setCanNavigateBack(false)
  await hear(store)
  expect(storage.get('canGoBack')).toBe(false)
})

describe('a late answer', () => {
  const setup = { busiSetup: {}, dictSetup: [], tlbListRow: [] }

  /** Each request waits until the test answers it. */
  function hold() {
    const held: { path: string, answer: (result: unknown) => Promise<void> }[] = []
    device.onRequest = ({ url }) => new Promise((resolve) => {
      held.push({
        path: url,
        async answer(result) {
          resolve(accepted(result))
          await new Promise(done => setTimeout(done))
        },
      })
    })
    return (path: string) => vi.waitUntil(() => {
      const index = held.findIndex(request => request.path.includes(path))
      return index >= 0 && held.splice(index, 1)[0]
    })
  }

  it('of the tenant that the user has left changes nothing in the one where he is', async () => {
    const next = hold()
    const store = useUserStore()
    store.setToken('token')
    const late = store.getUserInfo('7').catch(failure => failure)
    const slow = await next('sys/user/init')

    const entering = store.getUserInfo('8')
    await (await next('sys/user/init')).answer({ ...info, tenant: [tenant('7'), tenant('8')], user })
    await (await next('global/params')).answer(setup)
    await expect(entering).resolves.toEqual({ loginComplete: true })

    await slow.answer({ ...info, tenant: [tenant('7')], user })
    await expect(late).resolves.toMatchObject({ errMsg: 'request:fail abort' })
    expect([store.tenantId, storage.get('_qor2_tenant_id_', false, false)]).toEqual(['8', '8'])
  })

  it('enters no tenant from which the user has turned away', async () => {
    const next = hold()
    const store = useUserStore()
    let isWanted = true
    const entering = store.getUserInfo('7', { isWanted: () => isWanted })
    await (await next('sys/user/init')).answer({ ...info, tenant: [tenant('7')], user })
    isWanted = false
    await (await next('global/params')).answer(setup)
    await expect(entering).resolves.toBe(false)
    expect(store.tenantId).toBe('')
  })
})

it('stays in its tenant when the setup of the next one doesn\'t come', async () => {
  serve({ 'sys/user/init': [{ ...info, tenant: [tenant('7')], user }], 'global/params': [{ busiSetup: {}, dictSetup: [], tlbListRow: [] }] })
  const store = useUserStore()
  store.setToken('token')
  await store.getUserInfo('7')

  device.onRequest = ({ url }) => {
    if (url.includes('global/params'))
      throw new Error('no network')
    return accepted({ ...info, perms: [], tenant: [tenant('7'), tenant('8')], user: { ...user, userId: '10' } })
  }
  await expect(store.getUserInfo('8')).rejects.toBeDefined()
  expect(asked('global/params').at(-1)!.header).toMatchObject({ 'X-Tenant-Id': '8' })
  expect([store.tenantId, store.user.userId, hasPermission('sys:param')]).toEqual(['7', '9', true])
})

describe('rights', () => {
  it('are missing until the user is known, and then those that he has', () => {
    const store = useUserStore()
    expect([store.mayChangePrices, store.seesCosts]).toEqual([false, false])
    store.userInfo = { ...user, hasCostPricePerm: 1 }
    expect([store.mayChangePrices, store.seesCosts]).toEqual([true, true])
    store.userInfo = { ...user, hasModifyPricePerm: 0 }
    expect([store.mayChangePrices, store.seesCosts]).toEqual([false, false])
  })

  it('come from the stored record after a start without network, and never from another login\'s', () => {
    auth.setToken('token')
    auth.setTenantId('7')
    auth.setUserInfo({ ...info, tenant: [tenant('7')], tenantId: '7', user: { ...user, hasModifyPricePerm: 1 } })
    expect(useUserStore().mayChangePrices).toBe(true)

    auth.setTenantId('8')
    setActivePinia(createPinia())
    expect(useUserStore().mayChangePrices).toBe(false)
  })
})

it('knows its tenant by text, also when the server sends numbers', async () => {
  serve({ 'sys/user/init': [{ ...info, tenant: [{ ...tenant('7'), tenantId: 7 }, tenant('8')], user: { ...user, userId: 9 } }], 'global/params': [{}] })
  const store = useUserStore()
  await store.getUserInfo('7')
  expect([store.tenant?.name, store.user.userId]).toEqual(['账套7', '9'])
})
