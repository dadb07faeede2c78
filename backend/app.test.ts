import { afterEach, expect, it, vi } from 'vitest'
import { createApp } from './app'
import { finding, Refusal } from './kit/envelope'
import { Client } from './testing/client'

afterEach(() => {
  vi.restoreAllMocks()
})

it('answers a call that it lacks with a failure, not with a page', async () => {
  const response = await createApp().request('/api/v1/print//template/none')
  expect(response.status).toBe(404)
  expect(await response.json()).toMatchObject({ success: false, message: expect.stringContaining('/api/v1/print/template/none') })
})

it('shows and prints the fault of a handler', async () => {
  const print = vi.spyOn(console, 'error').mockReturnValue()
  const app = createApp().get('/broken', () => {
    throw new TypeError('no such bill')
  })
  const response = await app.request('/broken')
  expect(response.status).toBe(500)
  expect(await response.json()).toMatchObject({ success: false, message: expect.stringContaining('no such bill') })
  expect(print).toHaveBeenCalledOnce()
})

it('hands the findings of a rule to the user', async () => {
  const app = createApp().get('/warned', () => {
    throw new Refusal('请确认', '5002', [finding('库存不足', { blocks: true })])
  })
  const response = await app.request('/warned')
  expect(response.status).toBe(200)
  expect(await response.json()).toMatchObject({ success: false, result: [{ handleMsg: '库存不足', isBlockEx: true }] })
})

it('forgets logins and changes at a reset', async () => {
  const client = await new Client(createApp()).logIn('王建国')
  await client.get('custom/material/save', { dictCode: 'sale_fee', itemText: '赞助费' })
  await client.get('reset', {}, '/dev')
  expect(await client.ask('custom/material/list', {})).toMatchObject({ code: '4A01' })

  await client.logIn('王建国')
  expect(await client.get('custom/material/listByDictCode?dictCode=sale_fee')).not.toContainEqual(expect.objectContaining({ itemText: '赞助费' }))
})
