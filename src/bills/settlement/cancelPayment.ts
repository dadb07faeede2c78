import type { PaymentLine } from '@/api/bill'
import type { BillCat } from '@/common/config/bills'
import { cancelPay, detailByid } from '@/api/bill'
import { hasPermission } from '@/common/utils/permission'
import { askUser } from '@/common/utils/plugin'
import { useWrite } from '@/composables/useWrite'
import { storedAs } from '@/composables/write'
import { PAY_STATUS } from './rules/payStatus'

/** Bills that customers pay online. */
export interface PaidOnline {
  cat: BillCat
  /** Who may call such a payment off. */
  cancelRight: string
}

/** Whether the customer is paying this online, and the user may call it off. */
export function isCancellable({ payStatus }: PaymentLine, online?: PaidOnline): boolean {
  return payStatus === PAY_STATUS.PAYING && Boolean(online) && hasPermission(online!.cancelRight)
}

/** Calls an online payment off, after a question. Its line then says so. */
export function usePaymentCancelling(online: PaidOnline | undefined, done: () => void) {
  const { write } = useWrite()

  return async (line: PaymentLine) => {
    if (!await askUser({ title: '提示', content: `确定取消线上支付「支付金额：${line.paymentAmount}」?` }))
      return
    const { id = '', billId = '', payOrderId = '' } = line
    await write({
      send: () => cancelPay({ billId, billPaymentId: id, payOrderId }),
      repeats: true,
      landed: storedAs(
        async () => online && (await detailByid({ id: billId }, online.cat))?.billPayment?.find(stored => stored.id === id),
        ({ payStatus }) => payStatus === PAY_STATUS.UNPAID,
      ),
      done() {
        Object.assign(line, { payStatus: PAY_STATUS.UNPAID, payStatusName: '未支付' })
        done()
      },
    })
  }
}
