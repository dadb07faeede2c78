import type { Session } from '../../system/session'
import type { VoiceQuery } from '@/api/bill'
import { Hono } from 'hono'
import { CATS } from '../../../src/common/config/bills'
import { shownLine } from '../../bills/lineView'
import { lineFor } from '../../bills/save'
import { answer, bodyOf } from '../../kit/envelope'
import { newId } from '../../kit/make'
import { goodsOf } from '../../master/goods'
import { understand } from './understand'

/** Turns spoken words into lines. */
export const matching = new Hono<Session>()
for (const cat of [CATS.SALE, CATS.PURCHASE, CATS.PURCHASE_RETURN]) {
  matching.post(`${cat.baseUrl}/voice/billing/goods`, async (c) => {
    const { comegoId, warehouseId, voiceTextTokens } = await bodyOf<VoiceQuery>(c)
    const offered = goodsOf(c.var.tenant).filter({ status: false, mainGoodsId: 0 })
    const details = understand(voiceTextTokens, offered).map(({ goods, unit, quantity }) =>
      shownLine(c, lineFor(c, cat.id, comegoId, { id: newId(), goodsId: goods.id, warehouseId, unitType: unit.unitType, unitQuantity: quantity })))
    return answer(c, { voiceToken: newId(), details })
  })
}
