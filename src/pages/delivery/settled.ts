import type { DeliveryLine, DeliveryPayment } from '@/api/delivery'
import { getByid, getDeliveryPaymentSettleinfo } from '@/api/delivery'
import { DELIVERY } from '@/bills/kinds/selling/delivery'
import { withoutDebt } from '@/bills/settlement/rules/debt'
import { storedAs } from '@/composables/write'
import { isPayable } from './body/lines'
import { receivableSettlement } from './receivable-settlement/settlement/form'

/** A bill of a delivery, and what was paid for it. */
export interface Settled extends Pick<DeliveryPayment, 'billPayment' | 'eraseOddAmount'> {
  line: DeliveryLine
}

/** Those bills of a delivery, and how they were settled; nothing as long as one of them isn't. */
async function settled(billId: string, isMeant: (line: DeliveryLine) => boolean): Promise<Settled[] | undefined> {
  const lines = (await getByid({ id: billId }))?.billDetail?.filter(line => isPayable(line) && isMeant(line)) ?? []
  if (!lines.length || !lines.every(({ hasSettlement }) => hasSettlement))
    return undefined
  return Promise.all(lines.map(async (line) => {
    const { billPayment = [], eraseOddAmount } = await getDeliveryPaymentSettleinfo({ billId, billDetailId: line.saleReconcileBillDetailId, scene: DELIVERY.source }) ?? {}
    return { line, billPayment: withoutDebt(billPayment, receivableSettlement), eraseOddAmount }
  }))
}

/** What a lost answer is looked for by: those bills are settled, and as was chosen. Somebody else may have settled one in another way. */
export function settledAs(billId: string, isMeant: (line: DeliveryLine) => boolean, isSo: (found: Settled[]) => boolean) {
  return storedAs(() => settled(billId, isMeant), isSo)
}
