import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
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
