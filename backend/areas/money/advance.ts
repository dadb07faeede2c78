import type { Amendment, Check, Stored } from '../../bills/billType'
import type { Posting } from '../../ledger/ledger'
import type { Tenant } from '../../system/tenants'
import type { Kept } from './moneyBill'
import type { Num } from '@/api/bill'
import type { AdvanceReceipt } from '@/api/moneyModel'
import { pick } from 'es-toolkit'
import { CATS } from '../../../src/common/config/bills'
import { billType } from '../../bills/billType'
import { paidBy } from '../../bills/payments'
import { EFFECTIVE } from '../../bills/states'
import { knownBill } from '../../bills/store'
import { rounded } from '../../kit/amounts'
import { Refusal } from '../../kit/envelope'
import { among, containedIn } from '../../kit/records'
import { COMMON } from '../../ledger/balances'
import { ledgerOf } from '../../ledger/ledger'
import { itemCode, onItem } from '../../ledger/result'
import { depositOf } from '../orders/progress'
import { INTO_ACCOUNT } from '../sale/money'
import {
  amountFilters,
  checkPostings,
  dated,
  intoAccounts,
  MONEY_STATES,
  moneyActions,
  NO_TRAIL,
  opposite,
  requireSum,
  reversedLines,
  sumUnder,
  takesBillBack,
  unnumbered,
  withHeader,
} from './moneyBill'

export type StoredAdvance = Kept<AdvanceReceipt>

/** What is still to be paid in for an order, and what is left of the discount that it has promised. */
export function openOnOrder(tenant: Tenant, order: Stored & { preferentialAmount?: Num }) {
  const ledger = ledgerOf(tenant)
  const open = Math.max(0, rounded((order.saleAmount ?? 0) - depositOf(tenant, order)))
  const discount = rounded(rounded(order.preferentialAmount) + ledger.read({ book: 'result', of: itemCode(tenant, '收款优惠'), item: order.id }).balance)
  const preferentialAvailableAmount = Math.min(open, Math.max(0, discount))
  return { preferentialAvailableAmount, receivableAvailableAmount: rounded(open - preferentialAvailableAmount) }
}

function creditOf({ customerId = '', saleBookingId, advanceReceiptsAmount }: StoredAdvance): Posting {
  return { book: 'advance', of: customerId, item: saleBookingId ?? COMMON, amount: rounded(advanceReceiptsAmount) }
}

function postings(advance: StoredAdvance, tenant: Tenant): Posting[] {
  const { payments = [], preferentialAmount, saleBookingId } = advance
  const credit = creditOf(advance)
  return [
    // An amount below 0 pays an advance back: it is held as soon as the bill is saved, so that nothing else uses it up.
    { ...credit, holdsWhileOpen: credit.amount < 0 },
    { ...onItem(tenant, '收款优惠', opposite(preferentialAmount)), item: saleBookingId },
    ...payments.flatMap((line): Posting[] => Number(line.paymentType) === INTO_ACCOUNT
      ? intoAccounts([line])
      : [{ book: 'collected', of: line.employeeId ?? '', amount: rounded(line.paymentAmount) }]),
  ]
}

const checkAdvance: Check<StoredAdvance> = (advance, { tenant }) => {
  const { customerId, customerName, isSaleBooking, saleBookingId, advanceReceiptsAmount, preferentialAmount, collectedAmount = 0 } = advance
  const amount = rounded(advanceReceiptsAmount)
  if (!customerName)
    throw new Refusal('请选择客户')
  if (!amount)
    throw new Refusal('预收金额不能为0')
  requireSum(collectedAmount, rounded(amount - rounded(preferentialAmount)), '应收款金额')
  if (!isSaleBooking)
    return
  const order = knownBill(tenant, saleBookingId)
  if (order?.billCatId !== CATS.SALE_ORDER.id || order.billState !== EFFECTIVE || order.customerId !== customerId)
    throw new Refusal('请选择该客户已生效的销售订单')
  const { preferentialAvailableAmount, receivableAvailableAmount } = openOnOrder(tenant, order)
  if (amount > rounded(preferentialAvailableAmount + receivableAvailableAmount))
    throw new Refusal(`预收金额超过了订单【${order.billNo}】的待存金额`)
}

export const advance = billType<StoredAdvance>({
  cat: CATS.ADVANCE_PAYMENT,
  prefix: 'YS',
  calls: ['list', 'write', 'copy'],
  states: MONEY_STATES,
  actions: moneyActions('bill:advance:receipts'),
  start: unnumbered,

  complete(bill, tenant) {
    const order = bill.isSaleBooking ? knownBill(tenant, bill.saleBookingId) : undefined
    return {
      ...withHeader(tenant, bill),
      isSaleBooking: Boolean(bill.isSaleBooking),
      isSaleBookingName: bill.isSaleBooking ? '专项预收' : '普通预收',
      saleBookingId: order?.id,
      saleBookingNo: order?.billNo,
      collectedAmount: paidBy(bill.payments),
    }
  },

  checks: [checkAdvance, checkPostings(postings)],

  objection(bill, code, tenant) {
    const credit = creditOf(bill)
    return takesBillBack(code) && credit.amount > 0 && credit.amount > ledgerOf(tenant).read(credit).free ? `【${bill.billNo}】的预收款已被使用` : undefined
  },

  postings,
  listed: dated,

  detail(bill, { var: { tenant } }) {
    const order = knownBill(tenant, bill.saleBookingId)
    return order ? { ...bill, ...openOnOrder(tenant, order) } : bill
  },

  copy: bill => pick(bill, ['customerId', 'handledBy', 'departmentId', 'summary', 'remarks', 'isSaleBooking', 'saleBookingId', 'advanceReceiptsAmount', 'preferentialAmount', 'payments']),

  reverse: ({ advanceReceiptsAmount, preferentialAmount, payments }) => ({
    ...NO_TRAIL,
    advanceReceiptsAmount: opposite(advanceReceiptsAmount),
    preferentialAmount: opposite(preferentialAmount),
    payments: reversedLines(payments),
  }),

  filters: () => ({
    keywords: containedIn('billNo', 'customerName', 'summary', 'remarks'),
    ...amountFilters<StoredAdvance>('amount', ({ advanceReceiptsAmount }) => advanceReceiptsAmount),
    isSaleBooking: ({ isSaleBooking }, wanted) => among(wanted, isSaleBooking),
    paymentTypes: ({ payments = [] }, wanted) => payments.some(({ paymentType }) => among(wanted, paymentType)),
  }),
  list: {
    sorts: { customerName: ({ customerName }) => customerName },
    totals: found => ({ advanceReceiptsAmount: sumUnder(found, ({ advanceReceiptsAmount }) => advanceReceiptsAmount) }),
  },
})

/** An order tells how much an advance can still pay of it. */
export const paidInAdvance: Amendment = {
  cats: [CATS.SALE_ORDER.id],
  shown: (order, tenant) => ({ unitAmount: order.saleAmount, ...order, ...openOnOrder(tenant, order) }),
}
