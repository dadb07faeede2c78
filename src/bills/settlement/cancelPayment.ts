import type { PaymentLine } from '@/api/bill'
import { cancelPay } from '@/api/bill'
import { hideLoading, loading } from '@/common/utils/index'
import { hasPermission } from '@/common/utils/permission'
import { askUser } from '@/common/utils/plugin'
import { PAY_STATUS } from './rules/payStatus'

/** Whether the customer is paying this online, and the user may call it off. */
export function isCancellable({ payStatus }: PaymentLine, right?: string): boolean {
  return payStatus === PAY_STATUS.PAYING && Boolean(right) && hasPermission(right)
}

/** Asks first. Resolves with whether the payment is off; its line then says so. */
export async function cancelPayment(line: PaymentLine): Promise<boolean> {
  if (!await askUser({ title: '提示', content: `确定取消线上支付「支付金额：${line.paymentAmount}」?` }))
    return false
  const { id = '', billId = '', payOrderId = '' } = line
  loading()
  try {
    await cancelPay({ billId, billPaymentId: id, payOrderId })
  }
  catch (failure) {
    // Shown by the request layer; the payment goes on.
    console.warn('cancelPay', failure)
    return false
  }
  finally {
    hideLoading()
  }
  Object.assign(line, { payStatus: PAY_STATUS.UNPAID, payStatusName: '未支付' })
  return true
}
