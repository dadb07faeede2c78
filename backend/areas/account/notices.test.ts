import type { Page } from '../../kit/records'
import type { Notice } from './samples/notices'
import { expect, it } from 'vitest'
import { createApp } from '../../app'
import { Client } from '../../testing/client'

it('each user reads and deletes his own notices', async () => {
  const app = createApp()
  const boss = await new Client(app).logIn('王建国')
  const clerk = await new Client(app).logIn('赵小兵')
  const page = (current: number) => boss.get<Page<Notice>>('sys/busi/msg/list/page', { data: { title: '', readStatus: [] }, page: { current, size: 20 } })
  const unread = (client: Client) => client.get<number>('sys/busi/msg/count/published')

  expect((await page(3)).records).toHaveLength(5)
  const { records: [newest, second, third] } = await page(1)
  const before = await unread(boss)
  expect(await boss.get('sys/busi/msg/latest/published')).toEqual(newest)

  await boss.get(`sys/busi/msg/detail/byid?id=${newest.id}`)
  expect(await unread(boss)).toBe(before - 1)
  expect(await boss.get('sys/busi/msg/read/batch', [second.id, third.id])).toBe('S_OK')
  expect(await unread(boss)).toBe(before - 3)
  await boss.get('sys/busi/msg/delete/batch', [newest.id, second.id])
  expect(await page(1)).toMatchObject({ total: 43, records: expect.arrayContaining([{ ...third, readStatus: 1, readStatusChs: '已读' }]) })

  await boss.get('sys/busi/msg/not/notice')
  expect(await boss.get('sys/busi/msg/latest/published')).toBeNull()
  expect(await unread(clerk)).toBe(before)
})
