import type { BatchSettlementInfo } from '../handOvers'
import type { PaymentLine } from '@/api/bill'
import type { BatchBill, BatchResult } from '@/api/receiptBatch'
import { pick } from 'es-toolkit'
import { escapeHtml } from '@/common/utils/html'
import { amountOf } from '../batch'

export const PAYMENT_TYPE = { FUND_ACCOUNTS: 0, HANDLER_COLLECTIONS: 1 }

const REQUEST_PICK = [
  'recepayableType',
  'recepayableId',
  'billId',
  'billCatName',
  'billNo',
  'comegoId',
  'comegoName',
  'handledId',
  'handledName',
  'writeoffAmount',
  'remarks',
] as const

export function sentBill(bill: BatchBill) {
  return pick({ ...bill, handledId: bill.handledBy, writeoffAmount: amountOf(bill) }, REQUEST_PICK)
}

/** The payment of the batch; nothing while its account or its handler is missing. */
export function paymentOf({ currentIndex: paymentType, account: [account], employee: [employee] }: BatchSettlementInfo, paymentAmount: number): PaymentLine | undefined {
  if (paymentType === PAYMENT_TYPE.FUND_ACCOUNTS)
    return account && { paymentType, paymentAmount, fundAccountId: account.id, fundAccountName: account.name }
  return employee && { paymentType, paymentAmount, handledBy: employee.id, handledName: employee.name }
}

/** The result of a batch, as HTML. */
export function getModalContent({ handleFlag, handleMsg, data }: BatchResult): string {
  const messages = handleFlag ? [handleMsg] : (data ?? []).map(reason => reason.handleMsg)
  const head = handleFlag ? '收款成功, 生成收款单:' : `批量收款失败, 共${messages.length}条失败原因:`
  const lines = messages.map(message => `<div style="word-break: break-all">${escapeHtml(message)}</div>`)
  return `<div style="text-align: left"><div>${head}</div>${lines.join('')}</div>`
}
