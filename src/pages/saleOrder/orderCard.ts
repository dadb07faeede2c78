import type { CardSpec } from '@/bills/trade/card'
import { showsSettlement, soldCard } from '@/bills/kinds/selling/card'
import { ON_ACCOUNT } from '@/bills/kinds/selling/debt'
import { totalOf } from '@/bills/settlement/rules/amounts'
import { withoutDebt } from '@/bills/settlement/rules/debt'

/** An order makes no debt: its card only tells what was paid in advance, if anything. */
export const orderCard: CardSpec = {
  ...soldCard,
  isShown: (order, place) => showsSettlement(order, place) && totalOf(withoutDebt(order.billPayment ?? [], ON_ACCOUNT)) > 0,
  label: '预收款金额',
  rest: undefined,
  button: undefined,
  cancelRight: 'bill:sale:order:save',
}
