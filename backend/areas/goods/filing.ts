import type { Session } from '../../system/session'
import type { NewBrand } from '@/api/brand'
import type { NewCategory } from '@/api/goodsKinds'
import { Hono } from 'hono'
import { answer, bodyOf, Refusal } from '../../kit/envelope'
import { newId } from '../../kit/make'
import { goodsOf } from '../../master/goods'
import { kindsOf } from '../../master/kinds'
import { brandsOf, suppliersOf } from '../../master/suppliers'
import { proposedCode } from '../../system/keeping'
import { requireRight } from '../../system/session'

/** New brands and categories of goods. */
export const filing = new Hono<Session>()
  .get('/goods/brand/create', requireRight('bsd:goods:brand:new'), c => answer(c, { id: newId() }))
  .post('/goods/brand/save', requireRight('bsd:goods:brand:new'), async (c) => {
    const { supplierIds, ...sent } = await bodyOf<NewBrand>(c)
    const brands = brandsOf(c.var.tenant)
    if (brands.rows.some(({ id, name }) => name === sent.name && id !== sent.id))
      throw new Refusal(`品牌“${sent.name}”已存在`)
    const code = brands.rows.find(({ id }) => id === sent.id)?.code ?? proposedCode('P', brands.rows)
    const { id } = brands.save({ ...sent, code, isStop: false })
    for (const supplier of suppliersOf(c.var.tenant).rows.filter(({ id }) => supplierIds.includes(id)))
      supplier.supplierBrandIds = [...new Set([...supplier.supplierBrandIds ?? [], id])]
    return answer(c, id)
  })
  .post('/kinds/has/material', async (c) => {
    const { id } = await bodyOf<{ id: string }>(c)
    return answer(c, goodsOf(c.var.tenant).rows.some(({ goodsKindsId }) => goodsKindsId === id))
  })
  .post('/kinds/save', requireRight('bsd:goods:new'), async (c) => {
    const { id, name, parentId, sourceId } = await bodyOf<NewCategory>(c)
    const kinds = kindsOf(c.var.tenant).goodsKinds
    const parent = kinds.find(kind => kind.id === parentId)
    if (!id || !name || !parent)
      throw new Refusal('分类名称和上级分类不能为空')
    const siblings = kinds.filter(kind => kind.parentId === parentId && kind.id !== id)
    if (siblings.some(kind => kind.name === name))
      throw new Refusal(`分类“${name}”已存在`)

    const kind = { id, name, parentId, code: `${parent.code}${siblings.length + 1}`, fullName: `${parent.fullName}/${name}`, fullPath: `${parent.fullPath}/${id}` }
    const known = kinds.find(other => other.id === id)
    known ? Object.assign(known, kind) : kinds.push(kind)
    for (const goods of goodsOf(c.var.tenant).rows.filter(({ goodsKindsId }) => [sourceId, id].includes(goodsKindsId)))
      Object.assign(goods, { goodsKindsId: id, kindName: name })
    return answer(c, id)
  })
