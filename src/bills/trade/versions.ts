import type { Versions } from '../core/versions'
import type { Trade } from './types'
import type { Bill, Line } from '@/api/bill'
import { omit, pick, sortBy } from 'es-toolkit'
import { getBatchId } from '@/api/common'
import { doubts } from '@/store/doubts'
import { addedTo, restWith } from '../core/versions'
import { cameAlong, underNewIds } from '../lines/links'
import { withEnteredBatches } from '../lines/rules'
import { withNumericCodes } from '../settlement/rules/debt'

/** Sums that the server works out from the lines. Those in a draft are out of date: they are from when it had no lines. */
const SUMS = ['unitAmount', 'saleAmount', 'receivedAmount'] as const

/** How a bill is paid. The user enters that on the settlement page, so the draft of a new bill doesn't have it. */
const PAID = ['billPayment', 'paymentDetail', 'receivableAmount', 'payableAmount'] as const

/** What a new bill for added goods doesn't take over, since the first bill has charged it. */
const CHARGED = [...PAID, ...SUMS, 'billAssist', 'freight', 'unloadGoodsCost', 'eraseOddAmount'] as const

/** The customer pays online whenever he likes: that is no change of the bill. */
export const PAY_STATE = ['payStatus', 'payStatusName', 'payOrderId'] as const

/** Whether a new bill only shares its id with the stored one: it has another party, or the user gave the stored one up and chose other goods. */
export function sharesOnlyId({ party }: Trade, stored: Bill, bill: Bill): boolean {
  return party.of(stored).id !== party.of(bill).id
    || (doubts.wasGivenUp(bill.id) && addedTo(stored, bill).length === bill.billDetail.length)
}

/** Lines that come along with goods, such as crates, get new ids with each request: if only they are new, nothing was added. */
function addedGoods(stored: Bill, bill: Bill): Line[] {
  const added = addedTo(stored, bill)
  return added.every(cameAlong) ? [] : added
}

/** A bill of the server as it is entered and sent. */
export function loadedBill({ loaded = bill => bill }: Trade, bill: Bill): Bill {
  return loaded({ ...bill, billAssist: bill.billAssist ?? [], billPayment: withNumericCodes(bill.billPayment ?? []) })
}

export function versionsOf(trade: Trade): Versions<Bill> {
  const isOther = (stored: Bill, typed: Bill) => sharesOnlyId(trade, stored, typed)
  return {
    cat: trade.cat,
    async read(id) {
      const found = await trade.api.detailByid({ id, isQueryGoodsAll: true })
      return found && loadedBill(trade, found)
    },
    create: async () => loadedBill(trade, await trade.api.create()),
    body(bill) {
      const { billDetail, billPayment = [], ...header } = omit((trade.entered ?? trade.body)(bill), [...SUMS])
      return {
        ...header,
        // Each request numbers the lines anew (`sortValue`), and the server may return them in another order.
        billDetail: sortBy(billDetail, ['id']).map(line => withEnteredBatches(omit(line, ['sortValue']))),
        // A new payment line has no id yet: it gets one from the server.
        billPayment: billPayment.map(line => omit(line, line.id ? [...PAY_STATE] : [...PAY_STATE, 'id'])),
      }
    },
    apart: [...PAID, ...SUMS],
    sharesOnlyId: isOther,
    added: (stored, typed) => restWith(typed, isOther(stored, typed) ? typed.billDetail : addedGoods(stored, typed)),
    ownOnly: CHARGED,
    renewed: async bill => ({ ...bill, billDetail: await underNewIds(bill.billDetail, getBatchId) }),
  }
}

/** For pages that only send how the bill is paid. */
export function paymentVersionsOf(trade: Trade): Versions<Bill> {
  return {
    ...versionsOf(trade),
    body: bill => pick(versionsOf(trade).body(bill) as Bill, ['businessTime', 'eraseOddAmount', 'billPayment']),
    isPart: true,
  }
}
