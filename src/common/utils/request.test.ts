import { beforeEach, describe, expect, it } from 'vitest'
import { accepted, device, page, refused } from '../../../tests/support/uni'
import { getToken, setTenantId, setToken } from './auth'
import { hear } from './news'
import { messageRead, takeMessage } from './plugin'
import { cancellable, failureKind, holdMessage, quietly, request } from './request'
import { storage } from './storage'

const routes = () => device.pages.map(({ route }) => route)
const settled = () => new Promise(resolve => setTimeout(resolve, 5))

beforeEach(() => {
  device.pages = [page('pages/home/index')]
})

describe('request', () => {
  it.each([
    ['kinds/create', /\/api\/v1\/biz\/\/kinds\/create\?_t=\d+$/],
    ['/kinds/create?a=1', /\/\/kinds\/create\?a=1&_t=\d+$/],
  ])('asks %s below the base address, with a time against caches', async (url, address) => {
    device.onRequest = () => accepted()
    await request({ url })
    expect(device.requests[0].url).toMatch(address)
  })

  it('lays the login over the headers of the caller', async () => {
    device.onRequest = () => accepted()
    storage.set('token', 'secret', 0, false)
    storage.set('_qor2_tenant_id_', '42', 0, false)
    await request({ url: 'a', headers: { 'X-Tenant-Id': '7', 'Content-Type': 'text/plain' } })
    expect(device.requests[0].header).toMatchObject({
      'X-Access-Token': 'secret',
      'X-Tenant-Id': '42',
      'Content-Type': 'text/plain',
    })
  })

  it('leaves out what comes as null, but for a caller that tells it from missing', async () => {
    const bill = { id: '1', remarks: null, billDetail: [{ unitQuantity: 0, returnReason: null }, null], billPayment: null }
    device.onRequest = () => accepted(bill)
    expect(await request({ url: 'bill' })).toStrictEqual({ id: '1', billDetail: [{ unitQuantity: 0 }, null] })
    expect(await request({ url: 'bill', keepsNulls: true })).toStrictEqual(bill)
    device.onRequest = () => accepted(null)
    expect(await request({ url: 'bill' })).toBeNull()
  })

  it('tells the units of goods apart by numbers, however they are written', async () => {
    device.onRequest = () => accepted({ unitList: [{ unitType: '0' }, { unitType: 1 }, { unitType: '' }] })
    expect(await request({ url: 'goods' })).toEqual({ unitList: [{ unitType: 0 }, { unitType: 1 }, { unitType: '' }] })
  })

  it('shows a refusal once and rejects with the answer', async () => {
    device.onRequest = () => refused('库存不足')
    await expect(request({ url: 'save', errorTitle: '保存失败' })).rejects.toMatchObject({ message: '库存不足' })
    await settled()
    expect(routes()).toEqual(['pages/home/index', 'pages/message'])
    const record = takeMessage()
    expect(record).toMatchObject({ errorTitle: '保存失败', message: '库存不足' })
    messageRead(record)
  })

  it.each([{ handleFlag: false }, {}])('treats a success with a stopping finding as a refusal, and a remark as a success', async (flag) => {
    const handles = [{ ...flag, handleMsg: '信用额度不足' }]
    device.onRequest = () => accepted({ handles })
    await expect(request({ url: 'save' })).rejects.toMatchObject({ result: { handles } })
    await settled()
    messageRead(takeMessage())

    device.onRequest = () => accepted({ handles: [{ handleFlag: true }] })
    await expect(request({ url: 'save' })).resolves.toMatchObject({ handles: [{ handleFlag: true }] })
  })

  it.each([
    ['a refusal', 'refusal', () => refused('库存不足')],
    ['a dead network', 'silence', () => Promise.reject(new Error('timeout'))],
    ['a proxy that answers in its own words', 'silence', () => ({ statusCode: 200, data: { error: 'Gateway Timeout' } })],
    ['a fault of the server', 'silence', () => ({ ...refused('服务异常'), statusCode: 500 })],
  ])('tells %s from the other failures', async (_, kind, answer) => {
    device.onRequest = answer
    const failure = await request({ url: 'save' }).catch(failure => failure)
    holdMessage(failure)
    expect(failureKind(failure)).toBe(kind)
    await settled()
    expect(routes()).toHaveLength(1)
  })

  it('knows which requests the app has called off', async () => {
    const { result, cancel } = cancellable(() => request({ url: 'list' }).catch(failureKind))
    cancel()
    await expect(result).resolves.toBe('calledOff')
  })

  it('keeps quiet about a refusal that nobody is to see, and still fails', async () => {
    device.onRequest = () => refused('没有权限')
    await expect(quietly(() => request({ url: 'customer/getone' }))).rejects.toMatchObject({ success: false })
    await settled()
    expect(routes()).toHaveLength(1)
  })

  it.each([
    ['a proxy\'s page with status 502', { statusCode: 502, data: '<html>Bad Gateway</html>' }],
    ['a page instead of an answer', { statusCode: 200, data: '<html>Please log in to the WLAN</html>' }],
  ])('fails on %s', async (_, answer) => {
    device.onRequest = () => answer
    await expect(request({ url: 'list' })).rejects.toMatchObject(answer)
    await settled()
    const record = takeMessage()
    expect(record).not.toHaveProperty('0')
    messageRead(record)
  })

  it('opens one message for a dead network, until it has been read', async () => {
    const ask = () => expect(request({ url: 'list' })).rejects.toHaveProperty('errMsg')
    await Promise.all([ask(), ask(), ask()])
    await settled()
    expect(routes()).toEqual(['pages/home/index', 'pages/message'])

    const record = takeMessage()
    await ask()
    await settled()
    expect(routes()).toHaveLength(2)

    messageRead(record)
    await ask()
    await settled()
    expect(routes()).toHaveLength(3)
    messageRead(takeMessage())
  })

  it('leaves for one login page when the login has ended, and frees the screen', async () => {
    device.onRequest = () => refused('登录已过期', { code: '4A01' })
    uni.showLoading({ title: '加载中' })
    request({ url: 'customer/listPage' })
    await expect(request({ url: 'dashboard/todo/task' })).rejects.toMatchObject({ errMsg: 'request:fail abort' })
    await settled()
    expect(routes()).toEqual(['pages/system/login/login'])
    expect(device.loading).toBeUndefined()

    await expect(request({ url: 'sys/user/init' })).rejects.toMatchObject({ code: '4A01' })
    await settled()
    messageRead(takeMessage())
  })

  it('tells once that the login has ended, whatever is still asked without one', async () => {
    const told: string[] = []
    const stop = hear('loginEnded', ({ message }) => told.push(message!))
    setToken('dead')
    device.onRequest = () => refused('登录已过期', { code: '4A01' })
    request({ url: 'sys/query/bill/state' })
    await settled()
    request({ url: 'bill/sale/list/page' })
    await settled()
    stop()
    expect(told).toEqual(['登录已过期'])
  })

  it('drops what an earlier login or tenant has asked for, and stays in the later one', async () => {
    const held: ((answer: ReturnType<typeof accepted>) => void)[] = []
    device.onRequest = () => new Promise(resolve => held.push(resolve))
    const ask = () => expect(request({ url: 'list' })).rejects.toMatchObject({ errMsg: 'request:fail abort' })
    const dropped = [ask()]
    setTenantId('8')
    dropped.push(ask())
    setToken('new')
    await settled()

    held[0](accepted('of another tenant'))
    held[1](refused('登录已过期', { code: '4A01' }))
    await Promise.all(dropped)
    expect(getToken()).toBe('new')
    expect(routes()).toEqual(['pages/home/index'])
  })

  it('hands out an answer unjudged when the caller wants to judge it', async () => {
    device.onRequest = () => refused('没有', { result: [1] })
    await expect(request({ url: 'a', resolvesRefusal: true })).resolves.toEqual([1])
    await expect(request({ url: 'a', resolvesRefusal: true, isTransformResponse: true })).resolves.toMatchObject({ success: false })
  })
})
