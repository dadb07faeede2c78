import type { Session } from '../../system/session'
import type { VoiceQuery } from '@/api/bill'
import { Hono } from 'hono'
import { CATS } from '../../../src/common/config/bills'
import { shownLine } from '../../bills/lineView'
import { lineFor } from '../../bills/save'
import { answer, bodyOf } from '../../kit/envelope'
import { newId } from '../../kit/make'
import { customersOf } from '../../master/customers'
import { goodsOf } from '../../master/goods'
import { offeredGoods } from '../goods/lists'
import { understand } from './understand'

/** Turns spoken words into lines, of the goods that the goods list would offer and at its prices. */
export const matching = new Hono<Session>()
for (const cat of [CATS.SALE, CATS.PURCHASE, CATS.PURCHASE_RETURN]) {
  matching.post(`${cat.baseUrl}/voice/billing/goods`, async (c) => {
    const { comegoId, warehouseId = '', voiceTextTokens, ...filter } = await bodyOf<VoiceQuery>(c)
    const customer = cat === CATS.SALE ? customersOf(c.var.tenant).find(comegoId) : undefined
    const offered = customer
      ? goodsOf(c.var.tenant).filter({}, offeredGoods(c, { ...filter, warehouseId, customerId: comegoId }))
      : goodsOf(c.var.tenant).filter({ status: false, mainGoodsId: 0 })

    const { voiceToken, meant, ...said } = understand(voiceTextTokens, offered)
    const details = meant.map(({ goods, unit }) => {
      const { unitType } = unit ?? goods.unitList.at(-1)!
      const line = lineFor(c, cat.id, comegoId, { ...said, id: newId(), goodsId: goods.id, warehouseId, unitType })
      return { ...shownLine(c, line, customer), matchedUnitType: Boolean(unit) }
    })
    return answer(c, { voiceToken, details })
  })
}
