import type { Gate, PartyRecord, TradePage } from './types'
import type { Line } from '@/api/bill'
import { escapeHtml } from '@/common/utils/html'
import { askUser, showModal } from '@/common/utils/plugin'
import { hasOtherBatches, lacksBatches, needsReason } from '../lines/rules'
import { forgetWaitingGoods, hasWaitingGoods } from './waitingGoods'

/** Asks the gates one after the other, up to the first that doesn't let the user go on. */
export async function passes<P extends PartyRecord>(gates: Gate<P>[], page: TradePage<P>): Promise<boolean> {
  for (const gate of gates) {
    if (!await gate(page))
      return false
  }
  return true
}

export const hasGoods: Gate = ({ bill, back }) => {
  if (bill.billDetail.length)
    return true
  showModal({
    title: '提示',
    content: '商品不能为空，点击确定返回上一页添加商品',
    showCancel: false,
    success: ({ confirm }) => confirm && back(),
  })
  return false
}

/** Says what is wrong with the batches of a line, and leads to where they are entered. */
export function askForBatches<L extends Line>(line: L, openLine: (line: L) => unknown): void {
  const flaw = hasOtherBatches(line) ? '批次数量与商品数量不一致' : '生产日期不能为空'
  showModal({
    title: '提示',
    content: `${escapeHtml(line.name)}的${flaw}，是否立即去录入？`,
    confirmText: '去录入',
    success: ({ confirm }) => confirm && openLine(line),
  })
}

/** Asks whether chosen goods that aren't on the bill yet are to be added. Resolves with whether the page may go on without them. */
export async function mayGoWithout(addGoods: () => void, forget: () => void): Promise<boolean> {
  const isWanted = await askUser({ title: '提示', content: '选好的商品还未加入单据，是否去加入？', confirmText: '去加入', cancelText: '不加入' })
  if (isWanted)
    addGoods()
  else
    forget()
  return !isWanted
}

export const hasNoWaitingGoods: Gate = ({ trade, bill, addGoods }) =>
  !hasWaitingGoods(trade, bill.id) || mayGoWithout(addGoods, () => forgetWaitingGoods(trade, bill.id))

/** Shut while goods that come in lack their production date, or a line's batches don't make up its quantity. */
export const hasDates: Gate = ({ trade, bill, openLine }) => {
  const undated = bill.billDetail.find(line => lacksBatches(line, trade.lines))
  if (undated)
    askForBatches(undated, openLine)
  return !undated
}

/** Shut while returned goods lack a reason. The user enters the missing reasons on a page of their own. */
export const hasReasons: Gate = ({ trade, bill, askReasons }) => {
  const missing = bill.billDetail.filter(line => needsReason(line, trade.lines) && !line.returnReason)
  if (missing.length)
    askReasons(missing)
  return !missing.length
}
