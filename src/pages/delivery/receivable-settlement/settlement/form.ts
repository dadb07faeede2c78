import type { PaymentLine } from '@/api/bill'
import type { Section, SettlementSpec } from '@/bills/settlement/types'
import { soldSettlement } from '@/bills/kinds/selling/settlement'
import { erasedIn, paymentLinesOf } from '@/bills/settlement/rules/form'
import { CATS } from '@/common/config/bills'

export interface Collected {
  billPayment: PaymentLine[]
  eraseOddAmount: number
}

/** No online accounts, unlike for a sale: this page can't show the customer a code to pay by. */
const FUND: Section = { is: 'fund', missing: '请选择账户', unique: true }

const others = soldSettlement.sections.filter(({ is }) => is !== 'fund').map((section): Section =>
  section.is === 'offset' ? { is: 'offset', offset: { ...section.offset, cat: CATS.DELIVERY.id } } : section)

/** An old receivable is paid like a sale, also in part. Its 抹零 is entered among the payments. */
export const receivableSettlement: SettlementSpec<Collected> = {
  ...soldSettlement,
  word: '实结金额',
  bound: 'above',
  tiles: [],
  sections: [FUND, { is: 'erase' }, ...others],
  out: form => ({ billPayment: paymentLinesOf(form), eraseOddAmount: erasedIn(form) }),
}
