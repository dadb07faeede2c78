import type { Write } from './useWrite'
import { beforeEach, expect, it, vi } from 'vitest'
import { messageRead, takeMessage } from '@/common/utils/plugin'
import { request } from '@/common/utils/request'
import { doubts } from '@/store/doubts'
import { fire } from '../../tests/support/page-hooks'
import { accepted, device, page, refused } from '../../tests/support/uni'
import { withSetup } from '../../tests/support/with-setup'
import { storedAs, useWrite } from './useWrite'

vi.mock('@dcloudio/uni-app', async () => (await import('../../tests/support/page-hooks')).pageHooks)

const LIST = 'goods_changed'
const rest = () => new Promise(resolve => setTimeout(resolve, 5))
const isMessageOpen = () => device.pages.length > 1

/** A server with one bill, which can take effect once. Its next answers can be lost, before or after it has acted. */
function server() {
  const bill = { state: '已保存', times: 0 }
  const lost: ('request' | 'answer')[] = []
  const asked: string[] = []
  device.onRequest = ({ url }) => {
    const call = /\w+(?=\?)/.exec(url)![0]
    asked.push(call)
    const loss = lost.shift()
    if (loss === 'request')
      throw new Error('no network')
    if (call === 'read')
      return accepted({ ...bill })
    if (bill.state === '已生效')
      return refused('当前状态不能生效')
    Object.assign(bill, { state: '已生效', times: bill.times + 1 })
    if (loss === 'answer')
      throw new Error('no network')
    return accepted({ ...bill })
  }
  return { bill, lost, asked }
}

function open(more: Partial<Write<unknown>> = {}) {
  const done = vi.fn()
  const { result, unmount } = withSetup(() => useWrite())
  const activate = () => result.write({
    record: '1',
    send: () => request({ url: 'active' }),
    landed: storedAs(() => request<{ state: string }>({ url: 'read' }), ({ state }) => state === '已生效'),
    done,
    tells: [LIST],
    ...more,
  })
  return { activate, done, unmount, result }
}

/** What the message page does. */
async function read(answer: 'onConfirm' | 'onCancel' = 'onCancel') {
  const record = takeMessage()
  uni.$emit(answer)
  messageRead(record)
  device.pages.pop()
  await fire('onShow')
  await rest()
}

let told: number
beforeEach(() => {
  device.pages = [page('pages/bill')]
  told = 0
  uni.$off(LIST)
  uni.$on(LIST, () => told++)
})

it('goes on after a success, and tells the lists', async () => {
  const { asked } = server()
  const { activate, done } = open()
  await activate()
  expect([done.mock.calls.length, told, asked]).toEqual([1, 1, ['active']])
})

it('acts once on a double tap', async () => {
  const { asked } = server()
  const { activate, done } = open()
  await Promise.all([activate(), activate()])
  expect([done.mock.calls.length, asked]).toEqual([1, ['active']])
})

it('goes on as after a success when only the answer was lost, and nobody hears of it', async () => {
  const { lost, bill } = server()
  lost.push('answer')
  const { activate, done } = open()
  await activate()
  await rest()
  expect([done.mock.calls.length, told, isMessageOpen(), bill.times]).toEqual([1, 1, false, 1])
})

it('sends once more what never reached the server', async () => {
  const { lost, asked } = server()
  lost.push('request')
  const { activate, done } = open()
  await activate()
  await rest()
  expect([done.mock.calls.length, isMessageOpen()]).toEqual([0, true])
  await read()
  await activate()
  expect([done.mock.calls.length, asked]).toEqual([1, ['active', 'read', 'read', 'read', 'active']])
})

it('asks again when the message has been read, if the network was away', async () => {
  const { lost, bill } = server()
  lost.push('answer', 'request')
  const { activate, done } = open()
  await activate()
  await rest()
  expect([done.mock.calls.length, isMessageOpen()]).toEqual([0, true])
  await read()
  expect([done.mock.calls.length, told, bill.times]).toEqual([1, 1, 1])
})

it('sends nothing while nobody can tell what has become of the first try', async () => {
  const { lost, asked } = server()
  lost.push('answer', 'request', 'request', 'request')
  const { activate, done } = open()
  await activate()
  await rest()
  await read()
  await activate()
  await rest()
  expect([asked.filter(call => call === 'active').length, isMessageOpen()]).toEqual([1, true])
  await read()
  expect(done).toHaveBeenCalledTimes(1)
})

it('takes no refusal for an answer that was caused by the first try, which came late', async () => {
  const { lost, bill } = server()
  lost.push('request')
  const { activate, done } = open({
    landed: vi.fn()
      .mockResolvedValueOnce(undefined)
      .mockResolvedValueOnce(undefined)
      .mockImplementationOnce(async () => void (bill.state = '已生效'))
      .mockResolvedValueOnce(bill),
  })
  await activate()
  await rest()
  await read()
  await activate()
  await rest()
  expect([done.mock.calls.length, isMessageOpen()]).toEqual([1, false])
})

it('finds out on another page, or after a restart, what has become of a record', async () => {
  const { lost, asked } = server()
  lost.push('answer', 'request')
  const before = open()
  await before.activate()
  await rest()
  messageRead(takeMessage())
  before.unmount()
  expect(told).toBe(1)

  const { activate, done } = open()
  await activate()
  expect([done.mock.calls.length, asked]).toEqual([1, ['active', 'read', 'read']])
})

/** A bill that is sent whole, whose first try has arrived without an answer. It is sent again as `content`, from another page. */
async function sendAgain(content: string, state = '已生效') {
  const { lost, asked } = server()
  lost.push('answer', 'request')
  const overtaken = vi.fn().mockResolvedValue(true)
  const whole = { leadsTo: (found: unknown) => (found as { state: string }).state === state, overtaken }
  const before = open({ whole: { ...whole, content: '5瓶' } })
  await before.activate()
  await rest()
  messageRead(takeMessage())
  before.unmount()
  const { activate, done } = open({ whole: { ...whole, content } })
  await activate()
  return { done, overtaken, asked }
}

it.each([
  ['the same content is done', '5瓶', '已生效', 1, []],
  ['other content is not passed off as booked', '2瓶', '已生效', 0, [false]],
  ['the same content is not where this write leads to', '5瓶', '已保存', 0, [true]],
])('after an earlier try that has closed the record: %s', async (_, content, state, times, asShown) => {
  const { done, overtaken, asked } = await sendAgain(content, state)
  expect([done.mock.calls.length, overtaken.mock.calls.map(([, shown]) => shown)]).toEqual([times, asShown])
  expect(asked.filter(call => call === 'active')).toHaveLength(1)
})

it('asks again about an earlier try as long as the user doesn\'t know', async () => {
  server().lost.push('answer', 'request')
  const overtaken = vi.fn().mockResolvedValueOnce(false).mockResolvedValue(true)
  const whole = { leadsTo: () => true, overtaken }
  const { result, done } = open()
  const send = (content: string) => result.write({
    record: '1',
    whole: { ...whole, content },
    send: () => request({ url: 'active' }),
    landed: storedAs(() => request<{ state: string }>({ url: 'read' }), ({ state }) => state === '已生效'),
    done,
  })
  await send('5瓶')
  await rest()
  messageRead(takeMessage())
  for (let tap = 0; tap < 2; tap++)
    await send('2瓶')
  expect([overtaken.mock.calls.length, done.mock.calls.length]).toEqual([2, 0])
})

it('still finds out about the first step after another one was refused', async () => {
  const { lost, asked } = server()
  lost.push('answer', 'request', 'request')
  const { activate, done, result } = open()
  await activate()
  await rest()
  await read()
  await result.write({ record: '1', send: () => request({ url: 'cancel' }), landed: async () => undefined, done })
  await rest()
  await read()
  expect([done.mock.calls.length, asked.at(-1)]).toEqual([0, 'cancel'])
  await activate()
  expect([done.mock.calls.length, asked.filter(call => call === 'active').length]).toEqual([1, 1])
})

it('still knows what was sent whole, after an action has succeeded', async () => {
  const { lost } = server()
  lost.push('answer', 'request')
  const whole = { content: '5瓶', leadsTo: () => true, overtaken: vi.fn() }
  const { activate, result } = open({ whole })
  await activate()
  await rest()
  messageRead(takeMessage())
  await result.write({ record: '1', send: () => request({ url: 'read?' }), done() {} })
  expect(doubts.get('1')?.content).toBe('5瓶')
  await activate()
  expect(doubts.has('1')).toBe(false)
})

it('sends a form again as it stands now', async () => {
  const { lost, asked } = server()
  lost.push('request', 'request')
  const { activate, done } = open({ replaces: true })
  await activate()
  await rest()
  messageRead(takeMessage())
  await activate()
  expect([done.mock.calls.length, asked]).toEqual([1, ['active', 'read', 'active']])
})

it('never takes what the first save has left for the second one', async () => {
  const { lost } = server()
  lost.push('answer', 'request', 'request', 'request')
  const { activate, done } = open({ replaces: true })
  await activate()
  await rest()
  messageRead(takeMessage())
  await activate()
  await rest()
  expect([done.mock.calls.length, isMessageOpen()]).toEqual([0, true])
  messageRead(takeMessage())
})

it('finishes what a page has begun that the user has left', async () => {
  server()
  const { activate, done, unmount } = open()
  const isWritten = activate()
  unmount()
  await isWritten
  expect([done.mock.calls.length, told]).toEqual([1, 1])
})

it('repeats exactly the call that was warned about, and only for its own warning', async () => {
  const bodies: object[] = []
  device.onRequest = ({ url, data }) => {
    bodies.push({ ignores: url.includes('true'), ...data as object })
    return url.includes('true') ? accepted() : refused('毛利过低')
  }
  const form = { total: 12 }
  const { result } = open()
  const done = vi.fn()
  const failed = vi.fn()
  const save = () => {
    const data = { ...form }
    return result.write({ send: ignoreError => request({ url: `save?ignoreError=${ignoreError}`, data }), done, failed })
  }
  await save()
  await rest()
  form.total = 99
  expect([done.mock.calls.length, failed.mock.calls.length]).toEqual([0, 1])
  await read('onConfirm')
  uni.$emit('onConfirm')
  await rest()
  expect(bodies).toEqual([{ ignores: false, total: 12 }, { ignores: true, total: 12 }])
  expect(done).toHaveBeenCalledTimes(1)
})
