import { choiceOf } from '../selling/choice'
import { SALE_KEYS } from '../selling/constants'
import { fromOrder, withinOrder } from '../selling/earmarked'
import { originOf } from '../selling/origin'
import { sale } from './trade'

export const saleChoice = choiceOf(sale, {
  ...fromOrder(SALE_KEYS),
  fixed: withinOrder,
  allows(bill) {
    const { isOrder, isSpecialOrder } = originOf(bill)
    return { negative: !isOrder, types: !isSpecialOrder, flavours: !isOrder }
  },
})
