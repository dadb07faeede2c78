import { choiceOf } from '../selling/choice'
import { repriceSold } from '../selling/reprice'
import { saleReturn } from './trade'

/** Goods that are no longer sold come back too. */
const EVERY_STATE = [1, -1, -2]

export const returnChoice = choiceOf(saleReturn, {
  fixed: () => ({ billCatId: saleReturn.cat.id, busiState: EVERY_STATE, isNotOfferControl: true }),
  voice: { isUnsigned: true },
  allows: () => ({ negative: false, types: true, flavours: true }),
  reprice: async (lines, destination, trade) => lines.some(({ associatedFlag }) => !associatedFlag) ? repriceSold(lines, destination, trade) : lines,
})
