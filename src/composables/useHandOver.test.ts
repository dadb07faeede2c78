import type { AnsweringPage } from './useHandOver'
import { beforeEach, expect, it, vi } from 'vitest'
import { storage } from '@/common/utils/storage'
import { fire } from '../../tests/support/page-hooks'
import { device, page } from '../../tests/support/uni'
import { withSetup } from '../../tests/support/with-setup'
import { giveAnswer, useHandOver } from './useHandOver'

vi.mock('@dcloudio/uni-app', async () => (await import('../../tests/support/page-hooks')).pageHooks)

const EDITOR: AnsweringPage<string, string> = { page: '/pages/editor', key: 'line', event: 'edited' }
const SELECTOR: AnsweringPage<{ params: { list: string[] }, hasAll: boolean }, string> = { page: '/pages/selector', answerKey: 'chosen' }

beforeEach(() => {
  device.pages = [page('/pages/bill')]
})

function openerOf<In>(opened: AnsweringPage<In, string>) {
  const taken: string[] = []
  const { result: open, unmount } = withSetup(() => useHandOver(opened, answer => taken.push(answer)))
  return { open, taken, unmount }
}

it('hears the page that it has opened, also a moment after that has closed, and no other that answers alike', async () => {
  const opener = openerOf(EDITOR)
  const other = openerOf({ ...EDITOR, page: '/pages/flavours' })

  await opener.open('橙汁', 'isEdit=true')
  expect(device.pages.at(-1)?.$page.fullPath).toBe('/pages/editor?isEdit=true')
  expect(storage.get('line')).toBe('橙汁')
  await fire('onHide')
  await fire('onShow')
  giveAnswer(EDITOR, '苹果汁')
  giveAnswer(EDITOR, 'a second tap')
  expect(opener.taken).toEqual(['苹果汁'])

  await opener.open('苹果汁')
  await fire('onHide')
  await fire('onShow')
  await fire('onHide')
  giveAnswer(EDITOR, 'for the page that lies on top now')
  expect(opener.taken).toHaveLength(1)
  expect(other.taken).toEqual([])
})

it('finds a stored answer when it shows again, and none that was left behind', async () => {
  const { open, taken } = openerOf(SELECTOR)
  giveAnswer(SELECTOR, 'of an app that was killed')
  await fire('onShow')
  await open({ params: { list: ['1'] }, hasAll: true })
  expect(device.pages.at(-1)?.$page.fullPath).toBe(`/pages/selector?params=${encodeURIComponent('{"list":["1"]}')}&hasAll=true`)
  await fire('onHide')
  await fire('onShow')
  expect(taken).toEqual([])

  await open({ params: { list: [] }, hasAll: false })
  giveAnswer(SELECTOR, '阳光超市')
  await fire('onShow')
  await fire('onShow')
  expect(taken).toEqual(['阳光超市'])
})
