import type { Bill, Line } from '@/api/bill'
import { omit } from 'es-toolkit'
import { figure } from '../../lines/calculation'

/** Stands for no date on the lines of bills that were parked by earlier versions of the app. */
const OLDEST_FIRST = '先进先出'

/** A bill that comes to so much, with all its fields, as the server takes it. */
export function readyToSend(bill: Bill, due: number): Bill {
  const ids = new Set(bill.billDetail.map(({ id }) => id))
  const sent = (line: Line): Line => ({
    ...omit(line, ['gift', 'goodsDetail', 'deal']),
    ...line.manufactureDate === OLDEST_FIRST && { manufactureDate: '' },
    // Bills of earlier versions have gifts whose goods were deleted.
    ...line.parentId && !ids.has(line.parentId) && { parentId: '' },
  })
  return {
    ...bill,
    eraseOddAmount: figure(bill.eraseOddAmount),
    payableAmount: due,
    billPayment: bill.billPayment ?? [],
    billDetail: bill.billDetail.map(sent),
  }
}
