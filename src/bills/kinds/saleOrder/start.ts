import type { Start } from '../../start/useCreate'
import { SALE_ORDER_TYPE } from '../sale/constants'
import { startOf } from '../sale/start'
import { CUSTOMER_PROMPT } from '../selling/customers'
import { ORDER_KEYS } from './constants'
import { saleOrder } from './trade'
import { ofType } from './type'

const usual = startOf(saleOrder, CUSTOMER_PROMPT, {
  catKey: ORDER_KEYS.SALE_BILL_CAT,
  setupKey: ORDER_KEYS.SALE_GOODS_SELECT_SETUP,
  selector: { isShowAdd: false },
})

/** An order that is taken up again keeps its own type. */
export function orderStart(busiType: number = SALE_ORDER_TYPE.COMMON): Start {
  return {
    ...usual,
    enter: (order, options, isNew) => usual.enter(Object.assign(order, isNew ? ofType(busiType) : {}), options, isNew),
  }
}
