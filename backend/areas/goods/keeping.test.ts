import type { Page } from '../../kit/records'
import type { Goods, GoodsDetail } from '@/api/goods'
import type { PriceType } from '@/api/priceType'
import { beforeAll, expect, it } from 'vitest'
import { handleEditBasicInfoData, handleFinallyData } from '@/pages/good/addEdit/model'
import { createApp } from '../../app'
import { Client } from '../../testing/client'

const app = createApp()
let boss: Client
let types: PriceType[]
let listed: Goods[]

const list = async (data = {}) => (await boss.get<Page<Goods>>('goods/listPage', { data: { scene: 10, ...data }, page: { size: 999 } })).records
const named = (name: string) => listed.find(goods => goods.name === name)!
const formOf = async ({ id }: Goods) => handleEditBasicInfoData(await boss.get<GoodsDetail>(`goods/detail?goodsId=${id}`), types)

beforeAll(async () => {
  boss = await new Client(app).logIn('王建国')
  types = await boss.get('goods/price/type/list')
  listed = await list()
})

it('reads every sample goods back as it was, after its form has saved it untouched', async () => {
  // What is unset may come back as false, and the server notes who saved.
  const facts = (form: object) => JSON.parse(JSON.stringify(form, (key, value) => key.startsWith('update') ? undefined : value || undefined))
  for (const goods of listed) {
    const before = await formOf(goods)
    await boss.get('goods/save', handleFinallyData(before))
    const after = await formOf(goods)
    expect(facts(after), goods.name).toMatchObject(facts({ ...before, priceList: before.isMultiflavor ? undefined : before.priceList }))
  }
})

it.each<[string, (form: Awaited<ReturnType<typeof formOf>>) => unknown]>([
  ['编号“S1001”已存在', form => form.code = 'S1001'],
  ['条码', form => form.subGoodsList[0].unitList[0].barcode = named('竹影绿茶').smallUnitBarcode],
  ['条码', form => form.subGoodsList[0].unitList[2].barcode = form.subGoodsList[0].unitList[0].barcode],
  ['商品还有库存，不能开启批次管理', form => form.isEnableExpiration = true],
  ['已被单据使用，不能删除', form => form.subGoodsList.splice(1)],
])('refuses a save with %s', async (message, change) => {
  const form = await formOf(named('蜜语果汁'))
  change(form)
  expect((await boss.ask('goods/save', handleFinallyData(form))).message).toContain(message)
})

it('shows a salesman no costs, and lets him change nothing', async () => {
  const salesman = await new Client(app).logIn('李晓明')
  const tea = named('竹影绿茶')
  const costs = async (client: Client) => (await client.get<GoodsDetail>(`goods/detail?goodsId=${tea.id}`)).priceList?.filter(({ pricetypeId }) => !pricetypeId).length
  expect([await costs(boss), await costs(salesman)]).toEqual([4, 0])
  expect((await salesman.ask('goods/save', handleFinallyData(await formOf(tea)))).message).toBe('您没有该操作的权限')
})

it('files the goods of a category under its new child', async () => {
  const { goodsKindsId: parentId, id } = named('竹影绿茶')
  await boss.get('kinds/save', { id: '77', name: '绿茶', parentId, sourceId: parentId })
  expect(await boss.get('kinds/has/material', { id: parentId })).toBe(false)
  for (const kind of ['77', parentId])
    expect(await list({ kindsIds: [kind] })).toContainEqual(expect.objectContaining({ id, kindName: '绿茶' }))
})
