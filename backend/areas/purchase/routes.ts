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

  // For purchases a business time counts whenever it is sent: their pages send no `needUpdateBusinessTime`.
  .on('POST', [CATS.PURCHASE, CATS.PURCHASE_RETURN].map(({ baseUrl }) => `${baseUrl}/active`), async (c) => {
    const keys = (await bodyOf<BillKey[]>(c)).map(key => ({ ...key, needUpdateBusinessTime: key.businessTime !== undefined }))
    return answer(c, { handles: actOn(c, 'active', keys) })
  })
