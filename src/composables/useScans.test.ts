import type { OpenCode } from './useScans'
import type { ModalOptions } from '@/common/utils/plugin'
import { expect, it, vi } from 'vitest'
import { shallowRef } from 'vue'
import { takeModal } from '@/common/utils/plugin'
import { request } from '@/common/utils/request'
import { accepted, device, page, refused } from '../../tests/support/uni'
import { withSetup } from '../../tests/support/with-setup'
import { useScans } from './useScans'

vi.mock('@dcloudio/uni-app', async () => (await import('../../tests/support/page-hooks')).pageHooks)

const after = (delay: number) => new Promise(resolve => setTimeout(resolve, delay))
const codesIn = (codes: OpenCode[]) => codes.map(({ code }) => code)

function open(take: (code: string) => unknown = () => {}) {
  device.pages = [page('/pages/count')]
  const codes = shallowRef<OpenCode[]>([])
  const taken: string[] = []
  const { result: scans, unmount } = withSetup(() => useScans({
    codes,
    find: code => request<string>({ url: `find/${code}` }),
    async take(_, code) {
      const note = await take(code)
      if (!note)
        taken.push(code)
      return note as string | undefined
    },
  }))
  return { scans, taken, unmount, scan: (...all: string[]) => all.forEach(scans.add) }
}

function questionAsked(): ModalOptions {
  return takeModal()!
}

function answer({ success }: ModalOptions, confirm: boolean) {
  device.pages.pop()
  success!({ confirm, cancel: !confirm })
}

it('takes codes in the order of scanning, past slow answers and a question', async () => {
  device.onRequest = async ({ url }) => {
    await after(40 - Number(/\d/.exec(url)) * 10)
    return accepted()
  }
  const { scans, taken, scan } = open(code => code === '2' && after(30).then(() => undefined))
  scan('1', '2', '', '3', '3')
  expect(await scans.areTaken()).toBe(true)
  expect(taken).toEqual(['1', '2', '3', '3'])
  expect(scans.codes).toEqual([])
})

it('keeps the codes of a dead spot in sight, without a message, and takes them once there is network', async () => {
  const { scans, taken, scan } = open()
  scan('1', '2')
  await after(5)
  expect(scans).toMatchObject({ isOffline: true, codes: [{ code: '1' }, { code: '2' }] })
  expect(device.pages).toHaveLength(1)
  device.onRequest = () => accepted()
  scan('3')
  await after(5)
  expect(taken).toEqual(['1', '2', '3'])
  expect(scans).toMatchObject({ isOffline: false, codes: [] })
})

it('keeps a code that the server refuses to look up, says so, and tries again when told to', async () => {
  device.onRequest = ({ url }) => url.includes('/1') ? refused('没有权限') : accepted()
  vi.spyOn(console, 'warn').mockReturnValue()
  const { scans, taken, scan } = open()
  scan('1', '2')
  await after(5)
  expect(taken).toEqual(['2'])
  expect(scans.codes).toMatchObject([{ code: '1', note: '没有权限' }])
  device.onRequest = () => accepted()
  scans.again(scans.codes[0])
  await after(5)
  expect(taken).toEqual(['2', '1'])
})

it('takes no code that the user has taken away, and none after the page has closed', async () => {
  device.onRequest = () => after(10).then(() => accepted())
  const { scans, taken, scan, unmount } = open()
  scan('1', '2')
  await after(2)
  scans.remove(scans.codes[0])
  await after(15)
  expect(taken).toEqual(['2'])
  scan('3')
  await after(2)
  unmount()
  await after(15)
  expect(taken).toEqual(['2'])
  expect(codesIn(scans.codes)).toEqual(['3'])
})

it('names the codes that are missing before the work ends, also those that come in meanwhile', async () => {
  device.onRequest = () => accepted()
  const { scans, scan } = open(code => code.startsWith('x') && '没有该条码的商品')
  scan('1', 'x1')
  const first = scans.areTaken()
  await after(5)
  const question = questionAsked()
  expect(question.content).toContain('1个条码未录入：x1。')
  scan('x2')
  answer(question, true)
  await after(5)
  const second = questionAsked()
  expect(second.content).toContain('x2')
  expect(second.content).not.toContain('x1')
  answer(second, false)
  expect(await first).toBe(false)
  expect(scans.hasMore()).toBe(true)
  expect(codesIn(scans.codes)).toEqual(['x1', 'x2'])
})
