import type { SaleBillPage } from '@/api/bill'
import { Buffer } from 'node:buffer'
import { expect, it } from 'vitest'
import { printedFile } from '@/api/print'
import { CATS } from '@/common/config/bills'
import { createApp } from '../../app'
import { idOf } from '../../kit/make'
import { sampleUsers } from '../../system/users'
import { Client } from '../../testing/client'

it('draws the bill that the app asks for as a picture and as a table', async () => {
  const app = createApp()
  const client = await new Client(app).logIn('王建国')
  const { records: [{ id, billNo = '', customerName }] } = await client.get<SaleBillPage>('bill/sale/list/page', { data: {}, page: { current: 1, size: 1 } })
  const template = await client.get<{ templateId: string }>(`sys/busi/print/user/setup/bybillcatid?billCatId=${CATS.SALE.id}`)
  const headers = {
    'X-Access-Token': await client.get<string>('login/password', sampleUsers().find(({ name }) => name === '王建国')),
    'X-Tenant-Id': idOf('tenant', '东桥食品批发'),
  }
  const fetchAs = async (type: 'image' | 'excel', headers = {}) => {
    const bill = { billId: id, billNo: `${billNo}&requests=#`, billCatId: CATS.SALE.id, billCatName: CATS.SALE.name }
    const answer = await app.request(printedFile(bill, CATS.SALE, template, type), { headers })
    return { type: answer.headers.get('Content-Type'), content: Buffer.from(await answer.arrayBuffer()) }
  }

  const picture = await fetchAs('image', headers)
  expect(picture.type).toBe('image/png')
  expect(picture.content.subarray(1, 4).toString()).toBe('PNG')
  const table = (await fetchAs('excel', headers)).content.toString()
  expect(table).toMatch(/^PK/)
  expect(table).toContain(billNo)
  expect(table).toContain(customerName)
  expect((await fetchAs('image')).type).toContain('json')
}, 20_000)
