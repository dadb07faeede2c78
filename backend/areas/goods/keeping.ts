import type { Session } from '../../system/session'
import type { Tenant } from '../../system/tenants'
import type { Goods, LibraryGoods } from '@/api/goods'
import { Hono } from 'hono'
import { answer, bodyOf, Refusal } from '../../kit/envelope'
import { newId } from '../../kit/make'
import { goodsOf } from '../../master/goods'
import { priceTypes } from '../../master/priceTypes'
import { samplePicture } from '../../system/files'
import { outcome, proposedCode } from '../../system/keeping'
import { requireRight } from '../../system/session'
import { detailOf, flavoursOf } from './detail'
import { isOnBills, refuseSwitchWithStock, saveGoods } from './save'

/** The library of standard goods. The second comes with units, and is of a brand that the tenant doesn't have. */
const library: LibraryGoods[] = [
  { smallUnitBarcode: '6901234567892', goodsName: '云脚矿泉水', goodsSpecs: '500ml', trademark: '云脚' },
  {
    smallUnitBarcode: '6909876543216',
    goodsName: '北岭苏打水',
    goodsSpecs: '330ml',
    trademark: '北岭',
    unitList: [{ unitType: 1, unitTypeId: '24', unitName: '箱', convertRelation: 24 }, { unitType: 0, unitTypeId: '1', unitName: '瓶', convertRelation: 1 }],
  },
]

const BATCHES = 1

/** Flavours are deleted with their main goods. */
function remove(tenant: Tenant, id: string) {
  const records = goodsOf(tenant)
  const ids = [id, ...flavoursOf(tenant, id).map(flavour => flavour.id)]
  const isCompanion = records.rows.some(({ materialList }) => materialList?.some(({ associatedGoodsId = '' }) => ids.includes(associatedGoodsId)))
  const objection = (ids.some(id => isOnBills(tenant, id)) && '该商品已被单据使用，不能删除')
    || (isCompanion && '该商品已被其他商品关联，不能删除')
    || (!ids.every(id => records.remove(id)) && '记录不存在或已被删除')
  return outcome(objection, '删除成功')
}

const mayWrite = requireRight('bsd:goods:new', 'bsd:goods:edit')

export const keeping = new Hono<Session>()
  .get('/goods/detail', c => answer(c, detailOf(c, goodsOf(c.var.tenant).find(c.req.query('goodsId')))))
  .get('/goods/price/type/list', c => answer(c, priceTypes.map(({ factor, ...type }) => type)))
  .get('/goods/create', requireRight('bsd:goods:new'), c => answer(c, { code: proposedCode('S', goodsOf(c.var.tenant).rows), unitList: [] }))
  .get('/goods/unit/create', mayWrite, c => answer(c, { id: newId(), isStop: false }))
  .get('/goods/code/query', mayWrite, (c) => {
    const goods = library.find(({ smallUnitBarcode }) => smallUnitBarcode === c.req.query('code'))
    if (!goods)
      throw new Refusal('云端标准商品库中没有该条码')
    return answer(c, { unitList: [], ...goods, img: samplePicture(c, 'bottle') })
  })
  .post('/goods/save', async c => answer(c, saveGoods(c, await bodyOf(c))))
  .post('/goods/delete', requireRight('bsd:goods:delete'), async c =>
    answer(c, (await bodyOf<Goods[]>(c)).map(({ id }) => remove(c.var.tenant, id))))
  .post('/goods/modify/batch/multiflavor', requireRight('bsd:goods:edit'), async (c) => {
    const { goodsId, modifyContent, status } = await bodyOf<{ goodsId: string, modifyContent: number, status: boolean }>(c)
    const goods = goodsOf(c.var.tenant).find(goodsId)
    const change = modifyContent === BATCHES ? { isEnableExpiration: status } : { isMultiflavor: status }
    refuseSwitchWithStock(c.var.tenant, goods, change)
    Object.assign(goods, change)
    return answer(c, true)
  })
