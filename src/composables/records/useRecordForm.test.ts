import { beforeEach, expect, it, vi } from 'vitest'
import { messageRead, takeMessage } from '@/common/utils/plugin'
import { request } from '@/common/utils/request'
import { fire } from '../../../tests/support/page-hooks'
import { accepted, device, page } from '../../../tests/support/uni'
import { withSetup } from '../../../tests/support/with-setup'
import { useRecordForm } from './useRecordForm'

vi.mock('@dcloudio/uni-app', async () => (await import('../../../tests/support/page-hooks')).pageHooks)

beforeEach(() => device.pages = [page('pages/list'), page('pages/edit?id=1')])

const CARL = { id: '1', name: '卡尔', phone: '0731', isStop: true, updateTime: '2026-12-01' }

it.each([
  ['another name', { name: '安娜' }],
  ['no phone number any more', { phone: '' }],
  ['a switch that is off', { isStop: false }],
])('whoever goes back from a record that was saved without an answer is asked nothing: %s', async (_, changes) => {
  let stored = CARL
  let isSilent = false
  device.onRequest = ({ url, data }) => {
    if (url.includes('save')) {
      stored = { ...data as typeof CARL, updateTime: '2026-12-02' }
      isSilent = true
    }
    if (isSilent)
      throw new Error('no network')
    return accepted(stored)
  }
  const { result: form } = withSetup(() => useRecordForm({
    blank: () => ({ ...CARL, id: '' }),
    create: async () => ({}),
    load: () => request<typeof CARL>({ url: 'read' }),
    tabs: () => [{ blocks: [] }],
    save: model => request({ url: 'save', data: model }),
    saved: () => {},
  }))
  await fire('onLoad', { id: '1' })
  await vi.waitFor(() => expect(form.isOpen).toBe(true))
  Object.assign(form.model, changes)
  await form.submit()
  await vi.waitFor(() => expect(device.pages).toHaveLength(3))
  messageRead(takeMessage())
  device.pages.pop()
  isSilent = false
  form.back()
  await vi.waitFor(() => expect(device.pages).toHaveLength(1))
})

interface Goods {
  id: string
  isWhole?: boolean
  flavours: { name: string, price?: number }[]
}

it.each<[string, (goods: Goods) => void, string]>([
  ['nothing about a list that has come back from another page as it was, but without its empty fields', goods => goods.flavours = JSON.parse(JSON.stringify(goods.flavours)), 'pages/list'],
  ['about a "no" where nothing was chosen before', goods => goods.isWhole = false, 'pages/modal'],
])('asks %s', async (_, change, shown) => {
  const stored: Goods = { id: '1', isWhole: undefined, flavours: [{ name: '原味', price: undefined }] }
  const { result: form } = withSetup(() => useRecordForm({
    blank: () => ({ ...stored, id: '' }),
    create: async () => ({}),
    load: async () => stored,
    tabs: () => [{ blocks: [] }],
    save: async () => ({}),
    saved: () => {},
  }))
  await fire('onLoad', { id: '1' })
  await vi.waitFor(() => expect(form.isOpen).toBe(true))
  change(form.model)
  form.back()
  await vi.waitFor(() => expect(device.pages.at(-1)?.route).toBe(shown))
})
