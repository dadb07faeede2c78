import type { Receipt, ReceiptRow } from '@/api/moneyModel'
import type { Rest } from '@/bills/core/versions'
import type { MoneyType } from '@/bills/kinds/money/moneyType'
import { omit } from 'es-toolkit'
import { create, doAction, getByid, getList, save } from '@/api/receipt'
import { isOfType, partyOf, RECEIPT_TYPE, writesOff } from '@/bills/kinds/money/receipt/types'
import { findIn, writeoffFields } from '@/bills/kinds/money/receipt/writeoffs'
import { figure } from '@/bills/lines/calculation'
import { sumOf } from '@/bills/lines/sum'
import { CATS } from '@/common/config/bills'
import { escapeHtml } from '@/common/utils/html'

/** What was typed on a saved receipt and needs a new one. If that is only some of its bills, their payments are entered anew. */
function restOf(stored: Receipt, typed: Receipt): Rest<Receipt> | undefined {
  if (!writesOff(typed)) {
    const { id, name } = partyOf(typed)
    return id === partyOf(stored).id ? undefined : { words: `${escapeHtml(name)}的${figure(typed.receiptAmount)}元`, bill: typed, isAll: true }
  }
  const known = findIn(stored.writeoffs ?? [])
  const { writeoffs = [] } = typed
  const added = writeoffs.filter(row => !known(row))
  const isAll = added.length === writeoffs.length
  const unpaid = { ...typed, ...writeoffFields(added), payments: {}, receiptAmount: undefined, eraseOddAmount: undefined, summary: typed.receiptTypeName }
  return added.length ? { words: `${added.length}张单据`, bill: isAll ? typed : unpaid, isAll } : undefined
}

export const receipts: MoneyType<ReceiptRow> = {
  cat: CATS.RECEIPT,
  api: { getByid, create, save, getList, doAction },
  baseUrl: 'bill/receipt',
  routes: { list: 'pages/receipt/list/list', info: 'pages/receipt/info/info', edit: 'pages/receipt/edit/edit' },
  events: { list: 'infoGetData', info: 'infoGetData' },
  body: receiptBody,
  loaded: withOddAmount,
  partyOf: receipt => partyOf(receipt).id,
  restOf,
  pause: 1000,
}

export const HELP = [
  '请选择对应收款类型：',
  '1、收客户欠款：对象客户，主要用于收取客户应收账款',
  '2、收供应商现金返利：对象供应商，用于现金收取供应商返利',
  '3、收保证金：对象其他往来单位，收到保证金，收款后产生一笔其他应付款',
  '4、收借入资金：对象其他往来单位，收到借款，收款后产生一笔其他应付款',
  '5、收其他应收：对象其他往来单位，主要用于收取其他应收款',
  '6、其他收款：对象其他往来单位，收款后需要退回的，收款后产生一笔其他应付款',
  '7、收投入资本: 收到股东投资，将增加实收资本金额',
].map(line => `<p>${line}</p>`).join('')

/** The pages count the odd amount into the total; the server doesn't. */
export function withOddAmount(stored: Receipt): Receipt {
  return { ...stored, receiptAmount: sumOf([stored.receiptAmount, stored.eraseOddAmount]) }
}

/** Fields of a chosen bill that only the pages need: they aren't sent. */
const SHOWN = ['balanceCopy', 'lockAmountCopy', 'writeoffAbleAmountCopy', 'writeoffAmountCopy'] as const

/** What a save sends. */
export function receiptBody(receipt: Receipt): Receipt {
  const { receiptAmount, eraseOddAmount = 0, customerId, supplierId, writeoffs } = receipt
  return {
    ...receipt,
    receiptAmount: sumOf([receiptAmount, -eraseOddAmount]),
    comegoType: customerId ? 1 : supplierId ? 2 : 3,
    writeoffs: writeoffs?.map(row => omit(row, [...SHOWN])),
  }
}

export function automaticSummary({ receiptTypeName = '', receiptAmount }: Partial<Receipt>): string {
  return `${receiptTypeName}${receiptAmount ?? 0}`
}

export const isCapital = (receipt: Pick<Receipt, 'receiptType'>) => isOfType(receipt, RECEIPT_TYPE.CAPITAL)

/** The receipt while its payments can still change: a summary or a capital that follows from them is taken back, a typed one stays. */
export function withOpenAmounts<R extends Partial<Receipt>>(receipt: R): R {
  const { receiptTypeName, summary, receivableAmount, receiptAmount } = receipt
  return {
    ...receipt,
    summary: summary === automaticSummary(receipt) ? receiptTypeName : summary,
    receivableAmount: isCapital(receipt) && figure(receivableAmount) === figure(receiptAmount) ? undefined : receivableAmount,
  }
}

/** Names type and amount in the summary, unless the user has typed one. */
function withSummary(receipt: Receipt): Receipt {
  const { summary, receiptTypeName } = receipt
  return summary && summary !== receiptTypeName ? receipt : { ...receipt, summary: automaticSummary(receipt) }
}

/** A saved receipt whose payments may have been corrected: a summary that nobody has typed names the new amount. */
export function withNewAmount(before: Receipt, corrected: Receipt): Receipt {
  const { summary, receiptTypeName, receiptAmount } = before
  const isAutomatic = corrected.summary === summary && [receiptTypeName, automaticSummary(before)].includes(summary)
  return isAutomatic && figure(corrected.receiptAmount) !== figure(receiptAmount) ? { ...corrected, summary: automaticSummary(corrected) } : corrected
}

/** A new receipt once all its amounts are entered. */
export const withAmounts = (entered: Receipt) => withSummary(isCapital(entered) && !figure(entered.receivableAmount) ? { ...entered, receivableAmount: entered.receiptAmount } : entered)
