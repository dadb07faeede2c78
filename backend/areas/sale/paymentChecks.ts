import type { Step, StoredBill } from '../../bills/billType'
import type { Tenant } from '../../system/tenants'
import type { PaymentLine } from '@/api/bill'
import { PAID, paidBy } from '../../bills/payments'
import { Refusal } from '../../kit/envelope'
import { advanceOf, openItems } from '../../ledger/balances'
import { fundAccountsOf } from '../../master/funds'
import { FROM_ADVANCE, FROM_EXPENSES, INTO_ACCOUNT } from './money'

/** Whether a balance is enough for an amount of the same sign. An amount of the other sign always passes. */
function isCovered(amount: number, balance: number): boolean {
  return balance < 0 ? amount >= balance : amount <= balance
}

/** An open item can be used up, also a negative one, but not grow. */
function isShareOf(balance: number, amount: number): boolean {
  return balance * amount >= 0 && Math.abs(amount) <= Math.abs(balance)
}

/** A bill can't use more than the customer has with us. */
export function checkBalances(tenant: Tenant, { id: billId, customerId = '', billPayment = [] }: StoredBill): void {
  const linesOf = (type: number) => billPayment.filter(({ paymentType }) => Number(paymentType) === type)
  const advance = paidBy(linesOf(FROM_ADVANCE))
  if (advance && !isCovered(advance, advanceOf(tenant, customerId, billId).commonAdvanceReceiptsAmount))
    throw new Refusal('预收款可用余额不足')
  const offsets = linesOf(FROM_EXPENSES)
  const items = offsets.length ? openItems(tenant, 'marketExpense', customerId, billId) : []
  for (const { marketExpensesId, billNo, paymentAmount } of offsets) {
    const item = items.find(({ recepayableId }) => recepayableId === marketExpensesId)
    if (!item || !isShareOf(item.offsetAbleAmount, Number(paymentAmount)))
      throw new Refusal(`市场费用单【${billNo ?? ''}】的可冲抵余额不足`)
  }
}

/** What has been paid online is paid, whatever the bill says afterwards. */
function checkPaid(now: PaymentLine[] = [], before: PaymentLine[] = []): void {
  const isKept = ({ id, paymentAmount, fundAccountId }: PaymentLine) =>
    now.some(line => line.id === id && line.acctAttr && line.fundAccountId === fundAccountId && Number(line.paymentAmount) === Number(paymentAmount))
  if (!before.filter(({ acctAttr, payStatus }) => acctAttr && payStatus === PAID).every(isKept))
    throw new Refusal('已在线支付的款项不能删除或修改')
}

/** Payments of customers have to add up. A bill without any stays on account. */
export function checkPayments(bill: StoredBill, { tenant, known }: Step): void {
  checkPaid(bill.billPayment, known?.billPayment)
  if (!bill.billPayment?.length)
    return
  const accounts = fundAccountsOf(tenant).rows
  for (const payment of bill.billPayment) {
    const hasAccount = payment.fundAccountId && (payment.acctAttr || accounts.some(({ id }) => id === payment.fundAccountId))
    if (Number(payment.paymentType) === INTO_ACCOUNT && !hasAccount)
      throw new Refusal('请选择资金账户')
  }
  if (paidBy(bill.billPayment) !== (bill.receivableAmount ?? 0))
    throw new Refusal('结算金额与应收金额不符')
}
