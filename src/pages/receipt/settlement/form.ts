import type { PaymentLine } from '@/api/bill'
import type { Receipt } from '@/api/moneyModel'
import type { ReceiptForm } from '@/bills/kinds/money/receipt/inProgress'
import type { Balance, Offset, Section, SettlementSpec, Tile } from '@/bills/settlement/types'
import { getReceiptBalance } from '@/api/receipt'
import { isOfType, payerOf, RECEIPT_TYPE, writesOff } from '@/bills/kinds/money/receipt/types'
import { figure } from '@/bills/lines/calculation'
import { erasedIn, rowsIn } from '@/bills/settlement/rules/form'
import { CATS } from '@/common/config/bills'
import { quietly } from '@/common/utils/request'
import { PAYMENT_TYPE, paymentsOf } from '../payments'

/** What the settlement page writes into a receipt. */
export type Paid = Pick<Receipt, 'payments' | 'receiptAmount' | 'eraseOddAmount'>

export const TILES: Tile[] = [
  { text: '入现金账户', icon: 'cash', code: PAYMENT_TYPE.FUND_ACCOUNTS, opens: 'account', kind: 0 },
  { text: '入银行账户', icon: 'bank', code: PAYMENT_TYPE.FUND_ACCOUNTS, opens: 'account', kind: 1 },
  { text: '经手人代收', icon: 'salesman', code: PAYMENT_TYPE.HANDLER_COLLECTIONS, opens: 'amount' },
  { text: '使用预收款', icon: 'advance', code: PAYMENT_TYPE.RECEIPTS_BALANCE, opens: 'amount' },
]

const USUAL = { cat: CATS.RECEIPT.id, idField: 'recepayableId' } as const
const PAYABLES: Offset = { ...USUAL, code: PAYMENT_TYPE.OFFSET_PAYABLES, title: '抵应付账款', kind: 2, party: 2 }
const OTHER_PAYABLES: Offset = { ...USUAL, code: PAYMENT_TYPE.OFFSET_OTHER_PAYABLES, title: '抵其他应付', kind: 3, party: 3 }
const BY_UNIT: Offset = { ...OTHER_PAYABLES, title: '抵其他应付款', unit: { storageKey: 'offsetAccountsPayableComego', placeholder: '请选择挂账往来单位' } }

const FUND: Section = { is: 'fund', missing: '请选择资金账户', unique: false }

function sectionsOf(receipt: ReceiptForm): Section[] {
  const { isVisitAdd, isSupplier, isOtherCompany, supplierId = '', supplierName = '', otherCompanyId = '', otherCompanyName = '' } = receipt
  const otherPayables: Section = { is: 'offset', offset: { ...OTHER_PAYABLES, of: { id: otherCompanyId, name: otherCompanyName } } }
  if (isOfType(receipt, RECEIPT_TYPE.CAPITAL))
    return [FUND, { is: 'offset', offset: BY_UNIT }]
  if (!isOfType(receipt, RECEIPT_TYPE.DEBT))
    return isVisitAdd || isOfType(receipt, RECEIPT_TYPE.REBATE) ? [FUND] : [FUND, otherPayables]

  const load: Balance['load'] = of =>
    quietly(() => getReceiptBalance({ ...of, comegoType: payerOf(receipt).comegoType, isQueryReceiptsBalance: true, isQueryPrepaidBalance: true }))
  const advance: Balance = { load, usable: 'commonAdvanceReceiptsAmount', offeredBy: 'commonAdvanceReceiptsBalance', compare: 'absolute', short: '预收款可用余额不足' }
  const prepaid: Balance = { load, usable: 'prepaidAmount', offeredBy: 'prepaidBalance', compare: 'signed', short: '预付款可用余额不足' }
  const prepayment: Section = { is: 'advance', code: PAYMENT_TYPE.PREPAID_BALANCE, title: '使用预付款', balance: prepaid, minus: true, isSubtracted: true }
  const atDesk = (isOffered: boolean | undefined, section: Section) => isOffered && !isVisitAdd ? [section] : []
  return [
    FUND,
    { is: 'erase' },
    { is: 'advance', code: PAYMENT_TYPE.RECEIPTS_BALANCE, title: '使用预收款', balance: advance, minus: true },
    { is: 'person', code: PAYMENT_TYPE.HANDLER_COLLECTIONS, fields: ['handledBy', 'handledName'] },
    ...atDesk(isOtherCompany, { is: 'deposit', code: PAYMENT_TYPE.EARNEST_MONEY }),
    ...atDesk(isSupplier, { is: 'offset', offset: { ...PAYABLES, of: { id: supplierId, name: supplierName } } }),
    // A receipt that uses a prepayment always gets the section for it: without that, nothing would subtract the amount.
    ...figure(receipt.payments?.prepaidBalance) ? [prepayment] : atDesk(isSupplier, prepayment),
    ...atDesk(isOtherCompany, otherPayables),
  ]
}

/** How that receipt can be paid. Only the server refuses payments that don't add up. */
export function receiptSettlement(receipt: ReceiptForm): SettlementSpec<Paid> {
  const { otherCompanyId, otherCompanyName } = receipt
  const withUnit = (row: PaymentLine) => row.paymentType === PAYMENT_TYPE.OFFSET_OTHER_PAYABLES ? { otherCompanyId, otherCompanyName, ...row } : row
  return {
    word: '应收金额',
    bound: writesOff(receipt) ? 'both' : 'none',
    boundBlocks: false,
    totalLabel: writesOff(receipt) ? undefined : '',
    tiles: TILES,
    sections: sectionsOf(receipt),
    popup: { person: '经手人', presets: true },
    offsetCompare: 'signed',
    out: (form, _, total) => ({
      payments: paymentsOf(rowsIn(form).map(withUnit), receipt.payments),
      receiptAmount: total,
      eraseOddAmount: erasedIn(form) || undefined,
    }),
  }
}
