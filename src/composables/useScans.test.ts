import type { ScanBox } from './useScans'
import { expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { withSetup } from '../../tests/support/with-setup'
import { useScans } from './useScans'

vi.mock('@dcloudio/uni-app', async () => (await import('../../tests/support/page-hooks')).pageHooks)
vi.mock('@/platform/scanner-typing', () => ({ onStrayTyping: () => () => {} }))

const after = (delay: number) => new Promise(resolve => setTimeout(resolve, delay))

function scanning(find: (code: string) => Promise<unknown>, ask: (code: string) => unknown = () => {}) {
  const box = ref<ScanBox>({ keywords: '', show: text => box.value.keywords = text, onFocus() {} })
  const taken: string[] = []
  const { result: scans } = withSetup(() => useScans(box, {
    find,
    take: async (_, code) => {
      await ask(code)
      taken.push(code)
    },
  }))
  function type(code: string) {
    const text = box.value.keywords + code
    box.value.keywords = ''
    scans.scan(text)
  }
  return { box, taken, scans, type }
}

it('takes codes in the order of scanning, past slow answers and a question', async () => {
  const { taken, scans, type } = scanning(code => after(40 - Number(code) * 10), code => code === '2' && after(30))
  for (const code of ['1', '2', '', '3', '3'])
    type(code)
  await scans.settled()
  expect(taken).toEqual(['1', '2', '3', '3'])
})

it.each([
  ['the next scan replaces it', '6902222', '6902222'],
  ['Enter tries it again', '', '6901111'],
  ['a digit typed behind it corrects it', '8', '69011118'],
])('a failed code comes back, and %s', async (_, typed, code) => {
  vi.spyOn(console, 'warn').mockReturnValue()
  const { box, taken, scans, type } = scanning(vi.fn().mockRejectedValueOnce(new Error('offline')))
  type('6901111')
  type('6903333')
  await scans.settled()
  expect(box.value.keywords).toBe('6901111')
  type(typed)
  await scans.settled()
  expect(taken).toEqual(['6903333', code])
})

it('codes that have failed together come back one after the other', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  const offline = new Error('offline')
  const { box, taken, scans, type } = scanning(vi.fn().mockRejectedValueOnce(offline).mockRejectedValueOnce(offline))
  type('6901111')
  type('6902222')
  for (const code of ['6901111', '6902222']) {
    await scans.settled()
    expect(box.value.keywords).toBe(code)
    type('')
  }
  await scans.settled()
  expect(taken).toEqual(['6901111', '6902222'])
  expect(box.value.keywords).toBe('')
})
