import type { CardSpec } from '@/bills/trade/card'
import { typeOf } from '@/bills/kinds/saleOrder/type'
import { soldCard } from '@/bills/kinds/selling/card'
import { ON_ACCOUNT } from '@/bills/kinds/selling/debt'
import { showsPayments } from '@/bills/kinds/selling/rules'
import { totalOf } from '@/bills/settlement/rules/amounts'
import { withoutDebt } from '@/bills/settlement/rules/debt'
import { CATS } from '@/common/config/bills'

export const ORDER_ONLINE = { cat: CATS.SALE_ORDER, cancelRight: 'bill:sale:order:save' }

/** An order makes no debt: its card only tells what was paid in advance, if anything. */
export const orderCard: CardSpec = {
  ...soldCard,
  isShown: (order, place) => !typeOf(order).isPrepaid && showsPayments(order, place) && totalOf(withoutDebt(order.billPayment ?? [], ON_ACCOUNT)) > 0,
  label: '预收款金额',
  rest: undefined,
  button: undefined,
  online: ORDER_ONLINE,
}
