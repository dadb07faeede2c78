import type { Bill, Line } from '@/api/bill'
import type { Taking } from '@/bills/taking/useTaking'
import { omit } from 'es-toolkit'
import { getReturnable } from '@/api/purchase'
import { FREIGHT_FIELDS } from '@/bills/kinds/buying/body'
import { headerFrom, oddAmountFrom, oddAmountNow, takingFor } from '@/bills/kinds/buying/import/taking'
import { purchaseReturn } from '@/bills/kinds/purchaseReturn/trade'
import { figure } from '@/bills/lines/calculation'
import { fixedDeal } from '@/bills/lines/deal'
import { underNewIds } from '@/bills/lines/links'

/** Fields that a return doesn't take over: they tell how the goods came, and the batches may be gone by now. */
const ON_ARRIVAL = ['manufactureDate', 'billManufactureDate', 'remarks', 'freightAllocation', 'unloadGoodsAllocation'] as const

/** A return takes lines of a purchase, whole unless the user says otherwise. */
export function fromPurchase(): Taking {
  let bought: Bill
  /** The id of the return, once it has been made from this purchase. */
  let billId: string | undefined
  /** The ids of the purchase's lines, by those of the return's. */
  const sources = new Map<string, string>()
  const sourceOf = ({ id }: Line) => sources.get(id)

  return {
    ...takingFor(purchaseReturn, ({ quantity }) => figure(quantity)),

    async lines(_, { purchaseId = '' }) {
      const bill = await getReturnable(purchaseId)
      // Goods with a quantity below zero went back at the purchase itself: they can't be returned again.
      bought = { ...bill, billDetail: (bill.billDetail ?? []).filter(({ quantity }) => figure(quantity) > 0) }
      return bought.billDetail.map((line): Line => ({ ...omit(line, ON_ARRIVAL), deal: fixedDeal(line) }))
    },

    sourceOf,
    follows: (bill, before) => oddAmountNow(bought, bill, before, sourceOf),

    isAnew: ({ id }) => id !== billId,

    async take(lines, bill, newIds) {
      const taken = lines.filter(({ quantity }) => figure(quantity))
      const billDetail = await underNewIds(taken, newIds)
      billDetail.forEach(({ id }, place) => sources.set(id, taken[place].id))
      // The return was filled from this purchase before: its header stays, with what the user has entered there since.
      if (bill.id === billId)
        return { billDetail }
      billId = (await newIds(1))[0]
      return {
        ...omit(headerFrom(bought), [...FREIGHT_FIELDS, 'remarks', 'attachments']),
        ...{ id: billId, billId, isPurchase: true, billDetail, eraseOddAmount: oddAmountFrom(bought, lines) },
      }
    },
  }
}
