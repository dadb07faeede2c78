import type { Write } from './write'
import { beforeEach, expect, it, vi } from 'vitest'
import { messageRead, takeMessage } from '@/common/utils/plugin'
import { request } from '@/common/utils/request'
import { doubts } from '@/store/doubts'
import { fire } from '../../tests/support/page-hooks'
import { accepted, device, page, refused } from '../../tests/support/uni'
import { withSetup } from '../../tests/support/with-setup'
import { useWrite } from './useWrite'
import { storedAs } from './write'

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

/** The user answers the message that is open, and its page closes. */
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

it('tells of a dead network once, however much it asks for to find out', async () => {
  device.onRequest = () => {
    throw new Error('no network')
  }
  const { activate } = open({ landed: () => Promise.all([request({ url: 'read' }), request({ url: 'prices' })]) })
  await activate()
  await rest()
  await read()
  expect(isMessageOpen()).toBe(false)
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

/** A record that can be saved again and again, until somebody closes it. The next requests or answers are lost. */
function records(...lost: ('request' | 'answer' | undefined)[]) {
  const record = { content: '2瓶', isClosed: false }
  const asked: string[] = []
  device.onRequest = ({ url, data }) => {
    const [call, loss] = [/\w+(?=\?)/.exec(url)![0], lost.shift()]
    asked.push(call)
    if (loss === 'request')
      throw new Error('no network')
    if (call !== 'read' && record.isClosed)
      return refused('单据已生效')
    if (call !== 'read')
      Object.assign(record, data)
    if (loss === 'answer')
      throw new Error('no network')
    return accepted({ ...record })
  }
  return { record, asked }
}

type Stored = ReturnType<typeof records>['record']

/** A page that saves such a record, or closes it with its save. */
function openRecord() {
  const { result, unmount } = withSetup(() => useWrite())
  const done = vi.fn()
  const overtaken = vi.fn().mockResolvedValue(true)
  const save = (content: string, isClosed = false) => result.write<Stored>({
    record: '1',
    repeats: true,
    send: () => request({ url: 'save', data: { content, isClosed } }),
    closing: {
      content,
      read: () => request<Stored>({ url: 'read' }),
      isClosed: stored => stored.isClosed,
      isSame: stored => stored.isClosed === isClosed && stored.content === content,
      overtaken: async stored => overtaken(stored.content),
    },
    done,
  })
  return { save, done, overtaken, unmount }
}

it.each([
  ['whose request is lost', ['request']],
  ['whose answer is lost', ['answer']],
] as const)('a save %s is sent again, and no other version passes for it', async (_, lost) => {
  const { record, asked } = records(...lost)
  const { save, done } = openRecord()
  await save('11瓶')
  expect([record.content, done.mock.calls.length, asked, isMessageOpen()]).toEqual(['11瓶', 1, ['save', 'read', 'save'], false])
  expect(doubts.wasSent('1')).toBe(false)
})

it.each([
  ['the same is done', '5瓶', true, 1, []],
  ['another version is told', '2瓶', true, 0, ['5瓶']],
  ['a save that comes too late is told', '5瓶', false, 0, ['5瓶']],
])('after an earlier try has closed the record without an answer: %s', async (_, content, isClosed, times, told) => {
  const { record, asked } = records('answer', 'request')
  const before = openRecord()
  await before.save('5瓶', true)
  await rest()
  messageRead(takeMessage())
  before.unmount()
  const { save, done, overtaken } = openRecord()
  await save(content, isClosed)
  expect([done.mock.calls.length, overtaken.mock.calls.flat()]).toEqual([times, told])
  expect([record.content, asked.filter(call => call === 'save').length]).toEqual(['5瓶', 1])
})

it('two tries that arrive late, one after the other, are told apart by what the server has', async () => {
  const { record } = records('request', 'request', undefined, 'request')
  const { save, done, overtaken } = openRecord()
  await save('12瓶', true)
  await rest()
  messageRead(takeMessage())
  Object.assign(record, { content: '12瓶', isClosed: true })
  await save('7瓶', true)
  expect([done.mock.calls.length, overtaken.mock.calls.flat()]).toEqual([0, ['12瓶']])
})

it('a repeated save that is refused shows its refusal, and can be forced', async () => {
  const bodies: string[] = []
  const { result } = withSetup(() => useWrite())
  const done = vi.fn()
  device.onRequest = ({ url }) => {
    bodies.push(url.replace(/[&?]_t.*/, ''))
    if (bodies.length === 1)
      throw new Error('no network')
    return url.includes('true') ? accepted({}) : refused('毛利过低')
  }
  await result.write({ record: '1', repeats: true, send: ignoreError => request({ url: `save?ignoreError=${ignoreError}` }), done })
  await rest()
  await read('onConfirm')
  expect([bodies.map(url => url.split('=').at(-1)), done.mock.calls.length]).toEqual([['false', 'false', 'true'], 1])
})

it.each([
  ['is done, if the first has arrived', '5瓶', 1],
  ['is refused, if the server has something else', '2瓶', 0],
])('a save that is refused when it is repeated %s', async (_, stored, times) => {
  const { result } = withSetup(() => useWrite())
  const done = vi.fn()
  let tries = 0
  device.onRequest = ({ url }) => {
    if (url.includes('read'))
      return accepted({ content: stored })
    if (++tries > 1)
      return refused('单据已存在')
    throw new Error('no network')
  }
  await result.write({
    record: '1',
    repeats: true,
    send: () => request<{ content: string }>({ url: 'save' }),
    closing: { read: () => request<{ content: string }>({ url: 'read' }), isClosed: () => false, isSame: ({ content }) => content === '5瓶', overtaken: async () => true },
    done,
  })
  await rest()
  expect([done.mock.calls.length, isMessageOpen()]).toEqual([times, !times])
})

const SENT_TWICE: [string, object, number][] = [
  ['is done, if the server has just that', {}, 1],
  ['is refused, if the server has something else', { content: '2瓶', isClosed: true }, 0],
]

/** The server gets each request twice, and the phone gets the second answer. */
function sendTwice() {
  const answer = device.onRequest
  device.onRequest = async (sent) => {
    await answer(sent)
    return answer(sent)
  }
}

it.each(SENT_TWICE)('a save that the phone has sent twice by itself %s', async (_, before, times) => {
  const { record } = records()
  Object.assign(record, before)
  sendTwice()
  const { save, done } = openRecord()
  await save('5瓶', true)
  await rest()
  expect([done.mock.calls.length, isMessageOpen()]).toEqual([times, !times])
  messageRead(takeMessage())
})

it.each(SENT_TWICE)('a refused save about which nobody could tell before the message was read %s', async (_, before, times) => {
  const { record } = records(undefined, undefined, 'request')
  Object.assign(record, before)
  sendTwice()
  const { save, done, overtaken } = openRecord()
  await save('5瓶', true)
  await rest()
  expect([done.mock.calls.length, isMessageOpen(), doubts.has('1')]).toEqual([0, true, true])
  await read()
  expect([done.mock.calls.length, overtaken.mock.calls.length, doubts.has('1')]).toEqual([times, 0, false])
})

it('asks again about an earlier try as long as the user doesn\'t know', async () => {
  records('answer', 'request')
  const { save, done, overtaken } = openRecord()
  overtaken.mockResolvedValueOnce(false)
  await save('5瓶', true)
  await rest()
  messageRead(takeMessage())
  for (let tap = 0; tap < 2; tap++)
    await save('2瓶', true)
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

it('still knows that a record was sent whole, after an action on it was answered', async () => {
  records('answer', 'request')
  const { save } = openRecord()
  await save('5瓶')
  await rest()
  messageRead(takeMessage())
  expect(doubts.has('1')).toBe(true)
  const { result } = withSetup(() => useWrite())
  await result.write({ record: '1', send: () => request({ url: 'read' }), done() {} })
  expect([doubts.has('1'), doubts.wasSent('1')]).toEqual([false, true])
  await save('5瓶')
  expect(doubts.wasSent('1')).toBe(false)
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
