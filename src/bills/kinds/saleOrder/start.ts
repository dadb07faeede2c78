import type { Start } from '../../start/useCreate'
import { SALE_ORDER_TYPE } from '../selling/constants'
import { startOf } from '../selling/start'
import { ORDER_KEYS } from './constants'
import { saleOrder } from './trade'
import { ofType } from './type'

const usual = startOf(saleOrder, { selector: { isShowAdd: false } })

/** `busiType` is for a new order: one that is taken up again keeps its own. */
export function orderStart(busiType: number = SALE_ORDER_TYPE.COMMON): Start {
  return { ...usual, header: ofType(busiType), catKey: ORDER_KEYS.SALE_BILL_CAT }
}
