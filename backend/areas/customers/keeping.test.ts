import type { Finding } from '../../kit/envelope'
import type { Page } from '../../kit/records'
import type { ChainCustomer } from '@/api/chainCustomer'
import type { Customer } from '@/api/customer'
import { beforeAll, expect, it } from 'vitest'
import { bodyOf, formOf } from '@/pages/customer/edit/model'
import { createApp } from '../../app'
import { Client } from '../../testing/client'

const app = createApp()
let boss: Client
let listed: Customer[]

const named = (name: string) => listed.find(customer => customer.name === name)!
const read = ({ id }: Customer) => boss.get<Customer>(`customer/getone?id=${id}`)

beforeAll(async () => {
  boss = await new Client(app).logIn('王建国')
  listed = (await boss.get<Page<Customer>>('customer/listPage', { page: { size: 999 } })).records
})

it('reads every sample customer back as he was, after his form has saved him untouched', async () => {
  const facts = (customer: Customer) => JSON.parse(JSON.stringify(customer, (key, value) =>
    /^update|^customerId$/.test(key) || value === '' ? undefined : value ?? undefined))
  for (const customer of listed) {
    await boss.get('customer/save', bodyOf(formOf(customer)))
    expect(facts(await read(customer))).toEqual(facts(customer))
  }
})

it('empties what is left out, but only within the rights of whoever saves', async () => {
  const shop = named('阳光超市')
  const changed = bodyOf(formOf({ ...shop, address: '新址', contacter: '', discountRate: 1 }))
  await (await new Client(app).logIn('李晓明')).get('customer/save', changed)
  expect(await read(shop)).toMatchObject({ address: '新址', contacter: shop.contacter, discountRate: shop.discountRate })
  await boss.get('customer/save', changed)
  expect((await read(shop)).contacter).toBeUndefined()
})

it('counts a store and its debt to the chain for as long as it belongs to it', async () => {
  const shop = named('好邻居便利店')
  const { id, code } = await boss.get<ChainCustomer>('customer/linkage/create')
  const chain = () => boss.get<ChainCustomer>(`customer/linkage/queryById?id=${id}`)
  const isDeleted = async (id: string) => (await boss.get<Finding[]>('customer/delete', [{ id }]))[0].handleFlag

  await boss.get('customer/linkage/save', { id, code, name: '新连锁' })
  await boss.get('customer/linkage/chainstore/batch/save', { chainCustomerId: id, ids: [shop] })
  expect(shop.arrearsAmount).not.toBe(0)
  expect(await chain()).toMatchObject({ chainStoreNo: 1, arrearsAmount: shop.arrearsAmount })
  expect([await isDeleted(id), await isDeleted(shop.id)]).toEqual([false, false])

  await boss.get('customer/linkage/delete', [shop])
  expect(await chain()).toMatchObject({ chainStoreNo: 0, arrearsAmount: 0 })
  expect(await isDeleted(id)).toBe(true)
})
