import type { GoodsChoice } from '../../flow/goodsSelect/choice'
import { getGoodsList } from '@/api/bill'
import { SALE_ORDER_TYPE } from './constants'
import { originOf } from './origin'

export const saleChoice: GoodsChoice = {
  load: getGoodsList,
  hasGifts: true,
  allows(bill) {
    const { isOrder } = originOf(bill)
    // The money of a special order is earmarked for one kind of sale.
    const isSpecial = String(bill.busiType) === String(SALE_ORDER_TYPE.SPECIAL)
    return { returns: !isOrder, saleTypes: !isSpecial, flavours: !isOrder }
  },
}
