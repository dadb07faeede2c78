import type { Session } from '../../system/session'
import type { CategoryTree } from '@/api/category'
import { Hono } from 'hono'
import { answer, Refusal } from '../../kit/envelope'
import { treeOf } from '../../kit/records'
import { goodsOf } from '../../master/goods'
import { kindsOf } from '../../master/kinds'
import { saleTypes } from '../../master/saleTypes'
import { brandsOf } from '../../master/suppliers'
import { warehousesOf } from '../../master/warehouses'
import { asksForAll, recordRoutes } from '../../system/recordRoutes'

/** The lists of categories, warehouses, brands and types of sale. */
export const records = new Hono<Session>()
  .get('/kinds/list', (c) => {
    const { billCat = '', relationBrand } = c.req.query()
    const { tenant } = c.var
    if (!Object.hasOwn(kindsOf(tenant), billCat))
      throw new Refusal('没有这种分类')
    const kinds = kindsOf(tenant)[billCat as CategoryTree]
    if (billCat !== 'goodsKinds' || relationBrand !== '1')
      return answer(c, treeOf(kinds))
    return answer(c, treeOf(kinds.map(kind => ({
      ...kind,
      relationBrands: [...new Set(goodsOf(tenant).filter({ fullIdPath: kind.fullPath }).map(({ brandId }) => brandId))],
    }))))
  })
  .route('/', recordRoutes(c => warehousesOf(c.var.tenant), { list: '/warehouse/listPage' }, (c) => {
    const { role, user } = c.var.member
    const seesAll = role === 'manager' || asksForAll(c)
    return warehouse => seesAll || !warehouse.keeper || warehouse.keeper === user.name ? warehouse : undefined
  }))
  .route('/', recordRoutes(c => brandsOf(c.var.tenant), { list: '/goods/brand/listPage' }))
  .route('/', recordRoutes(() => saleTypes, { list: '/sale/special/listPage' }))
