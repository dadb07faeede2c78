import type { Session } from '../../system/session'
import type { BillKey } from '@/api/bill'
import { Hono } from 'hono'
import { CATS } from '../../../src/common/config/bills'
import { actOn } from '../../bills/actions'
import { purchaseHistory } from '../../bills/history'
import { answer, bodyOf } from '../../kit/envelope'
import { recordRoutes } from '../../system/recordRoutes'

export const purchases = new Hono<Session>()
  .route('/', recordRoutes(c => purchaseHistory(c.var.tenant), { list: '/bill/purchase/history/list/page' }))

  // The purchase pages send a business time without `needUpdateBusinessTime`, so here any time that is sent replaces the stored one.
  .on('POST', [CATS.PURCHASE, CATS.PURCHASE_RETURN].map(({ baseUrl }) => `${baseUrl}/active`), async (c) => {
    const keys = (await bodyOf<BillKey[]>(c)).map(key => ({ ...key, needUpdateBusinessTime: key.businessTime !== undefined }))
    return answer(c, { handles: actOn(c, 'active', keys) })
  })
