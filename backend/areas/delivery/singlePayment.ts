import type { Session } from '../../system/session'
import type { Bill } from '@/api/bill'
import { Hono } from 'hono'
import { CATS, getBillCatById } from '../../../src/common/config/bills'
import { saveBill } from '../../bills/save'
import { ACTION } from '../../bills/usualActions'
import { answer, bodyOf } from '../../kit/envelope'

export const singlePayment = new Hono<Session>()
  // While a delivery is settled, its bills are approved at once.
  .on('POST', ['/bill/single/payment/sale/save', '/bill/single/payment/sale/return/save', '/bill/single/payment/modify'], async (c) => {
    const bill = await bodyOf<Partial<Bill>>(c)
    return answer(c, saveBill(c, c.req.path.includes('return') ? CATS.SALE_RETURN : getBillCatById(bill.billCatId) ?? CATS.SALE, bill, ACTION.approve))
  })
