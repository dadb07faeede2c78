import type { Session } from '../../system/session'
import type { CategoryTree } from '@/api/category'
import { Hono } from 'hono'
import { carsOf, routesOf } from '../../master/fleet'
import { fundAccountsOf, incomeExpenditureItems } from '../../master/funds'
import { goodsOf } from '../../master/goods'
import { kindsOf } from '../../master/kinds'
import { saleTypes } from '../../master/saleTypes'
import { employeesOf, operatorsOf } from '../../master/staff'
import { brandsOf } from '../../master/suppliers'
import { warehousesOf } from '../../master/warehouses'
import { answer, bodyOf, Refusal } from '../../kit/envelope'
import { asksForAll, recordRoutes, treeOf } from '../../kit/records'

/** The records that every picker, bill and report chooses from, besides goods and the parties of bills. */
export const masterData = new Hono<Session>()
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
  .route('/', recordRoutes(c => employeesOf(c.var.tenant), { list: '/employee/listPage' }))
  .route('/', recordRoutes(c => operatorsOf(c.var.tenant), { list: '/sys/operator/listPage' }))
  .route('/', recordRoutes(c => carsOf(c.var.tenant), { list: '/car/listPage' }))
  .route('/', recordRoutes(() => saleTypes, { list: '/sale/special/listPage' }))
  .route('/', recordRoutes(c => incomeExpenditureItems(c.var.tenant), { list: '/finance/income/expenditure/listPage' }))
  // Accounts that only take online payments are offered where these can be made.
  .route('/', recordRoutes(c => fundAccountsOf(c.var.tenant), { list: '/finance/fund/account/listPage' }, (_, { isQueryVirtualAcct }) =>
    account => account.acctAttr && !isQueryVirtualAcct ? undefined : account))
  // Routes come all at once, and their filters stand at the top of the body.
  .post('/customer/delivery/route/list', async c => answer(c, routesOf(c.var.tenant).filter(await bodyOf(c))))
