import type { CardSpec } from '@/bills/trade/card'
import { soldCard } from '@/bills/kinds/selling/card'
import { ON_ACCOUNT } from '@/bills/kinds/selling/debt'
import { rulesOf } from '@/bills/kinds/selling/rules'
import { totalOf } from '@/bills/settlement/rules/amounts'
import { withoutDebt } from '@/bills/settlement/rules/debt'
import { CATS } from '@/common/config/bills'

export const ORDER_ONLINE = { cat: CATS.SALE_ORDER, cancelRight: 'bill:sale:order:save' }

/** An order makes no debt: its card only tells what was paid in advance, if anything, and wherever the order came from. */
export const orderCard: CardSpec = {
  ...soldCard,
  isShown: (order, place) => rulesOf({ ...order, dataSourceType: undefined }, place).showsSettlement && totalOf(withoutDebt(order.billPayment ?? [], ON_ACCOUNT)) > 0,
  label: '预收款金额',
  rest: undefined,
  button: undefined,
  online: ORDER_ONLINE,
}
