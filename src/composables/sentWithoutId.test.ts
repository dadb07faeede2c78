import { beforeEach, expect, it, vi } from 'vitest'
import { messageRead, takeMessage } from '@/common/utils/plugin'
import { request } from '@/common/utils/request'
import { accepted, device, page } from '../../tests/support/uni'
import { withSetup } from '../../tests/support/with-setup'
import { sentWithoutId } from './sentWithoutId'
import { useWrite } from './useWrite'

vi.mock('@dcloudio/uni-app', async () => (await import('../../tests/support/page-hooks')).pageHooks)

beforeEach(() => device.pages = [page('pages/note')])

/** A server that gives new notes their ids. `losses` names what is lost of each save. After a loss no request gets through until `restore`. */
function server(...losses: ('request' | 'answer' | undefined)[]) {
  const notes = [{ id: '1', text: '同事写的' }]
  let isSilent = false
  device.onRequest = ({ url, data }) => {
    const isSave = url.includes('save')
    const loss = isSave ? losses.shift() : undefined
    if (isSilent || loss === 'request') {
      isSilent = true
      throw new Error('no network')
    }
    if (!isSave)
      return accepted(notes)
    const { id, text } = data as typeof notes[number]
    const known = notes.find(note => note.id === id)
    known ? known.text = text : notes.push({ id: String(notes.length + 1), text })
    isSilent = loss === 'answer'
    if (isSilent)
      throw new Error('no network')
    return accepted()
  }
  return { notes, restore: () => isSilent = false }
}

it.each([
  ['the answer', ['answer']],
  ['the request', ['request']],
  ['two answers', ['answer', 'answer']],
  ['an answer, then a request', ['answer', 'request']],
] as const)('a new record that is corrected after each loss is there once, as it was corrected: %s', async (_, losses) => {
  const { notes, restore } = server(...losses)
  const { result: { write } } = withSetup(() => useWrite())
  const adding = sentWithoutId(async ({ text }: { text: string }) =>
    (await request<typeof notes>({ url: 'list' })).find(note => note.text === text))
  const done = vi.fn()
  for (const text of ['一箱', '两箱', '三箱'].slice(0, losses.length + 1)) {
    await write({ ...adding({ text }, (body, id) => request({ url: 'save', data: { ...body, id } })), done })
    messageRead(takeMessage())
    restore()
  }
  expect([notes.map(({ text }) => text), done.mock.calls.length]).toEqual([['同事写的', losses.length > 1 ? '三箱' : '两箱'], 1])
})
