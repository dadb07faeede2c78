import type { PaymentLine } from '@/api/bill'
import { cancelPay } from '@/api/bill'
import { hasPermission } from '@/common/utils/permission'
import { askUser } from '@/common/utils/plugin'
import { useWrite } from '@/composables/useWrite'
import { PAY_STATUS } from './rules/payStatus'

/** Whether the customer is paying this online, and the user may call it off. */
export function isCancellable({ payStatus }: PaymentLine, right?: string): boolean {
  return payStatus === PAY_STATUS.PAYING && Boolean(right) && hasPermission(right)
}

/** Calls an online payment off, after a question. Its line then says so. */
export function usePaymentCancelling(done: () => void) {
  const { write } = useWrite()

  return async (line: PaymentLine) => {
    if (!await askUser({ title: '提示', content: `确定取消线上支付「支付金额：${line.paymentAmount}」?` }))
      return
    const { id = '', billId = '', payOrderId = '' } = line
    await write({
      send: () => cancelPay({ billId, billPaymentId: id, payOrderId }),
      repeats: true,
      done() {
        Object.assign(line, { payStatus: PAY_STATUS.UNPAID, payStatusName: '未支付' })
        done()
      },
    })
  }
}
