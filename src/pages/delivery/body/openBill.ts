import type { DeliveryLine } from '@/api/delivery'
import { jumpToView } from '@/bills/core/billPages'
import { CATS } from '@/common/config/bills'
import { BILL_TYPE } from '../constants'

/** Shows the bill behind a line. An old receivable has no page. */
export function openBill({ billType, saleSalingBillId }: DeliveryLine): void {
  if (billType !== BILL_TYPE.OLD_RECEIVABLE)
    jumpToView(billType === BILL_TYPE.RETURN ? CATS.SALE_RETURN.id : CATS.SALE.id, saleSalingBillId)
}
