import type { Bill, BillKey } from '@/api/bill'
import type { Bar, Look } from '@/bills/actions/button'
import type { Permissions } from '@/bills/core/permissions'
import { compact } from 'es-toolkit'
import { STATES } from '@/bills/core/actions'
import { OVER_STATUS } from '@/bills/kinds/saleOrder/constants'
import { typeOf } from '@/bills/kinds/saleOrder/type'
import { endingQuestion } from '@/bills/trade/buttons'

/** `change` leads to the edit page, or saves there; `changeAlone` is what stands there for a user who may not let the order take effect. */
export type OrderBarButtons<Entry> = Record<'change' | 'active' | 'inactive' | 'over' | 'antiOver', Entry> & { changeAlone?: Entry }

function wholeBar<Entry extends Look>({ billState, overStatus }: Bill, may: Permissions, buttons: OrderBarButtons<Entry>): Bar<Entry> {
  if (billState === STATES.VALID.code) {
    const isOver = Number(overStatus) === OVER_STATUS.BY_HAND || Number(overStatus) === OVER_STATUS.SHIPPED
    const [main, ...sub] = compact(isOver ? [may.anti_over && buttons.antiOver] : [may.over && buttons.over, may.inactive && buttons.inactive])
    return { main, sub }
  }
  if (may.active && (billState === STATES.SAVED.code || billState === STATES.DRAFT.code))
    return { main: buttons.active, sub: [buttons.change] }
  return { main: billState === STATES.SAVED.code ? buttons.changeAlone : undefined, sub: [] }
}

/** Only an ordinary order has buttons beside the main one. */
export function orderBar<Entry extends Look>(order: Bill, may: Permissions, buttons: OrderBarButtons<Entry>): Bar<Entry> {
  const { main, sub } = wholeBar(order, may, buttons)
  return { main, sub: typeOf(order).isCommon ? sub : [] }
}

export function orderQuestion(action: string, order: Pick<Bill, 'billNo'>): string {
  return endingQuestion(action, order, '销售订单')
}

/** The server wants to be told what the order that is completed by hand comes to. */
export function overKey({ unitAmount }: Pick<Bill, 'unitAmount'>): Pick<BillKey, 'amount'> {
  return { amount: unitAmount ?? 0 }
}
