import { expect, it } from 'vitest'
import { createApp } from '../../app'
import { Client } from '../../testing/client'

interface Place { tenantId: string, name: string, status: number, hasEnrollCompany: boolean, companyName?: string }

async function enter(name: string, tenant: '西街副食商行' | '东桥食品批发') {
  const client = await new Client(createApp()).logIn(name, tenant)
  const { tenant: [place] } = await client.get<{ tenant: Place[] }>('sys/user/init?X-Tenant-ID=0')
  return { client, place }
}

it('takes the company details of a manager, and nothing else that the form carries', async () => {
  const { client, place } = await enter('陈秀英', '西街副食商行')
  expect(place.hasEnrollCompany).toBe(false)
  await client.get('prod/cust/company', { ...place, companyName: '西街副食商行有限公司', name: '别的账套', status: 2 })
  const { tenant } = await client.get<{ tenant: Place[] }>('sys/user/init?X-Tenant-ID=0')
  expect(tenant[0]).toMatchObject({ ...place, companyName: '西街副食商行有限公司', hasEnrollCompany: true })
})

it('refuses company details of others', async () => {
  const { client, place } = await enter('赵小兵', '东桥食品批发')
  expect(await client.ask('prod/cust/company', place)).toMatchObject({ success: false })
})

it('reads an uploaded paper, unless it is illegible', async () => {
  const { client } = await enter('陈秀英', '西街副食商行')
  const read = async (size: number) => {
    const form = new FormData()
    form.append('file', new File([new Uint8Array(size)], 'licence.jpg', { type: 'image/jpeg' }))
    const { url } = await client.get<{ url: string }>('sys/file/info/oss/upload', form)
    return client.ask('sys/busi/ocr/license', { imageUrl: `https://${url}` })
  }
  expect(await read(50_000)).toMatchObject({ success: true, result: { setDate: '2018年11月20日' } })
  expect(await read(100)).toMatchObject({ success: false })
})
