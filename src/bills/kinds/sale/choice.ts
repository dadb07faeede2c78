import type { GoodsChoice } from '../../choosing/choice'
import { getGoodsList } from '@/api/bill'
import { originOf } from './origin'

export const saleChoice: GoodsChoice = {
  load: getGoodsList,
  hasGifts: true,
  allows(bill) {
    const { isOrder, isSpecialOrder } = originOf(bill)
    return { returns: !isOrder, saleTypes: !isSpecialOrder, flavours: !isOrder }
  },
}
